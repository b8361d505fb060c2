#pragma once

#include "engine/core/component.h"

// The paint on the ground at a way out: seen only by who comes near.
class WayOut : public Component {
 public:
  float shownWithin = 5;  // metres
  float opacity = 0.55f;

  void onStart() override;
  void onFrame() override;

  FIELDS(shownWithin, opacity)

 private:
  void show(float part);

  float shown_ = 0;
};

// What stands beside a way out, as people mark it in that country.
class WaySign : public Component {
 public:
  void onStart() override;
};
