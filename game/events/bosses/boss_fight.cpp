/*
 * Registers BossFight, whose own StartFight does nothing until a subclass overrides it.
 */
#include "game/events/bosses/boss_fight.h"

REGISTER(BossFight)
