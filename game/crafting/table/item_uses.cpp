/*
 * Describes in words what an item is useful for, from the recipes that take it and the active
 * quests that need it. Recipes are gathered from all categories, ordered by what the survivor can
 * make now, and cut to a few product names, before fire and exchange are added. A single line for
 * display prefers the quests and falls back on the recipes.
 */
#include "game/crafting/table/item_uses.h"

#include <fmt/ranges.h>

#include <algorithm>

#include "engine/localisation/localisation.h"
#include "game/core/game_manager.h"
#include "game/core/player/player_quests.h"
#include "game/crafting/table/blueprint_rules.h"
#include "game/quests/quest_utilities.h"
#include "quest_runtime/journal.h"

namespace Corvane::Inventory {

namespace {

constexpr size_t kMostUsesNamed = 3;

bool takes(const Blueprint& recipe, const InventoryItemBase& kind) {
  return std::ranges::any_of(recipe.requiredItems,
                             [&](const ItemAmountRow& row) { return row.item && row.item->ID() == kind.ID(); });
}

bool burns(const InventoryItemBase& kind) {
  // Benches list their fuels by name, so the ID has to become text before it can be compared.
  const std::string name = textOf(static_cast<ItemName>(kind.ID()));
  return std::ranges::any_of(ItemManager::database()->craftingCategories,
                             [&](const auto& bench) { return std::ranges::count(bench->fuels, name) > 0; });
}

}  // namespace

std::string goodFor(const InventoryItemBase& kind) {
  std::vector<const Blueprint*> recipes, ofPlaces;
  bool isTakenInExchange = false;
  for (const CraftingCategory* category : ItemManager::database()->craftingCategories) {
    const auto id = static_cast<BlueprintCategory>(category->ID);
    const bool isTrade = id == BlueprintCategory::Trader || id == BlueprintCategory::Quest;
    const bool hasItsPlace = id == BlueprintCategory::Repair || id == BlueprintCategory::Mechanism;
    for (const Blueprint* recipe : category->blueprints) {
      if (!takes(*recipe, kind)) continue;
      // Trade and quest recipes only leave a mark, as their products are not named. Those of
      // repairs and mechanisms are set aside to follow the sorted ones.
      isTrade ? void(isTakenInExchange = true) : (hasItsPlace ? ofPlaces : recipes).push_back(recipe);
    }
  }
  // Recipes within his level come first, highest level leading, then the later ones, nearest
  // first. At level 10, recipes of 3, 8, 12 and 15 come out as 8, 3, 12, 15. Equal levels keep the
  // order of their categories, and without a game manager nothing counts as later.
  std::ranges::stable_sort(recipes, {}, [](const Blueprint* recipe) {
    const bool isForLater = GameManager::Instance && isAboveLevel(*recipe);
    return std::pair(isForLater, isForLater ? recipe->accessLevel : -recipe->accessLevel);
  });
  // No level stands before a bridge or a mill, but he has to have come to it.
  recipes.insert(recipes.end(), ofPlaces.begin(), ofPlaces.end());

  std::vector<std::string> uses;
  for (const Blueprint* recipe : recipes) {
    std::string product = recipe->nameLocalize();
    // Different recipes can share a product name, which is then named once and takes up one place.
    if (uses.size() < kMostUsesNamed && !std::ranges::count(uses, product)) uses.push_back(std::move(product));
  }
  // These come on top of the named products, outside their limit, so the text can have five parts.
  const auto add = [&](const char* use) { uses.push_back(localisation().textOrTerm(use)); };
  if (burns(kind)) add("Inventory/GoodFor/Fire");
  if (isTakenInExchange) add("Inventory/GoodFor/Exchange");
  // Nobody makes anything of it, but there is one who buys everything.
  if (uses.empty() && kind.IsOf(ItemNameCategory::Trash)) add("Inventory/GoodFor/Caps");
  return fmt::format("{}", fmt::join(uses, ", "));
}

std::string wantedFor(const InventoryItemBase& kind) {
  std::vector<std::string> quests;
  const auto* journal = playerJournal();
  // Without a journal the loop runs over an empty list and the answer is empty.
  for (const QuestRuntime::Quest* quest : journal ? journal->quests() : std::vector<QuestRuntime::Quest*>()) {
    if (quest->state() != QuestRuntime::QuestState::Active) continue;
    const auto things = QuestUtilities::thingsNeededFor(*quest);
    if (std::ranges::count(things, kind.ID(), &QuestUtilities::JournalItem::item))
      quests.push_back(quest->title.filled(*quest));
  }
  return fmt::format("{}", fmt::join(quests, ", "));
}

std::string lineOfUse(const InventoryItemBase& kind) {
  // Both texts are made before the loop begins; the first that is not empty wins, so a quest hides
  // the recipes. With neither, the line is empty and has no heading.
  for (const auto& [heading, uses] :
       {std::pair("Inventory/WantedFor_Name", wantedFor(kind)), std::pair("Inventory/GoodFor_Name", goodFor(kind))}) {
    if (!uses.empty()) return localisation().textOrTerm(heading) + ": " + uses;
  }
  return "";
}

}  // namespace Corvane::Inventory
