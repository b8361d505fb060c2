#pragma once

#include "engine/core/per_run.h"
#include "game/characters/base_character_controller.h"

class PlayerAudioController;
class PlayerMovementController;

// The survivor whom the player leads.
class PlayerMainCharacterController : public BaseCharacterController {
 public:
  static inline PerRun<Ref<PlayerMainCharacterController>> Instance;

  // Ends the arrival by vehicle: the survivor climbs down first, or stands there at once.
  virtual void ArrivalCompleted(bool unmountingAnimation) = 0;

  Ref<PlayerAudioController> playerAudioController;
  Ref<PlayerMovementController> movementController;
};
