/*
 * Keeps a figure's eyes on the hero while he is inside its area; the smith's area announces the
 * hero's arrival by quest messages instead of the greeting.
 */
#include "game/quests/vendors/greeting_area.h"

#include "game/characters/hero/player_main_character_controller.h"
#include "quest_runtime/messages.h"

REGISTER(GreetingArea)
REGISTER(SmitAnimationController)

void GreetingArea::onFrame() {
  const PlayerMainCharacterController* hero = PlayerMainCharacterController::Instance;
  // The target is taken at the figure's own height, so it turns without tilting.
  if (figure && hero && isHeroInside()) figure->lookAt(hero->object().position().atHeight(figure->position().y));
}

void SmitAnimationController::heroEntered() {
  // Sent first, so that the search can be closed before the greeting.
  QuestRuntime::send(this, "SmithHasFound");
  QuestRuntime::send(this, "SmithTrigger");
}
