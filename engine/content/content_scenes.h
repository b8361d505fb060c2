#pragma once

#include "engine/core/scene.h"

// The scenes of the content folder: "scenes/Home.json" holds a list of objects. "scenes.json" lists the names of those
// that have a place in the build, in its order.
class ContentSceneSource : public SceneSource {
 public:
  bool has(std::string_view name) const override;
  int buildIndex(std::string_view name) const override;
  void build(Scene& scene) override;
};
