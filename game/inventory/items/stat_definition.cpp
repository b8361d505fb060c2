/*
 * Gives the texts that show a stat to the player: its localised name, with statName as the
 * fallback, and a value put into valueStringFormat.
 */
#include "game/inventory/items/stat_definition.h"

#include "engine/localisation/localisation.h"
#include "engine/text/format.h"

REGISTER(Framework::Inventory::StatDefinition)

namespace Framework::Inventory {

std::string StatDefinition::statNameLocalize() const {
  return localisation().textOr(statNameKeyLocalize(), statName);
}

std::string StatDefinition::ToString(float value) const {
  return formatText(valueStringFormat, value);
}

}  // namespace Framework::Inventory
