#pragma once

#include "engine/widgets/controls/control.h"

// A stick on the screen that moves two named axes of the input.
class Joystick : public Component, public PointerListener {
 public:
  Event<> pressed;
  Vector2 value() const { return value_; }
  // As if the finger had been lifted.
  void release();

  std::string horizontalAxis = "Horizontal";
  std::string verticalAxis = "Vertical";
  bool followsFinger = true;  // its base comes to where the finger goes down
  float reach = 120;          // from the middle to full deflection
  Ref<Rectangle> base;
  Ref<Rectangle> stick;

  void onDisable() override { release(); }
  void onPress(PointerEvent& event) override;
  void onDragStart(PointerEvent& event) override { onDrag(event); }
  void onDrag(PointerEvent& event) override;
  void onRelease(PointerEvent& event) override;

  OPERATIONS(release)
  FIELDS(horizontalAxis, verticalAxis, followsFinger, reach, base, stick)

 private:
  void set(Vector2 value);

  Vector2 value_;
  Vector2 middle_;
  Vector2 baseOffset_;
  bool held_ = false;
};
