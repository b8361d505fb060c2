#pragma once

#include "game/core/interaction/hero_area.h"

class PointerHandler;

// A mark on the way of a new player. It goes out when the survivor steps on it, and the arrow moves on.
class GoalToPoint : public HeroArea {
 public:
  Ref<PointerHandler> pointerHandler;

  FIELDS(pointerHandler)

 protected:
  void heroEntered() override;
};
