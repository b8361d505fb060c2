/*
 * Answers where an item comes from and whether a survivor of some level can get enough of it in a
 * day. The source table is turned round once into a map from item to sources, which every question
 * here starts from. For the daily amounts, gathered and searched items are entered first, and then
 * the recipes are run over them again and again until products of products are covered too. The
 * texts for the player use the same map, with the first fitting maker added.
 */
#include "game/crafting/table/item_sources.h"

#include <fmt/ranges.h>

#include <algorithm>
#include <cmath>
#include <map>

#include "engine/content/content.h"
#include "engine/localisation/localisation.h"
#include "game/crafting/production/production_rules.h"
#include "game/crafting/table/blueprint_rules.h"
#include "game/locations/loot_generator_settings.h"
#include "game/world/interaction/pick_up_object.h"
#include "game/world/interaction/resource_objects.h"

namespace Corvane::Inventory {

namespace {

using SourcesByItem = std::map<uint32_t, std::vector<const ItemSource*>>;
using Yields = std::map<uint32_t, float>;  // how many of each item a day brings

constexpr size_t kMostNamed = 2;
constexpr float kSearchedADay = 15;   // boxes or bodies of one kind
constexpr float kGatheredADay = 200;  // of whatever grows or lies about
constexpr int kLongestChain = 10;     // from a tree to a bench on which something is made

// The map below keeps pointers to these rows and sourcesOf hands them on, so the rows have to stay
// where they are.
const ContentTable<std::vector<ItemSource>> allSources("inventory/sources");

// The result can hold nulls and repeats; sourcesByItem sorts both out. Paths that don't load are
// passed over.
std::vector<InventoryItemBase*> thingsOf(const ItemSource& source) {
  std::vector<InventoryItemBase*> things;
  for (const std::string& path : source.templates) {
    const Object* stored = loadTemplate(path);
    if (!stored) continue;
    if (const auto* struck = stored->find<StruckResource>()) things.push_back(struck->LootItem);
    if (const auto* bush = stored->find<BushObject>()) things.push_back(bush->pickupItem);
    if (const auto* heap = stored->find<PickUpObject>()) {
      for (const auto& piece : heap->PickUpItems) things.push_back(piece.pickupItem);
    }
  }
  for (const std::string& path : source.loot) {
    const auto* table = loadAsset<LootGeneratorSettings>(path);
    if (!table) continue;
    for (const ItemSettings& entry : table->LootItems) things.push_back(entry.DatabaseItem);
  }
  return things;
}

const SourcesByItem& sourcesByItem() {
  static PerRun<SourcesByItem> known;
  if (!known.empty()) return known;
  for (const ItemSource& source : allSources()) {
    for (const InventoryItemBase* thing : thingsOf(source)) {
      // Several templates of one source may give the same item, so the source is entered once per
      // item. Sources keep the order of the table, which sourcesOf promises.
      if (thing && !std::ranges::count(known[thing->ID()], &source)) known[thing->ID()].push_back(&source);
    }
  }
  return known;
}

std::string wordsFor(std::string_view name) {
  return localisation().textOr(fmt::format("Inventory/WhereToFind/{}", name), "");
}

bool isByHand(const CraftingCategory& category) {
  const auto id = static_cast<BlueprintCategory>(category.ID);
  // This leans on the order of the enumeration: a category put before Furniture counts as
  // handwork, one put after it needs a bench.
  return id <= BlueprintCategory::Furniture || id == BlueprintCategory::HomeFurniture;
}

// How many of it lie in a box with that table, on average.
float averageIn(const LootGeneratorSettings& table, uint32_t item) {
  // For each group: average draws, times the item's part of the weight, times its smallest stack.
  // Cells of 1 and 3 with equal chances average 2 draws; an item with weight 1 of 4 and a smallest
  // stack of 2 then adds 2 * 0.25 * 2 = 1.
  float average = 0;
  for (const ItemsGroupSettings& pot : table.LootGroups) {
    float draws = 0, chances = 0, weight = 0, wanted = 0;
    for (const CellSettings& cells : pot.LootGroupCells) {
      draws += static_cast<float>(cells.CellsCount) * cells.ProbabilityWeight;
      chances += cells.ProbabilityWeight;
    }
    for (const ItemSettings& entry : table.LootItems) {
      if (entry.LootGroupID != pot.LootGroupID || !entry.DatabaseItem) continue;
      const auto part = static_cast<float>(entry.DropWeight);
      weight += part;
      if (entry.DatabaseItem->ID() == item) wanted += part * static_cast<float>(std::max(entry.StackSizeMin, 1u));
    }
    // Groups with no weight or no chances add nothing, which also avoids dividing by zero.
    if (weight > 0 && chances > 0) average += wanted / weight * draws / chances;
  }
  return average;
}

float foundInADay(const ItemSource& source, uint32_t item) {
  // Anything with templates counts as plentiful, and its loot tables are not looked at.
  if (!source.templates.empty()) return kGatheredADay;
  float most = 0;
  for (const std::string& path : source.loot) {
    const auto* table = loadAsset<LootGeneratorSettings>(path);
    // The best table counts, not the sum of them: an average of 0.4 in a box makes 6 a day.
    if (table) most = std::max(most, averageIn(*table, item) * kSearchedADay);
  }
  return most;
}

// A bench that his level allows stands at home by then.
bool hasBench(const CraftingCategory& category, int level) {
  if (isByHand(category)) return true;
  // The bench is found by name, so the category's text after "Furniture_" must be the name of an
  // item, and a furniture blueprint must make that item.
  const auto bench = parseEnum<ItemName>("Furniture_" + textOf(static_cast<BlueprintCategory>(category.ID)));
  if (!category.isBench || !bench) return false;
  const auto* plan = blueprintMaking(static_cast<int>(BlueprintCategory::Furniture), static_cast<int>(*bench));
  return plan && plan->accessLevel <= level;
}

void make(const Blueprint& recipe, Yields& yields) {
  // The scarcest ingredient sets the limit. With 200 wood at 3 each and 9 rope at 2 each, it is
  // made 4 times; if it yields 2, that is 8 a day. An ingredient nobody has yet is entered as 0
  // and stops the recipe.
  float times = kGatheredADay;
  for (const ItemAmountRow& row : recipe.requiredItems)
    times = std::min(times, std::floor(yields[row.item->ID()] / static_cast<float>(row.amount)));
  const ItemAmountRow& product = recipe.resultItems.front();
  float& yield = yields[product.item->ID()];
  // Ingredients are not used up, so each figure stands for a day spent on that item alone. Amounts
  // only grow and crafting adds none beyond the cap, so repeated passes do no harm.
  yield = std::max(yield, std::min(times * static_cast<float>(product.amount), kGatheredADay));
}

Yields yieldsOfDay(int level) {
  Yields yields;
  for (const auto& [item, sources] : sourcesByItem()) {
    for (const ItemSource* source : sources) {
      const bool isThere = source->everyDay && level >= source->level;
      if (isThere) yields[item] = std::max(yields[item], foundInADay(*source, item));
    }
  }
  // A recipe may need something that is made by a later one in the list, so one pass is not
  // enough. Each further pass carries the amounts at least one step along the chain.
  for (int link = 0; link < kLongestChain; ++link) {
    for (const CraftingCategory* category : ItemManager::database()->craftingCategories) {
      if (!hasBench(*category, level)) continue;
      for (const Blueprint* recipe : category->blueprints) {
        const bool isKnown = !recipe->isFinding && recipe->accessLevel <= level;
        if (isKnown && !recipe->resultItems.empty()) make(*recipe, yields);
      }
    }
  }
  return yields;
}

std::optional<std::string> whoMakes(const InventoryItemBase& kind) {
  for (const auto* category : ItemManager::database()->craftingCategories) {
    const auto* recipe = blueprintMaking(category->ID, static_cast<int>(kind.ID()));
    // The first category that fits decides. Handwork gets one common term, a bench its own name.
    if (!(isByHand(*category) || category->isBench) || !recipe || !recipe->useItemResultNameAndDescription) continue;
    return isByHand(*category) ? wordsFor("Blueprints") : category->nameLocalize();
  }
  return std::nullopt;
}

}  // namespace

std::vector<const ItemSource*> sourcesOf(const InventoryItemBase& kind) {
  const auto found = sourcesByItem().find(kind.ID());
  return found == sourcesByItem().end() ? std::vector<const ItemSource*>() : found->second;
}

bool canComeBy(const InventoryItemBase& kind, int amount, int level) {
  static PerRun<std::map<int, Yields>> days;
  // The whole day is worked out at the first question for a level and looked up after that.
  if (!days.contains(level)) days[level] = yieldsOfDay(level);
  const auto yield = days[level].find(kind.ID());
  return yield != days[level].end() && yield->second >= static_cast<float>(amount);
}

std::string whereToFind(const InventoryItemBase& kind) {
  std::vector<std::string> ways, byLuck;
  for (const ItemSource* source : sourcesOf(kind))
    (source->loot.empty() ? ways : byLuck).push_back(wordsFor(source->name));
  if (const auto maker = whoMakes(kind)) ways.push_back(*maker);
  ways.insert(ways.end(), byLuck.begin(), byLuck.end());
  // With one place to gather, a maker and two loot sources, the first two remain and luck is
  // dropped. The `min` keeps a short list from being filled up with empty names.
  ways.resize(std::min(ways.size(), kMostNamed));
  return ways.empty() ? wordsFor("Unknown") : fmt::format("{}", fmt::join(ways, ", "));
}

}  // namespace Corvane::Inventory
