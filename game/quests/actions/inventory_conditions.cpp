#include "game/quests/actions/inventory_conditions.h"

#include <fmt/format.h>

#include <numeric>

#include "game/inventory/collections/collection_watch.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/survivor/inventory_player.h"
#include "game/inventory/survivor/player_manager.h"
#include "game/quests/actions/inventory_actions.h"
#include "quest_runtime/quest.h"

REGISTER(CarriedCondition)
REGISTER(ItemCondition)
REGISTER(ItemsCondition)
REGISTER(CurrencyCondition)
REGISTER(StatCondition)

using Framework::Inventory::InventoryItemBase;
using Framework::Inventory::InventoryManager;
using Framework::Inventory::ItemManager;

void CarriedCondition::compare() {
  const float carried = count();
  const auto wanted = static_cast<float>(value.in(holder()));
  setMet(mode == QuestRuntime::CountMode::AtLeast ? carried >= wanted : carried <= wanted);
}

void BagCondition::start(QuestRuntime::Quest&, QuestRuntime::Node&) {
  for (auto* collection : InventoryManager::GetLootToCollections()) {
    watched_.emplace_back(collection);
    changesOf(*collection).add(this, &BagCondition::compare);
  }
  compare();
}

void BagCondition::stop() {
  for (const auto& collection : std::exchange(watched_, {})) {
    if (collection) changesOf(*collection).remove(this);
  }
}

float ItemCondition::count() const {
  return static_cast<float>(InventoryManager::GetItemCount(item, false));
}

float ItemsCondition::count() const {
  return std::accumulate(items.begin(), items.end(), 0.0f, [](float sum, auto item) {
    return sum + static_cast<float>(InventoryManager::GetItemCount(item, false));
  });
}

void CurrencyCondition::prepare(const QuestRuntime::Quest&, const QuestRuntime::Fault& fault) {
  if (!findCurrency(currency)) fault(fmt::format("there is no currency \"{}\"", currency));
}

float CurrencyCondition::count() const {
  const auto* known = findCurrency(currency);
  return known ? InventoryManager::GetCurrencyCount(known->ID, false) : 0;
}

void StatCondition::prepare(const QuestRuntime::Quest&, const QuestRuntime::Fault& fault) {
  if (!ItemManager::database()->stat(stat)) fault(fmt::format("there is no stat \"{}\"", stat));
}

void StatCondition::start(QuestRuntime::Quest&, QuestRuntime::Node&) {
  if (auto* player = Framework::General::PlayerManager::inventoryPlayer())
    player->stats().OnStatValueChanged.add(this, [this](auto*) { compare(); });
  compare();
}

void StatCondition::stop() {
  if (auto* player = Framework::General::PlayerManager::inventoryPlayer())
    player->stats().OnStatValueChanged.remove(this);
}

float StatCondition::count() const {
  const auto* player = Framework::General::PlayerManager::inventoryPlayer();
  return player ? player->valueOf(ItemManager::database()->stat(stat)) : 0;
}
