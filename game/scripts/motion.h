#pragma once

#include "engine/core/component.h"

class Camera;

// What turns, swings, bobs or sinks by itself, and what keeps its face to the camera.

// Turns for ever.
class RotateObj : public Component {
 public:
  void onFrame() override;

  float RotationSpeed = 0;  // degrees a second
  Vector3 Axis = kUp;       // its own

  FIELDS(RotationSpeed, Axis)
};

// Turns for ever about an axis of its own.
class Rotate : public Component {
 public:
  float RotationSpeed = 0;  // degrees a second
  Vector3 Axis;

  void onFrame() override;

  FIELDS(RotationSpeed, Axis)
};

// Swings an object about its place.
class ShakeTheObject : public Component {
 public:
  void onStart() override;
  void onFrame() override;

  Ref<Object> objectToShake;
  float period = 1;
  Vector3 shakeDirections;

  FIELDS(objectToShake, period, shakeDirections)

 private:
  Vector3 startPos;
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

// Sinks into the ground, very slowly, and is gone.
class FallingObject : public Component {
 public:
  void Activate() { start(sink()); }

  OPERATIONS(Activate)

 private:
  Routine sink();
};

// Moves and stands still by turns.
class JackController : public Component {
 public:
  void onStart() override { start(fidget()); }

 private:
  Routine fidget();
};

// A panel in the world that faces the camera as it looked at the start.
class WorldCanvasLookAtMainCamera : public Component {
 public:
  void onStart() override;
  void onLateFrame() override;

 private:
  Vector3 mainCameraBackward;
};

// Turns its forward axis to a camera.
class LookAtCamera : public Component {
 public:
  void onStart() override;
  void onFrame() override;

  Ref<Camera> lookAtCamera;  // none: the main one
  bool lookOnlyOnAwake = false;

  FIELDS(lookAtCamera, lookOnlyOnAwake)
};

// A drone that picks something up on its way: its clip says when.
class FlyingDrone : public Component {
 public:
  void OnGetCargo();

  Ref<Object> takingObject;
  Ref<Object> parentObject;  // what it hangs from afterwards

  FIELDS(takingObject, parentObject)
  OPERATIONS(OnGetCargo)
};
