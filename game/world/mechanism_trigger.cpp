/*
 * Registers MechanismTrigger under its full name, namespaces included.
 */
#include "game/world/mechanism_trigger.h"

REGISTER(Corvane::Inventory::MechanismTrigger)
