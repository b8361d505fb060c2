#pragma once

#include "engine/core/component.h"
#include "game/core/scene_name.h"

// Aims the arrow below it at the place on the map that leads to a scene. While there is none, no arrow is seen.
class StoryArrow : public Component {
 public:
  void onFrame() override;

  SceneName place = SceneName::_Unknow;

  FIELDS(place)
};
