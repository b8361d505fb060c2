#pragma once

#include "engine/maths/vector2.h"
#include "engine/scenery/shown.h"

// What appears in the middle of the upper edge: a target's health, a clock, a banner. Two of them at once stand one
// below the other, so that none covers what another one says.
class UpperCard : public Component {
 public:
  int order = 0;  // the lower one keeps its place

  void onCreate() override;
  void onEnable() override { Shown<UpperCard>::add(this); }
  void onDisable() override { Shown<UpperCard>::remove(this); }
  void onLateFrame() override;

  FIELDS(order)

 private:
  Vector2 home_;
};
