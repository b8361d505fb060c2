#pragma once

#include "engine/core/component.h"

// Small motions of things that stand about or hover over somebody.

// Sinks into the ground, very slowly, and is gone.
class FallingObject : public Component {
 public:
  void Activate() { start(sink()); }

  OPERATIONS(Activate)

 private:
  Routine sink();
};

// A panel in the world that faces the camera as it looked at the start.
class WorldCanvasLookAtMainCamera : public Component {
 public:
  void onStart() override;
  void onLateFrame() override;

 private:
  Vector3 mainCameraBackward;
};

// Turns for ever about an axis of its own.
class Rotate : public Component {
 public:
  float RotationSpeed = 0;  // degrees a second
  Vector3 Axis;

  void onFrame() override;

  FIELDS(RotationSpeed, Axis)
};

// Bobs up and down with its face to the camera, also while the game stands still.
class UpDownMotion : public Component {
 public:
  float maxHigh = 0;  // from where it began
  float minHigh = 0;
  float speed = 0;

  void onCreate() override;
  void onFrame() override;

  FIELDS(maxHigh, minHigh, speed)

 private:
  float direction = 1;
  float startHigh = 0;
};

// For figures that play the clips of fighters without being one: the calls of those clips end here.
class GagEventsAnimation : public Component {
 public:
  void IdleCompleted() {}
  void Hit() {}
  void AttackCompleted() {}
  void OnStepFootTemp() {}
  void ReanimateCompleted() {}
  void StandUpCompleted() {}
  void OnCockingWeapon() {}
  void ArrivalUnmountCompleted() {}
  void Shoot() {}
  void Relax() {}
  void Aim() {}
  void Aimed() {}

  OPERATIONS(IdleCompleted, Hit, AttackCompleted, OnStepFootTemp, ReanimateCompleted, StandUpCompleted, OnCockingWeapon,
             ArrivalUnmountCompleted, Shoot, Relax, Aim, Aimed)
};

// The same for figures that only stand and walk.
class CallbackStub : public Component {
 public:
  void IdleCompleted() {}
  void FootL() {}
  void FootR() {}

  OPERATIONS(IdleCompleted, FootL, FootR)
};
