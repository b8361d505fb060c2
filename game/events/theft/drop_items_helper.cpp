/*
 * Chooses what is stolen from the survivor's home. One way gathers the stacks of the containers
 * and the home box, leaves out what thieves spare, and takes from each kind by the chosen scheme.
 * The other, `Raider::Looting`, looks only into the containers it is given, ignores that exemption
 * and goes for the dearest stacks. Both end in `DropItemsFrom`. The picking steps reorder or
 * shorten the lists they get, so a later pick sees what an earlier one left. Apart from this,
 * plain containers kept as JSON text are read, and single slots in them emptied.
 */
#include "game/events/theft/drop_items_helper.h"

#include <algorithm>

#include "engine/content/json_records.h"
#include "engine/core/log.h"
#include "engine/core/run.h"
#include "engine/storage/stored_settings.h"
#include "engine/text/strings.h"
#include "game/building/stock.h"
#include "game/core/saving/player_prefs_extend.h"
#include "game/inventory/items/crafting_blueprint.h"
#include "game/inventory/items/item_database.h"
#include "game/store/store.h"

using Corvane::Inventory::ItemsLooting;
using HomeStores::Stacks;

namespace {

constexpr int kStacksOfRaider = 5;
constexpr int kOfOneKind = 2;
constexpr std::size_t kSparedForPaying = 2;

struct PlainSlot {
  int itemID = -1;  // none
  uint32_t amount = 0;
  int durability = 0;

  FIELDS(itemID, amount, durability)
};

struct PlainContainer {
  std::vector<PlainSlot> items;

  FIELDS(items)
};

constexpr std::string_view kPlainSlotBegins = R"({"itemID":)";
constexpr std::string_view kEmptyPlainSlot =
    R"({"itemID":-1,"amount":0,"durability":0,"stats":[],"collectionName":""})";

// "Old Chest" becomes "FrameworkInventory_Container_old_chest".
std::string plainKeyOf(const std::string& uniqueName) {
  return "FrameworkInventory_Container_" + replaced(lowerCase(uniqueName), " ", "_");
}

std::vector<PlainSlot> plainSlotsAt(const std::string& key) {
  const std::string text = PlayerPrefsExtend::GetString(key);
  if (text.empty()) return {};
  try {
    return fromJson<PlainContainer>(text).items;
  } catch (const RecordError& error) {
    // A record that can't be read is handed over with its error and then treated as empty, so it
    // doesn't break off the reading of the container.
    storedSettings().keepAside(key, error.what());
    return {};
  }
}

// Weapons are asked first, so an item that is also clothing counts as a weapon. Within a kind the
// stacks keep their order, on which `Raider::Looting` relies after sorting.
DropItemsHelper::ItemsForStealing byKind(const Stacks& stacks) {
  DropItemsHelper::ItemsForStealing kinds;
  for (const ItemsLooting& stack : stacks) {
    const InventoryItemBase& item = stack.kind();
    Stacks& kind = item.IsOf(ItemNameCategory::Weapons)   ? kinds.weapons
                   : item.IsOf(ItemNameCategory::Clothes) ? kinds.clothes
                                                          : kinds.others;
    kind.push_back(stack);
  }
  return kinds;
}

void append(Stacks& all, const Stacks& more) {
  all.insert(all.end(), more.begin(), more.end());
}

}  // namespace

Stacks DropItemsHelper::DropFrom(const BuildingItems& containers, DropItemsScheme strategy) {
  Stacks stacks = ExtractItemsFrom(containers);
  append(stacks, HomeStores::stacksIn(Stock::kHomeBox, true));
  ItemsForStealing items = CreateItemsForStealing(stacks);
  return strategy == DropItemsScheme::raiders ? DropFrom_Raiders(std::move(items))
                                              : DropFrom_EventLooting(std::move(items));
}

Stacks DropItemsHelper::DropFrom_Raiders(ItemsForStealing items) {
  // Counted after the spared things are out, so a full home can still fall below the limit. Above
  // it at most 4 + 5 + 6 = 15 stacks go.
  if (items.SumCount() < HomeStores::kStacksWorthRobbing) {
    logInfo("У игрока меньше 20 предметов - {0}. Не будем этого нищеброда грабить.", items.SumCount());
    return {};
  }
  Stacks taken = LootingBestItems(items.weapons, 4);
  append(taken, LootingBestItems(items.clothes, 5));
  append(taken, LootingRandomItems(items.others, 6));
  return taken;
}

// At most nine stacks go either way: 3 weapons, 5 clothes and 1 other, or 2, 4 and 3 for a paying
// player. Unlike with the raiders, there is no least number of stacks.
Stacks DropItemsHelper::DropFrom_EventLooting(ItemsForStealing items) {
  const bool bought = Store::IsPayingPlayer();
  Stacks taken = lootCheapest(items.weapons, 1);
  append(taken, LootingRandomItems(items.weapons, bought ? 1 : 2));
  append(taken, lootCheapest(items.clothes, 1));
  append(taken, LootingRandomItems(items.clothes, bought ? 3 : 4));
  append(taken, LootingRandomItems(items.others, bought ? 3 : 1));
  return taken;
}

Stacks DropItemsHelper::ExtractItemsFrom(const BuildingItems& containers) {
  Stacks stacks;
  for (const auto& container : containers) {
    if (const CraftingBlueprint* blueprint = container->BuildingInventoryItem())
      append(stacks, HomeStores::stacksIn(container->uniqueName, blueprint->isBox));
  }
  return stacks;
}

DropItemsHelper::ItemsForStealing DropItemsHelper::CreateItemsForStealing(const Stacks& items) {
  Stacks worthTaking = items;
  std::erase_if(worthTaking, [](const ItemsLooting& stack) { return stack.kind().isSparedByThieves; });
  return byKind(worthTaking);
}

Stacks DropItemsHelper::DropItemsFrom(std::span<ItemsLooting> itemsLoot, int count) {
  Stacks taken;
  for (ItemsLooting& stack : itemsLoot) {
    if (std::ssize(taken) >= count) break;
    // A stack that yields nothing doesn't use up the count; the next one is tried instead. A count
    // of 0 or less takes nothing.
    if (HomeStores::takeShareOf(stack)) taken.push_back(stack);
  }
  return taken;
}

// Strikes out every stack of the highest worth, ties included, and takes the cheapest of the rest:
// from 10, 30, 30 and 5 coins the two of 30 stay, and 5 and 10 are taken. If all are worth the
// same, nothing is taken. The list stays shortened for the caller.
Stacks DropItemsHelper::LootingBestItems(Stacks& items, int count) {
  if (items.empty()) return {};
  const float highest = std::ranges::max_element(items, {}, &ItemsLooting::coins)->coins;
  std::erase_if(items, [highest](const ItemsLooting& stack) { return stack.coins == highest; });
  return lootCheapest(items, count);
}

Stacks DropItemsHelper::LootingRandomItems(Stacks& items, int count) {
  dice().shuffle(items);
  return DropItemsFrom(items, count);
}

Stacks DropItemsHelper::lootCheapest(Stacks& items, int count) {
  std::ranges::stable_sort(items, {}, &ItemsLooting::coins);
  return DropItemsFrom(items, count);
}

Stacks Raider::Looting(BuildingItems containers) {
  std::erase_if(containers, [](const auto& container) {
    const CraftingBlueprint* blueprint = container->BuildingInventoryItem();
    return !blueprint || blueprint->isPassedOverByRaiders;
  });
  Stacks stacks = DropItemsHelper::ExtractItemsFrom(containers);
  // Counts the stacks of all kinds together, before any are set aside for a paying player.
  if (std::ssize(stacks) < HomeStores::kStacksWorthRobbing) return {};

  std::ranges::stable_sort(stacks, std::greater(), &ItemsLooting::coins);
  auto kinds = byKind(stacks);
  const std::size_t spared = Store::IsPayingPlayer() ? kSparedForPaying : 0;
  const auto takeFrom = [spared](Stacks& kind, int count) {
    // The dearest stand first, so skipping the front spares a paying player the two dearest of
    // each kind. `min` keeps the start inside the list: a kind with a single stack gives an empty
    // span.
    return DropItemsHelper::DropItemsFrom(std::span(kind).subspan(std::min(spared, kind.size())), count);
  };
  Stacks taken = takeFrom(kinds.weapons, kOfOneKind);
  append(taken, takeFrom(kinds.clothes, kOfOneKind));
  // Other things fill up what is missing from five: after 2 weapons and 1 piece of clothing up to
  // 2 of them go, and without either up to 5.
  append(taken, takeFrom(kinds.others, kStacksOfRaider - static_cast<int>(taken.size())));
  return taken;
}

Stacks Raider::GetSavedJSON(const std::string& uniqueName) {
  Stacks stacks;
  for (const PlainSlot& slot : plainSlotsAt(plainKeyOf(uniqueName))) {
    // Empty slots have id -1 and are passed over, as are ids that the database doesn't know.
    const InventoryItemBase* item = slot.itemID >= 0 ? ItemManager::database()->item(int64_t{slot.itemID}) : nullptr;
    if (!item) continue;
    ItemsLooting& stack = stacks.emplace_back();
    stack.ID = slot.itemID;
    stack.name = item->name();
    stack.amount = slot.amount;
    stack.durability = slot.durability;
    stack.coins = item->Coins();
    stack.isBox = true;
  }
  return stacks;
}

// The text is edited in place, so that the other slots keep what `PlainSlot` doesn't read.
bool Raider::CutItemFromSavedJSON(const std::string& uniqueName, int itemID) {
  const std::string key = plainKeyOf(uniqueName);
  std::string text = PlayerPrefsExtend::GetString(key);
  // The comma after the number keeps 12 from matching 123. Only the first slot with this id is
  // emptied, whatever its amount.
  const std::size_t from = text.find(std::string(kPlainSlotBegins) + std::to_string(itemID) + ',');
  if (from == std::string::npos) return false;
  const std::size_t next = text.find(kPlainSlotBegins, from + 1);
  // The slot ends at the comma before the next one or, if it is the last, at the "]}" that closes
  // the list. The empty slot put in its place begins like the others, so later searches still find
  // where slots start.
  const std::size_t to = next == std::string::npos ? text.rfind("]}") : text.rfind(',', next);
  if (to == std::string::npos || to < from) return false;
  PlayerPrefsExtend::SetString(key, text.replace(from, to - from, kEmptyPlainSlot));
  return true;
}
