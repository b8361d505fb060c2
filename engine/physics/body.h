#pragma once

#include "engine/core/component.h"

// Makes its object, with all colliders on it and below, something that moves: by hand while it is kinematic, else by
// weight, pushes and bumps. Fields may change in play.
class Body : public Component {
 public:
  float mass = 1;
  bool isKinematic = false;
  bool hasGravity = true;
  float drag = 0;  // the part of its speed that it loses in a second
  float angularDrag = 0.05f;

  // Forces act during the next physics step; `force × mass` is an acceleration.
  void addForce(Vector3 force) { force_ += force; }
  void addTorque(Vector3 torque) { torque_ += torque; }

  Vector3 velocity() const { return velocity_; }
  void setVelocity(Vector3 velocity);
  void setAngularVelocity(Vector3 velocity);  // in radians a second about each axis

  void onEnable() override;
  void onDisable() override;
  void onDestroy() override;

  FIELDS(mass, isKinematic, hasGravity, drag, angularDrag)

 private:
  friend class Physics;

  Vector3 force_;
  Vector3 torque_;
  Vector3 velocity_;
  Vector3 angularVelocity_;
  bool pushed_ = false;  // the velocities were set by hand
  int place_ = -1;
};
