#pragma once

#include "engine/maths/vector2.h"

// Reduces a screen's size to its shape: 1080 × 1920 is 9 × 16.
class AspectRatio {
 public:
  static Vector2 GetAspectRatio(int x, int y);
  static Vector2 GetAspectRatio(Vector2 xy);
};
