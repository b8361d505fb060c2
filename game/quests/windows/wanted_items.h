#pragma once

#include <cstdint>
#include <string>

#include "game/core/names/short_names.h"

class Object;

// Cards of things that somebody asks for or pays with, as `templates/popups/WantedItem.json` has them.

void showItemCard(Object& card, const InventoryItemBase& kind, const std::string& amount);
std::string heldOfNeeded(uint32_t held, uint32_t needed);  // "3/5", red until there is enough
