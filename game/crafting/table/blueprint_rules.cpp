/*
 * Decides which blueprints a list shows, in what order, and what keeps one from being made. The
 * lists start from knownBlueprints, which filters and sorts a copy of a category, and then drop
 * what does not suit their place, so the order survives. The refusal checks return the first
 * obstacle they meet, so their order decides what is reported. Learning and forgetting change the
 * points and then raise kLearnableChanged.
 */
#include "game/crafting/table/blueprint_rules.h"

#include <algorithm>

#include "game/core/event_manager.h"
#include "game/core/game_manager.h"
#include "game/core/names/game_events.h"
#include "game/core/player/player_quests.h"
#include "game/core/saving/shared_values.h"
#include "game/npcs/purse.h"
#include "quest_runtime/journal.h"
#include "quest_runtime/library.h"

namespace Corvane::Inventory {

namespace {

constexpr int kFirstAxe = 2;
constexpr const char* kTutorial = "Main_adv_SuperNewTutorialStartQuest";
constexpr int kFirstDeskTier = 2, kLastArmorDeskTier = 5;
constexpr int kUnordered = 99, kUnorderedInTier = 9;

const CraftingCategory& specialBlueprints() {
  return *ItemManager::database()->craftingCategories[static_cast<size_t>(BlueprintCategory::SpecialBlueprint)];
}

// A desk only knows a special thing once its plan was found.
bool isPlanKnown(const Blueprint& blueprint) {
  // Everything passes while the special category is empty. Otherwise the plan is the special
  // blueprint with the same product, and a thing without such a plan stays unknown.
  if (!blueprint.specialBlueprint || specialBlueprints().blueprints.empty()) return true;
  const Blueprint* plan = blueprintMaking(specialBlueprints().ID, static_cast<int>(productOf(blueprint).ID()));
  return plan && isFound(*plan);
}

}  // namespace

// Rule out an empty resultItems before calling this, because at(0) throws on it.
InventoryItemBase& productOf(const Blueprint& blueprint) {
  return *blueprint.resultItems.at(0).item;
}

int tierOf(const InventoryItemBase& item) {
  return item.rarity ? static_cast<int>(item.rarity->ID) : 0;
}

Blueprint* blueprintMaking(int categoryID, int itemID) {
  const auto& categories = ItemManager::database()->craftingCategories;
  // blueprintOf passes −1 for an item without a category, and it has to stop here before the cast
  // to size_t.
  if (categoryID < 0 || categoryID >= std::ssize(categories)) return nullptr;
  for (Blueprint* blueprint : categories[static_cast<size_t>(categoryID)]->blueprints) {
    if (!blueprint->resultItems.empty() && static_cast<int>(productOf(*blueprint).ID()) == itemID) return blueprint;
  }
  return nullptr;
}

std::optional<int> craftingCategoryOf(const InventoryItemBase& item) {
  if (item.IsOf(ItemNameCategory::Weapons)) return static_cast<int>(BlueprintCategory::Weapons);
  if (item.IsOf(ItemNameCategory::Clothes)) return static_cast<int>(BlueprintCategory::Clothes);
  if (item.IsOf(ItemNameCategory::Resources) || item.IsOf(ItemNameCategory::Trash)) {
    return static_cast<int>(BlueprintCategory::Resources);
  }
  return std::nullopt;
}

Blueprint* blueprintOf(const InventoryItemBase& item) {
  return blueprintMaking(craftingCategoryOf(item).value_or(-1), static_cast<int>(item.ID()));
}

int64_t BlueprintComparer::keyOf(const Blueprint& blueprint) {
  const InventoryItemBase& product = productOf(blueprint);
  // Each part has its own decimal places, so it outweighs all later ones while tier stays below
  // 100, orderByTier below 10 and accessLevel below 1000. Order 3, a base material, tier 2, no
  // order in its tier and level 5 give 30,000,000 + 1,000,000 + 20,000 + 9,000 + 5 = 31,029,005.
  // An order of 0 means none and counts as 99.
  return int64_t{blueprint.orderBy ? blueprint.orderBy : kUnordered} * 10'000'000 +
         (product.baseForCraft ? 1'000'000 : 2'000'000) + tierOf(product) * 10'000 +
         (blueprint.orderByTier ? blueprint.orderByTier : kUnorderedInTier) * 1'000 + blueprint.accessLevel;
}

Blueprints knownBlueprints(const CraftingCategory& category) {
  Blueprints known = category.blueprints;
  // Blueprints without a result must go before the sort, since the comparer asks for their
  // product. The sort is stable, so equal keys keep the order of the category.
  std::erase_if(known, [](const Blueprint* blueprint) {
    return blueprint->resultItems.empty() || !blueprint->playerLearnedBlueprint;
  });
  std::ranges::stable_sort(known, BlueprintComparer());
  return known;
}

Blueprints blueprintsForTab(const CraftingCategory& category) {
  Blueprints listed = knownBlueprints(category);
  // Blueprints marked isFinding stay out until they have been found; special ones stay out even
  // then.
  std::erase_if(listed, [](const Blueprint* blueprint) {
    const InventoryItemBase& product = productOf(*blueprint);
    return product.baseForCraft || product.IsOf(ItemNameCategory::Modifiers) || blueprint->specialBlueprint ||
           (blueprint->isFinding && !isFound(*blueprint));
  });
  return listed;
}

Blueprints blueprintsForDesk(const CraftingCategory& category, WeaponType weaponType) {
  Blueprints listed = knownBlueprints(category);
  std::erase_if(listed, [&](const Blueprint* blueprint) {
    const InventoryItemBase& product = productOf(*blueprint);
    const bool belongsHere = product.weaponType == weaponType ||
                             (weaponType == WeaponType::Range && product.IsOf(ItemNameCategory::Modifiers));
    return !blueprint->playerLearnedBlueprint || !belongsHere || tierOf(product) < kFirstDeskTier ||
           !isPlanKnown(*blueprint);
  });
  return listed;
}

Blueprints uniqueWeaponsOfTier(int tier) {
  Blueprints listed = knownBlueprints(specialBlueprints());
  std::erase_if(listed, [&](const Blueprint* blueprint) {
    return !productOf(*blueprint).IsOf(ItemNameCategory::WeaponUnique) || tierOf(productOf(*blueprint)) != tier;
  });
  return listed;
}

bool isFound(const Blueprint& blueprint) {
  return GameManager::Instance->WasLearnedFoundingBlueprint(blueprint._ID);
}

bool isAboveLevel(const Blueprint& blueprint) {
  return GameManager::Instance->LVL() < blueprint.accessLevel;
}

bool waitsForLearning(const Blueprint& blueprint) {
  // A price of 0 points means there is nothing to learn. The map is keyed by the ID as text, so
  // the lookup has to convert it.
  return blueprint.accessPoints >= 1 && !GameManager::Instance->blueprintPoints.contains(std::to_string(blueprint._ID));
}

bool CanCraftAfterStoneAx() {
  // A game without the tutorial has nothing to wait for.
  if (!QuestRuntime::findQuest(kTutorial)) return true;
  // If the quest exists but the player does not have it, the stored flag decides: set, it blocks
  // crafting; unset, it lets it through.
  const QuestRuntime::Quest* tutorial = playerQuest(kTutorial);
  // It waits for a new player, and for nobody else.
  if (!tutorial) return !Stored::kFlagTutorialHome.get();
  const auto isDone = [&](std::string_view step) {
    return tutorial->node(step) && tutorial->node(step)->state() == QuestRuntime::NodeState::True;
  };
  return isDone("CraftAxe") || isDone("SkipNode") || tutorial->state() == QuestRuntime::QuestState::Successful;
}

bool waitsForFirstAxe(const Blueprint& blueprint) {
  return blueprint._ID != kFirstAxe && !CanCraftAfterStoneAx();
}

// Level and learning come first, so a desk is named only once they are met. Weapons have no upper
// limit here: at tier 6 a weapon still needs its desk, while clothing goes on to the check for the
// medical table.
std::optional<CraftRefusal> whyNotByHand(const Blueprint& blueprint) {
  if (isAboveLevel(blueprint)) return CraftRefusal::Level;
  if (waitsForLearning(blueprint)) return CraftRefusal::NotLearned;
  const InventoryItemBase& product = productOf(blueprint);
  const int tier = tierOf(product);
  if (product.IsOf(ItemNameCategory::Clothes) && tier >= kFirstDeskTier && tier <= kLastArmorDeskTier) {
    return CraftRefusal::NeedsArmorDesk;
  }
  if (product.IsOf(ItemNameCategory::Weapons) && tier >= kFirstDeskTier) return CraftRefusal::NeedsWeaponDesk;
  if (blueprintMaking(static_cast<int>(BlueprintCategory::MedicalTable), static_cast<int>(product.ID()))) {
    return CraftRefusal::NeedsMedicalTable;
  }
  return std::nullopt;
}

std::optional<CraftRefusal> whyNotAtDesk(const Blueprint& blueprint, LevelTable level) {
  if (isAboveLevel(blueprint)) return CraftRefusal::Level;
  // A desk makes things up to its own level: level 3 takes tier 3 and refuses tier 4.
  if (static_cast<int>(level) < tierOf(productOf(blueprint))) return CraftRefusal::DeskTooLow;
  return std::nullopt;
}

std::optional<CraftRefusal> whyNotUniqueWeapon(const Blueprint& blueprint) {
  if (isAboveLevel(blueprint)) return CraftRefusal::Level;
  if (!isFound(blueprint)) return CraftRefusal::NotFound;
  return std::nullopt;
}

bool learn(const Blueprint& blueprint) {
  GameManager& game = *GameManager::Instance;
  // Nothing changes before all conditions hold. What is already learned is refused too, so it is
  // not paid for twice.
  if (!waitsForLearning(blueprint) || isAboveLevel(blueprint) || game.points() < blueprint.accessPoints) return false;
  game.AddBlueprintPoints(blueprint._ID, blueprint.accessPoints);
  game.ChangePoints(-blueprint.accessPoints);
  EventManager::TriggerEvent(GameEvents::kLearnableChanged);
  return true;
}

bool forgetAllBlueprints() {
  GameManager& game = *GameManager::Instance;
  // Without the gold nothing is given back. The refund reads the amounts noted in the map, so it
  // must run before the map is cleared: entries of 2 and 3 return 5 points.
  if (!Corvane::Inventory::Purse::spendGold(static_cast<int>(game.costResetPoints))) return false;
  for (const auto& [id, paid] : game.blueprintPoints) game.ChangePoints(paid);
  game.ClearBlueprintPoints();
  EventManager::TriggerEvent(GameEvents::kLearnableChanged);
  return true;
}

}  // namespace Corvane::Inventory
