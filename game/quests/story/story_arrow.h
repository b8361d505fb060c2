#pragma once

#include "engine/core/component.h"

// Aims the arrow below it at the place on the map where the step of its gate goes on. While there is none, no arrow is
// seen.
class StoryArrow : public Component {
 public:
  void onFrame() override;
};
