/*
 * Measures in each frame the straight distance from this object to the hero; while there is no
 * hero, the last value stays.
 */
#include "game/characters/devices/stationary_movement_controller.h"

#include "game/characters/hero/player_main_character_controller.h"

REGISTER(StationaryMovementController)
REGISTER(ExplodingDeviceMovementController)
REGISTER(TurretMovementController)

void StationaryMovementController::onFrame() {
  if (const PlayerMainCharacterController* hero = PlayerMainCharacterController::Instance)
    distanceToPlayer = distance(object().position(), hero->object().position());
}
