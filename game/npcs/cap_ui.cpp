/*
 * Registers the component for the shop that takes caps.
 */
#include "game/npcs/cap_ui.h"

REGISTER(Corvane::Inventory::CapUI)
