/*
 * Builds the texts by which recipes and their categories are shown. A recipe borrows its name and
 * description from what it makes, or uses its custom ones when told to or when it has no results.
 */
#include "game/inventory/items/crafting_blueprint.h"

#include "engine/audio/sound.h"
#include "engine/localisation/localisation.h"
#include "engine/text/strings.h"

REGISTER(Framework::Inventory::CraftingBlueprint)
REGISTER(Framework::Inventory::CraftingCategory)

namespace Framework::Inventory {

namespace {

// Rows without an item are skipped, and the comma depends on the text so far, not on the row's
// position, so a gap leaves no stray comma.
template <class Name>
std::string joined(const std::vector<ItemAmountRow>& rows, Name nameOf) {
  std::string names;
  for (const ItemAmountRow& row : rows) {
    if (row.item) names += (names.empty() ? "" : ", ") + nameOf(*row.item);
  }
  return names;
}

}  // namespace

std::string CraftingBlueprint::name() const {
  if (!useItemResultNameAndDescription || resultItems.empty()) return customName;
  return joined(resultItems, [](const InventoryItemBase& item) { return item.name(); });
}

std::string CraftingBlueprint::nameLocalize() const {
  if (!useItemResultNameAndDescription || resultItems.empty()) return localisation().textOrTerm(customName);
  return joined(resultItems, [](const InventoryItemBase& item) { return item.nameLocalize(); });
}

std::string CraftingBlueprint::description() const {
  // Names join all results, but the description is that of the first one alone, and its item must
  // be set.
  const bool isOfItem = useItemResultNameAndDescription && !resultItems.empty() && resultItems.front().item;
  return isOfItem ? resultItems.front().item->description() : localisation().textOrTerm(customDescription);
}

std::string CraftingBlueprint::hintLocalize() const {
  using enum ConstructionTypes;
  // The placeholders are part of the key itself. Floor at level 2 with a limit asks for
  // "PlaceOnFloor_LVL{level}_Max{maxCount}"; the numbers go in only after the lookup, or each
  // number would need a text of its own.
  std::string term = "Building_Popup/PlaceOn" + textOf(needConstructionType);
  const bool isOnGround = needConstructionType == Ground || needConstructionType == GroundOrFloor;
  if (!isOnGround && needConstructionLevel >= 1) term += "_LVL{level}";
  if (isLimitedCount) term += "_Max{maxCount}";
  std::string text = localisation().textOrTerm(term);
  text = replaced(text, "{level}", std::to_string(needConstructionLevel));
  return replaced(text, "{maxCount}", std::to_string(maxCount));
}

std::string CraftingCategory::nameLocalize() const {
  return localisation().textOr("Inventory/CraftingCategory/" + name, name);
}

}  // namespace Framework::Inventory
