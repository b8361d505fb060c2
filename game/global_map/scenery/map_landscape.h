#pragma once

#include "engine/core/component.h"

class Light;

namespace GlobalMap {

// Gives its object's model the islands. Their roads are drawn from the cells that journeys follow, and their clearings
// from the places of the scene, so neither can disagree with the picture.
class MapLandscape : public Component {
 public:
  void onCreate() override;

  Ref<Light> sun;

  FIELDS(sun)
};

}  // namespace GlobalMap
