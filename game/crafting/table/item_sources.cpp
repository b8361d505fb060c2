#include "game/crafting/table/item_sources.h"

#include <fmt/ranges.h>

#include <algorithm>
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

constexpr size_t kMostNamed = 2;

const ContentTable<std::vector<ItemSource>> allSources("inventory/sources");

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
      if (thing && !std::ranges::count(known[thing->ID()], &source)) known[thing->ID()].push_back(&source);
    }
  }
  return known;
}

std::string wordsFor(std::string_view name) {
  return localisation().textOr(fmt::format("Inventory/WhereToFind/{}", name), "");
}

std::optional<std::string> whoMakes(const InventoryItemBase& kind) {
  using enum BlueprintCategory;
  for (const auto* category : ItemManager::database()->craftingCategories) {
    const auto id = static_cast<BlueprintCategory>(category->ID);
    const bool isByHand = id <= Furniture || id == HomeFurniture;
    const auto* recipe = blueprintMaking(category->ID, static_cast<int>(kind.ID()));
    if (!(isByHand || category->isBench) || !recipe || !recipe->useItemResultNameAndDescription) continue;
    return isByHand ? wordsFor("Blueprints") : category->nameLocalize();
  }
  return std::nullopt;
}

}  // namespace

std::vector<const ItemSource*> sourcesOf(const InventoryItemBase& kind) {
  const auto found = sourcesByItem().find(kind.ID());
  return found == sourcesByItem().end() ? std::vector<const ItemSource*>() : found->second;
}

std::string whereToFind(const InventoryItemBase& kind) {
  std::vector<std::string> ways, byLuck;
  for (const ItemSource* source : sourcesOf(kind))
    (source->loot.empty() ? ways : byLuck).push_back(wordsFor(source->name));
  if (const auto maker = whoMakes(kind)) ways.push_back(*maker);
  ways.insert(ways.end(), byLuck.begin(), byLuck.end());
  ways.resize(std::min(ways.size(), kMostNamed));
  return ways.empty() ? wordsFor("Unknown") : fmt::format("{}", fmt::join(ways, ", "));
}

}  // namespace Corvane::Inventory
