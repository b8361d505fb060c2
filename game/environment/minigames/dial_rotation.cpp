/*
 * Turns a finger's circling about the middle of a widget into rotation. The base class follows the
 * one pointer that pressed, and passes the angle between its last two positions to turn(). The
 * dial saves these up until they make a whole step, then snaps to a number and reports it; the
 * simple rotator just adds them.
 */
#include "game/environment/minigames/dial_rotation.h"

#include <cmath>
#include <utility>

#include "engine/core/clock.h"
#include "engine/maths/rounding.h"

REGISTER(TurnedByHand)
REGISTER(DialRotation)
REGISTER(SimpleRotator)

namespace {

float degreesOf(Vector2 arm) {
  return toDegrees(std::atan2(arm.y, arm.x));
}

}  // namespace

void TurnedByHand::onPress(PointerEvent& event) {
  if (finger_ || event.button != MouseButton::Left) return;
  finger_ = event.pointer;
  prevPosition = event.position;
}

void TurnedByHand::onDrag(PointerEvent& event) {
  if (finger_ != event.pointer) return;
  const Vector2 centre{object().position().x, object().position().y};
  const Vector2 before = std::exchange(prevPosition, event.position);
  turn(angleBetween(degreesOf(before - centre), degreesOf(event.position - centre)));
}

void TurnedByHand::onRelease(PointerEvent& event) {
  if (finger_ != event.pointer) return;
  finger_.reset();
  letGo();
}

float TurnedByHand::angle() const {
  const Vector3 right = object().localRotation().right();
  return wrap(degreesOf({right.x, right.y}), 360);
}

void TurnedByHand::setAngle(float degrees) {
  object().setLocalRotation(Rotation::about(kForward, degrees));
}

unsigned DialRotation::getStepCount(float deltaRotation) {
  const float perStep = RotationStep * rotationStepMultiplier;
  savedRotation += deltaRotation;
  // What is short of a step is kept: at 6 degrees a step, 4 and then 5 give one step and leave 3.
  const int steps = roundedDown(savedRotation / perStep);
  savedRotation -= static_cast<float>(steps) * perStep;
  return static_cast<unsigned>(steps);
}

unsigned DialRotation::getDialNumber() const {
  // At 359 degrees the division rounds to 60, which the remainder brings back to 0.
  return static_cast<unsigned>(halfToEven(angle() / RotationStep)) % kNumbers;
}

void DialRotation::turn(float degrees) {
  const unsigned stepCount = getStepCount(std::abs(degrees));
  if (stepCount == 0) return;
  lastDirectionInfo = degrees >= 0 ? 1 : -1;
  // Counted from the number, so that no error adds up over many turns.
  const int number = static_cast<int>(getDialNumber()) + static_cast<int>(stepCount) * lastDirectionInfo;
  setAngle(static_cast<float>(number) * RotationStep);
  // Read back, since the number may have left the range: one step down from 0 sets -6 degrees,
  // which angle() gives as 354, and so 59.
  lastDialNumber = getDialNumber();
  rotating = true;
  delayTimer = 0;
  OnValueChange(lastDialNumber, lastDirectionInfo);
}

void DialRotation::onFrame() {
  if (!isHeld()) return;
  delayTimer += time().realDelta();
  if (delayTimer < delayTime) return;
  delayTimer = 0;
  OnRotationCompleted(lastDialNumber, lastDirectionInfo);
}

void DialRotation::letGo() {
  // A press that made no step ends without a report.
  if (std::exchange(rotating, false)) OnRotationCompleted(lastDialNumber, lastDirectionInfo);
}
