#pragma once

#include "engine/scenery/air.h"
#include "game/core/interaction/hero_area.h"

// The inside of a house in a place under the sky. While the survivor is in one of its areas, the light and the air are
// the house's own, whatever hour it is outside. It stands below the sky in its scene.
class UnderRoof : public HeroArea {
 public:
  void onLateFrame() override;

  Air air;
  float daylight = 0.15f;  // what comes in of the sun

  FIELDS(air, daylight)

 protected:
  void heroEntered() override {}
};
