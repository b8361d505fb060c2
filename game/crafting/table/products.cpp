/*
 * Decides whether crafted things fit on the survivor or in a bag, and then delivers them. The room
 * check works on counts of each bag, with the payment taken out first, while the handover tries
 * his body for single pieces and uses the bag for the rest. Messages for a full bag and for the
 * quests are sent by the caller's choice.
 */
#include "game/crafting/table/products.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/localisation/localisation.h"
#include "game/inventory/collections/item_collection_add_counter.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/items/equippable_inventory_item.h"
#include "game/inventory/items/inventory_item_utility.h"
#include "game/inventory/slots/item_collection_slot.h"
#include "quest_runtime/messages.h"

namespace Corvane::Inventory {

using Framework::Inventory::InventoryItemUtility;

namespace {

bool goesOnHisBody(const InventoryItemBase& item) {
  const auto* equippable = dynamic_cast<const EquippableInventoryItem*>(&item);
  return equippable && item.MaxDurability() >= 1 && PlaceToWear(*equippable, true);
}

}  // namespace

bool hasRoomFor(const ItemRows& made, const ItemRows& paid) {
  ItemRows stacks = InventoryItemUtility::EnforceMaxStackSize(made);
  // A single piece that he would put on needs no cell. Only the first stack is looked at for this.
  if (!stacks.empty() && stacks.front().amount == 1 && goesOnHisBody(*stacks.front().item))
    stacks.erase(stacks.begin());
  // One bag alone has to hold everything; stacks are not shared out among several.
  return std::ranges::any_of(InventoryManager::GetLootToCollections(), [&](const auto* bag) {
    Framework::Inventory::ItemCollectionBaseAddCounter cells(*bag);
    // A bag gives back no more than it has: if 5 are paid and it holds 3, only 3 make room. This
    // has to happen before the stacks are tried.
    for (const auto& [kind, amount] : paid) cells.give(kind->ID(), std::min(amount, bag->GetItemCount(kind->ID())));
    return std::ranges::all_of(stacks, [&](const auto& stack) { return cells.take(*stack.item, stack.amount); });
  });
}

void handOver(InventoryItemBase& made) {
  // Order matters: PutOnByItself is asked only for single pieces, and the bag is used only when it
  // declines.
  if (made.currentStackSize > 1 || !PutOnByItself(made)) InventoryManager::AddItem(&made);
}

void handOver(const ItemRows& made) {
  for (const auto& stack : InventoryItemUtility::RowsToItems(made, true)) handOver(*stack);
}

void tellBagIsFull(const std::string& name, const std::string& description) {
  InventoryManager::langDatabase().collectionFull.Show(
      {name, description, localisation().textOr("Inventory/IsFull_Inventories", "Inventories")});
}

void announceCraft(Component& maker, const InventoryItemBase& product, uint32_t amount) {
  // The message has the form "Craft:Rope:2", so its listeners depend on both the item's name and
  // this order.
  QuestRuntime::sendComposite(&maker, fmt::format("Craft:{}:{}", textOf(static_cast<ItemName>(product.ID())), amount));
}

}  // namespace Corvane::Inventory
