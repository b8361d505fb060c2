/*
 * Lets quest steps wait until an amount the survivor has, of items, currency or a stat, is high or
 * low enough. A bag condition subscribes to its collections when it starts, and each change calls
 * compare, which takes count() from the subclass and passes it to setMetBy with the mode and
 * bound. Starting also compares once, so an amount that is already right needs no change to be
 * noticed. The stat condition replaces start and stop to listen to the player's stats instead.
 */
#include "game/quests/actions/inventory_conditions.h"

#include <fmt/format.h>

#include <algorithm>

#include "game/inventory/collections/collection_watch.h"
#include "game/inventory/collections/player_collections.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/survivor/inventory_player.h"
#include "game/inventory/survivor/player_manager.h"
#include "game/quests/actions/inventory_actions.h"
#include "game/quests/belongings.h"
#include "quest_runtime/quest.h"

REGISTER(CarriedCondition)
REGISTER(ItemCondition)
REGISTER(ItemsCondition)
REGISTER(CurrencyCondition)
REGISTER(StatCondition)

float countCarried(const std::vector<ItemName>& items) {
  uint32_t sum = 0;
  for (const auto item : items) sum += countAtHand(item);
  return static_cast<float>(sum);
}

void BagCondition::setMetBy(float count, QuestRuntime::CountMode mode, const QuestRuntime::Number& wanted) {
  // The bound is worked out anew at each comparison. It is inclusive both ways: with a bound of 3,
  // a count of 3 is met in either mode.
  const auto bound = static_cast<float>(wanted.in(holder()));
  setMet(mode == QuestRuntime::CountMode::AtLeast ? count >= bound : count <= bound);
}

void BagCondition::start(QuestRuntime::Quest&, QuestRuntime::Node&) {
  for (auto* collection : InventoryManager::GetLootToCollections()) m_collections.emplace_back(collection);
  for (auto* collection : InventoryManager::GetEquipToCollections()) m_collections.emplace_back(collection);
  const auto* player = PlayerManager::inventoryPlayer();
  if (player && player->skillbarCollection) m_collections.emplace_back(player->skillbarCollection);
  // The collections are remembered so that stop unsubscribes from the same ones, whatever the
  // manager would list by then.
  for (const auto& collection : m_collections) changesOf(*collection).add(this, &BagCondition::compare);
  compare();
}

void BagCondition::stop() {
  // The list is emptied before the loop, so a second stop finds nothing left to remove.
  for (const auto& collection : std::exchange(m_collections, {})) {
    if (collection) changesOf(*collection).remove(this);
  }
}

// What he has put on, taken in hand or into a pocket is still there.
float ItemCondition::count() const {
  return static_cast<float>(countOnHim(item));
}

float ItemsCondition::count() const {
  int64_t sum = 0;
  // An item listed twice is counted twice.
  for (const ItemName wanted : items) sum += countOnHim(wanted);
  return static_cast<float>(sum);
}

void CurrencyCondition::prepare(const QuestRuntime::Quest&, const QuestRuntime::Fault& fault) {
  if (!findCurrency(currency)) fault(fmt::format("there is no currency \"{}\"", currency));
}

float CurrencyCondition::count() const {
  const auto* known = findCurrency(currency);
  // An unknown currency, already reported by prepare, counts as 0.
  return known ? InventoryManager::GetCurrencyCount(known->ID, false) : 0;
}

void StatCondition::prepare(const QuestRuntime::Quest&, const QuestRuntime::Fault& fault) {
  if (!ItemManager::database()->stat(stat)) fault(fmt::format("there is no stat \"{}\"", stat));
}

void StatCondition::start(QuestRuntime::Quest&, QuestRuntime::Node&) {
  // Without a player nothing is subscribed, and count gives 0 to the comparison below.
  if (auto* player = PlayerManager::inventoryPlayer())
    player->stats().OnStatValueChanged.add(this, [this](auto*) { compare(); });
  compare();
}

void StatCondition::stop() {
  if (auto* player = PlayerManager::inventoryPlayer()) player->stats().OnStatValueChanged.remove(this);
}

float StatCondition::count() const {
  const auto* player = PlayerManager::inventoryPlayer();
  return player ? player->valueOf(ItemManager::database()->stat(stat)) : 0;
}
