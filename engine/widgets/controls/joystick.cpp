/*
 * Turns the way of a finger from a middle point into two input axes, and sets both back to zero
 * when the press ends or the component is disabled.
 */
#include "engine/widgets/controls/joystick.h"

REGISTER(Joystick)

void Joystick::set(Vector2 value) {
  value_ = value;
  input().setAxis(horizontalAxis, value.x);
  input().setAxis(verticalAxis, value.y);
  if (stick) stick->setOffset(value * reach);
}

void Joystick::release() {
  // Without a press there is no remembered offset to put the base back to.
  if (!held_) return;
  held_ = false;
  set({});
  if (base && followsFinger) base->setOffset(baseOffset_);
}

void Joystick::onPress(PointerEvent& event) {
  if (event.button != MouseButton::Left) return event.pass();
  const Vector3 finger{event.position.x, event.position.y, 0};
  held_ = true;
  if (base) {
    baseOffset_ = base->offset();
    if (followsFinger) base->object().setPosition(finger);
    const Vector3 middle = base->object().position();
    middle_ = {middle.x, middle.y};
  } else {
    middle_ = event.position;
  }
  pressed();
  onDrag(event);
}

void Joystick::onDrag(PointerEvent& event) {
  if (!held_) return;
  // With reach 120 and scale 2 a finger 120 away gives 0.5; longer ways are cut to length 1.
  const Vector2 way = (event.position - middle_) / (object().worldScale().x * reach);
  set(way.length() > 1 ? way.normalised() : way);
}

void Joystick::onRelease(PointerEvent&) {
  release();
}
