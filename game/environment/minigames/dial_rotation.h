#pragma once

#include <optional>

#include "engine/core/component.h"
#include "engine/widgets/controls/pointer.h"

// A round widget that a finger has taken hold of. It keeps the finger also where that slips over its edge.
class TurnedByHand : public Component, public PointerListener {
 public:
  void onPress(PointerEvent& event) override;
  void onRelease(PointerEvent& event) override;
  // The press has it already; nothing behind it is to be dragged.
  void onDragStart(PointerEvent&) override {}
  void onDrag(PointerEvent& event) override;

 protected:
  virtual void turn(float degrees) = 0;  // against the clock
  virtual void letGo() {}
  bool isHeld() const { return finger_.has_value(); }
  float angle() const;  // from 0 to 360
  void setAngle(float degrees);

 private:
  std::optional<int> finger_;
  Vector2 prevPosition;
};

// The dial of a safe: it clicks through sixty numbers. A direction is +1 against the clock, where they go up, or -1.
class DialRotation : public TurnedByHand {
 public:
  static constexpr float RotationStep = 6;
  static constexpr unsigned kNumbers = 60;

  unsigned getStepCount(float deltaRotation);
  unsigned getDialNumber() const;

  void onFrame() override;

  Event<unsigned, int> OnValueChange;        // number and direction of every step
  Event<unsigned, int> OnRotationCompleted;  // those of the last step, when the finger rests or lifts

  float rotationStepMultiplier = 1;  // how much farther than the dial the finger has to go
  float delayTime = 1.5f;            // that it has to rest

  FIELDS(rotationStepMultiplier, delayTime)

 protected:
  void turn(float degrees) override;
  void letGo() override;

 private:
  bool rotating = false;
  int lastDirectionInfo = 0;
  unsigned lastDialNumber = 0;
  float delayTimer = 0;
  float savedRotation = 0;  // of the finger, too little for a step so far
};

// A dial that follows the finger without steps, and tells nobody.
class SimpleRotator : public TurnedByHand {
 protected:
  void turn(float degrees) override { setAngle(angle() + degrees); }
};
