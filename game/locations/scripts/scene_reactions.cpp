#include "game/locations/scripts/scene_reactions.h"

#include "engine/core/scene.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/environment/day_night_controller.h"

REGISTER(UndegroundHeroLightControll)

void UndegroundHeroLightControll::onStart() {
  if (PlayerMainCharacterController::Instance) PlayerMainCharacterController::Instance->FlashlightState(true, true);
  if (DayNightController::Instance) destroy(&DayNightController::Instance->object());
}
