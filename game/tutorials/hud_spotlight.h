#pragma once

#include <vector>

#include "engine/core/ref.h"

class Component;
class Object;

// Puts the buttons of the HUD away while a lesson is about one of them, and brings them back.
class HudSpotlight {
 public:
  void showOnly(const Object* button);
  void showAll();

 private:
  std::vector<Ref<Object>> putAway_;
};
