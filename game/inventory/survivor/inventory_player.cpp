/*
 * Builds the survivor's live stats from the content's definitions and reads their values by
 * definition or by name. A stat that is missing and one that stands at 0 look the same to callers
 * of valueOf.
 */
#include "game/inventory/survivor/inventory_player.h"

REGISTER(Framework::Inventory::InventoryPlayer)

namespace Framework::Inventory {

namespace {

constexpr const char* kItemCategory = "Item";  // stats that only items have: their price, their wear

std::vector<StatsCollection::Category> statsOfCharacters() {
  std::vector<StatsCollection::Category> all;
  for (StatDefinition* definition : ItemManager::database()->statDefinitions) {
    if (definition->category == kItemCategory) continue;
    // Categories keep the order in which they first appear: definitions of A, Item, B, A give A
    // with two stats, then B with one.
    const auto known =
        std::find_if(all.begin(), all.end(), [&](const auto& one) { return one.first == definition->category; });
    // The reference is used only within this pass, since a later emplace_back may move the
    // elements.
    auto& category = known == all.end() ? all.emplace_back(definition->category, StatsCollection::Stats()) : *known;
    category.second.push_back(std::make_shared<IStat>(*definition));
  }
  return all;
}

}  // namespace

void InventoryPlayer::onCreate() {
  _stats.dataProviders.push_back(&statsOfCharacters);
  _stats.Prepare();
}

float InventoryPlayer::valueOf(const StatDefinition* definition) const {
  const IStat* stat = _stats.Get(definition);
  return stat ? stat->currentValue() : 0;
}

float InventoryPlayer::valueOf(std::string_view statName) const {
  return valueOf(ItemManager::database()->stat(statName));
}

}  // namespace Framework::Inventory
