/*
 * Registers empty components that serve only as marks on arrows.
 */
#include "game/scripts/control_arrows.h"

REGISTER(ArrowAttack)
REGISTER(ArrowBag)
REGISTER(ArrowInteraction)
REGISTER(ArrowJoystick)
REGISTER(ArrowSneak)
