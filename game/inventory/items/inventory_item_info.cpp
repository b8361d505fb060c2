/*
 * Builds the rows of text that describe an item, as a pair of lists. GetInfo gives the plain facts
 * and every stat in stored order. GetInfo2 gives a title, then the sorted stats worth showing,
 * followed by installed modifications, the recipe and the uses of the item. Its overload for a
 * preview takes the same path with other modifications put in for the length of the call. Names of
 * modifications and recipes are searched for in the item database.
 */
#include <fmt/format.h>

#include "engine/localisation/localisation.h"
#include "engine/text/numbers.h"
#include "game/core/utility.h"
#include "game/crafting/table/item_uses.h"
#include "game/inventory/items/crafting_blueprint.h"
#include "game/inventory/items/inventory_item_base.h"
#include "game/inventory/items/stat_display_order.h"

// What the panels tell about an item.

namespace Framework::Inventory {

namespace {

using enum ItemNameCategory;

std::string flagsThatAreOff(const InventoryItemBase& item) {
  std::string text;
  if (!item.isDroppable) text += "Not droppable";
  if (!item.isSellable) text += ", Not sellable";
  if (!item.isStorable) text += ", Not storable";
  return text;
}

// The plural name is used for every amount, also for 1. A price without a currency is the bare
// number.
std::string priceText(const CurrencyDecorator& price) {
  return price.currency ? toText(price.amount) + " " + price.currency->pluralName : toText(price.amount);
}

// The parts by which a modification of that kind is known to the player.
std::string modificationName(WeaponModification modification) {
  // The first item of that modification type, in the order of ids, lends its name. The list has
  // empty places where an id has no item, hence the test for null. Without a match the text of the
  // enumeration value is shown.
  for (const InventoryItemBase* item : ItemManager::database()->items) {
    if (item && item->WeaponModificationType == modification) return item->nameLocalize();
  }
  return textOf(modification);
}

// Gives the first blueprint that has the item among its results, or null. Ids are compared rather
// than addresses, so the item need not be the very object that the blueprint points to.
const CraftingBlueprint* recipeOf(const InventoryItemBase& item) {
  for (const CraftingCategory* category : ItemManager::database()->craftingCategories) {
    for (const CraftingBlueprint* blueprint : category->blueprints) {
      for (const ItemAmountRow& result : blueprint->resultItems) {
        if (result.item && result.item->ID() == item.ID()) return blueprint;
      }
    }
  }
  return nullptr;
}

}  // namespace

InventoryItemBase::InfoRows InventoryItemBase::GetInfo() {
  std::vector<ItemInfoRow> general{
      {"Weight", toText(weight), {}},         {"Required level", toText(requiredLevel), {}},
      {"Category", categoryName(), {}},       {"Sell price", priceText(sellPrice), {}},
      {"Buy price", priceText(buyPrice), {}}, {"", flagsThatAreOff(*this), {}}};
  std::vector<ItemInfoRow> values;
  for (const StatDecorator& stat : stats) {
    if (stat.stat)
      values.push_back({stat.stat->statNameLocalize(), stat.ToString() + (stat.isFactor ? "%" : ""), stat.stat});
  }
  return {std::move(general), std::move(values)};
}

InventoryItemBase::InfoRows InventoryItemBase::GetInfo2() {
  const std::string tier = localisation().textOr("Inventory/Tier_Name", " ");
  std::vector<ItemInfoRow> title{{fmt::format("{}, {} {}", nameLocalize(), tier,
                                              Corvane::Utility::ToRoman(rarity ? static_cast<int>(rarity->ID) : 0)),
                                  "",
                                  {}}};

  // A copy is sorted, so the item keeps its own order of stats.
  auto sorted = stats;
  Corvane::Inventory::StatDisplayOrder::SortInPlace(sorted);
  std::vector<ItemInfoRow> values;
  for (const StatDecorator& stat : sorted) {
    // A single value of 0 says nothing to the player and is left out; a stat that is not a single
    // value stays whatever it holds.
    if (!stat.stat || !stat.stat->showInUI || (stat.isSingleValue() && stat.floatValue() == 0)) continue;
    values.push_back({"* " + stat.stat->statNameLocalize(), stat.ToString(), stat.stat});
  }

  if (!_installedWeaponModifications.empty()) {
    std::string names;
    for (const WeaponModification mod : _installedWeaponModifications) {
      names += (names.empty() ? "" : ", ") + modificationName(mod);
    }
    values.push_back({localisation().textOrTerm("Inventory/Modification/Description_Installed"), names, {}});
  }

  // Items of other categories get no line about their recipe, even where a blueprint makes them.
  if (IsOf(Weapons) || IsOf(Clothes) || IsOf(Resources) || IsOf(Trash)) {
    if (const CraftingBlueprint* recipe = recipeOf(*this)) {
      std::string needs;
      for (const ItemAmountRow& row : recipe->requiredItems) {
        needs += fmt::format("{}{} × {}", needs.empty() ? "" : ", ", row.item->nameLocalize(), row.amount);
      }
      values.push_back({localisation().textOrTerm("Inventory/MadeOf_Name"), needs, {}});
    }
  }
  // Both texts are made before the loop begins; an empty one adds no row.
  for (const auto& [term, uses] : {std::pair("Inventory/GoodFor_Name", Corvane::Inventory::goodFor(*this)),
                                   std::pair("Inventory/WantedFor_Name", Corvane::Inventory::wantedFor(*this))}) {
    if (!uses.empty()) values.push_back({localisation().textOrTerm(term), uses, {}});
  }
  return {std::move(title), std::move(values)};
}

InventoryItemBase::InfoRows InventoryItemBase::GetInfo2(const std::vector<WeaponModification>& previewWeaponMods) {
  // An empty preview shows what is really installed, not a weapon without modifications.
  if (previewWeaponMods.empty()) return GetInfo2();
  // GetInfo2() reads the modifications from the member, so the preview has to stand there during
  // the call. The real ones are kept aside and put back before the rows are returned.
  auto installed = std::exchange(_installedWeaponModifications, previewWeaponMods);
  InfoRows rows = GetInfo2();
  _installedWeaponModifications = std::move(installed);
  return rows;
}

}  // namespace Framework::Inventory
