#pragma once

#include "engine/core/component.h"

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

// Takes the calls of a fighter's clips, on a figure that only plays them.
class TempoAnimationEventResiver : public Component {
 public:
  void Hit() {}
  void SlamPerformed() {}
  void SpecialCompleted() {}

  OPERATIONS(Hit, SlamPerformed, SpecialCompleted)
};
