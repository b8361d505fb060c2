#pragma once

#include "engine/content/binding.h"
#include "game/core/interaction/hero_area.h"

// The ground around somebody who looks up when the survivor comes, and follows him with his eyes.
class GreetingArea : public HeroArea {
 public:
  void onFrame() override;

  Binding onGreeting;
  Ref<Object> figure;

  FIELDS(onGreeting, figure)

 protected:
  void heroEntered() override { onGreeting(*this); }
};

// The smith's: who comes there has found him.
class SmitAnimationController : public GreetingArea {
  void heroEntered() override;
};
