#pragma once

#include "engine/core/component.h"

// On a window that takes all of the player's attention: while it is switched on, the world nearly stands still and no
// key moves the survivor. Whatever moves on such a window goes by real time.
class HoldsTheWorld : public Component {
 public:
  void onEnable() override;
  void onDisable() override;
};
