#pragma once

#include "engine/core/component.h"
#include "engine/maths/colour.h"

// The light on its object goes to and fro between two colours.
class PortalLightController : public Component {
 public:
  Colour firstColor, secondColor;
  float duration = 1;  // seconds from one to the other

  void onFrame() override;

  FIELDS(firstColor, secondColor, duration)
};
