#pragma once

#include "game/characters/base_movement_controller.h"

// The legs of one who has none: they only know how far away the survivor is, and whether their owner is dead.
class StationaryMovementController : public BaseMovementController {
 public:
  void ChangeState(CharacterState newState) override { State = newState; }

  void onCreate() override {}  // his obstacle stays as it is
  void onFrame() override;
};

// The same under the names by which devices and turrets carry it.
class ExplodingDeviceMovementController : public StationaryMovementController {};
class TurretMovementController : public StationaryMovementController {};
