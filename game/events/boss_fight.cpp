/*
 * Registers the component BossFight with the engine.
 */
#include "game/events/boss_fight.h"

REGISTER(BossFight)
