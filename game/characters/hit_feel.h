#pragma once

#include "game/characters/base_character_controller.h"

class Model;

// What a hit looks like on whoever takes it: he lights up, holds his pose for the moment of contact and sways away.
// All of it is only seen: his clips run on underneath, and make their calls in time.
class HitFeel : public Component {
 public:
  static HitFeel& of(Object& character);  // he gets one with his first hit

  void play(DamageType type, Vector3 from);
  void holdContact();  // for the one who strikes

  void onLateFrame() override;

  Colour flash{1, 0.92f, 0.8f, 1};
  float swayDegrees = 13;

  FIELDS(flash, swayDegrees)

 private:
  void show(float glow, float degrees);

  Ref<Model> figure_;
  Vector3 axis_ = kRight;  // of the sway, in the world
  float sway_ = 0;
  float since_ = 1;
};
