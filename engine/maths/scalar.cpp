/*
 * Steps, eases and wraps single numbers; the angle functions build on wrap() to go the short way
 * round.
 */
#include "engine/maths/scalar.h"

float moveTowards(float from, float to, float step) {
  return std::fabs(to - from) <= step ? to : from + std::copysign(step, to - from);
}

float smoothStep(float from, float to, float part) {
  part = clamp01(part);
  return from + (to - from) * (part * part * (3 - 2 * part));
}

float wrap(float value, float length) {
  return clamp(value - std::floor(value / length) * length, 0.0f, length);
}

float pingPong(float value, float length) {
  // With length 10, a value of 13 lies 3 past the turning point and gives 7.
  return length - std::fabs(wrap(value, length * 2) - length);
}

float angleBetween(float from, float to) {
  // From 350 to 10 the difference of -340 wraps to 20.
  float turn = wrap(to - from, 360);
  return turn > 180 ? turn - 360 : turn;
}

float lerpAngle(float from, float to, float part) {
  return from + angleBetween(from, to) * clamp01(part);
}

float moveTowardsAngle(float from, float to, float step) {
  float turn = angleBetween(from, to);
  return std::fabs(turn) <= step ? to : from + std::copysign(step, turn);
}
