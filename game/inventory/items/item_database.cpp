/*
 * Looks up items and stats, and keeps the one database that the game asks for. An item's id is its
 * place in the list, and a name is first turned into an id through the ItemName enumeration. The
 * database is built from content at the first request, unless another one has been set.
 */
#include "game/inventory/items/item_database.h"

#include <algorithm>
#include <unordered_map>

#include "game/inventory/items/crafting_blueprint.h"
#include "game/inventory/items/inventory_item_base.h"
#include "game/inventory/items/item_database_reader.h"

REGISTER(Framework::Inventory::ItemCategory)
REGISTER(Framework::Inventory::ItemRarity)
REGISTER(Framework::Inventory::EquipmentType)
REGISTER(Framework::Inventory::CurrencyDefinition)

namespace Framework::Inventory {

namespace {

PerRun<std::shared_ptr<ItemDatabase>> own;
PerRun<Ref<ItemDatabase>> other;

const std::unordered_map<std::string, int64_t>& idsByName() {
  static PerRun<std::unordered_map<std::string, int64_t>> ids;
  if (ids.empty()) {
    for (const auto& member : enumerationOf(ItemName()).members()) ids.emplace(member.text, member.value);
  }
  return ids;
}

}  // namespace

InventoryItemBase* ItemDatabase::item(int64_t id) const {
  // Null comes back for an id out of range and also for a gap within it.
  return id >= 0 && id < static_cast<int64_t>(items.size()) ? items[static_cast<size_t>(id)] : nullptr;
}

InventoryItemBase* ItemDatabase::item(std::string_view name) const {
  const auto found = idsByName().find(std::string(name));
  return found == idsByName().end() ? nullptr : item(found->second);
}

StatDefinition* ItemDatabase::stat(std::string_view name) const {
  // The first match wins, by either name.
  for (StatDefinition* stat : statDefinitions) {
    if (stat->statName == name || stat->name() == name) return stat;
  }
  return nullptr;
}

ItemDatabase* ItemManager::database() {
  if (other) return other;
  if (!own) {
    // The content refers to itself while it is read.
    own = std::make_shared<ItemDatabase>();
    // Finders call database() again during this read. As own is already set, they get the partly
    // filled database instead of starting another read.
    ItemDatabaseReader(*own).read();
  }
  return own.get();
}

// Null brings the own database back.
void ItemManager::SetDatabase(ItemDatabase* database) {
  other = database;
}

}  // namespace Framework::Inventory
