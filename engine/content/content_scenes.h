#pragma once

#include "engine/core/scene.h"

// The scenes of the content folder: "scenes/Home.json" holds a list of objects. Their build indices follow their names.
class ContentSceneSource : public SceneSource {
 public:
  bool has(std::string_view name) const override;
  int buildIndex(std::string_view name) const override;
  void build(Scene& scene) override;
};
