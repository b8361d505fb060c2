/*
 * Counts, finds and takes things by the place where they lie: bag, pockets, body, mail, the boxes
 * of the present scene, and home. The wider counts are sums of the narrow ones, so a place must be
 * part of only one term of a sum. What is taken comes out of the bag first, and only the rest out
 * of pockets or hands. Home is reached in two ways, through its stock while its scene is loaded
 * and through the quest utilities otherwise. The functions keep no state of their own; each call
 * asks the inventory, the mail and the scene afresh.
 */
#include "game/quests/belongings.h"

#include <algorithm>

#include "engine/core/scene.h"
#include "game/building/stock.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/core/game_manager.h"
#include "game/core/saving/game_saver.h"
#include "game/core/scene_files.h"
#include "game/inventory/collections/object_saver_loader.h"
#include "game/inventory/collections/player_collections.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/items/item_database.h"
#include "game/inventory/survivor/inventory_player.h"
#include "game/inventory/survivor/player_manager.h"
#include "game/quests/quest_utilities.h"
#include "game/store/store_saver.h"
#include "game/world/boxes/box_trigger.h"

namespace {

// Empty pockets come as null and are dropped along with the other kinds, so callers may use what
// they get without asking again. The erasing is done on a list of its own and takes nothing out of
// a pocket.
InventoryManager::Items inPockets(uint32_t itemID) {
  InventoryManager::Items found = InventoryManager::GetAllSkillbarItems();
  std::erase_if(found, [=](const auto& thing) { return !thing || thing->ID() != itemID; });
  return found;
}

// Away from home they are counted with its boxes.
int64_t countInBenchesHere(ItemName thing) {
  if (!GameManager::Instance || !scenes().find(SceneFiles::kHome)) return 0;
  int64_t count = 0;
  // Boxes are passed over because countOwned already has them in its figure for home; counted here
  // as well, they would appear twice.
  for (const auto& stored : GameManager::Instance->ItemsBuilding())
    count += !stored.isBox && stored.ID == static_cast<int>(thing) ? stored.amount : 0;
  return count;
}

}  // namespace

int64_t countOnHim(ItemName thing) {
  int64_t count = InventoryManager::GetItemCount(thing, false);
  for (const auto& item : InventoryManager::GetAllCurrentEquippableItemsInventory())
    count += item && item->Is(thing) ? item->currentStackSize : 0;
  return count;
}

// Nothing tells the caller when the survivor has fewer than amount: all there is gets taken and
// the rest is forgotten. Whoever needs the full number asks countOnHim first.
void takeFromHim(ItemName thing, uint32_t amount) {
  // What the bag gave is subtracted, so of 5 with 3 in the bag, 2 are left for the loop. The min
  // keeps the unsigned amount from wrapping below zero.
  amount -= std::min(amount, InventoryManager::RemoveItem(thing, amount, false));
  for (const auto& held : InventoryManager::GetAllCurrentEquippableItemsInventory()) {
    if (amount == 0 || !held || !held->Is(thing)) continue;
    // No stack is asked for more than it holds. With 2 still due and stacks of 1 and 4, the first
    // gives 1 and the second gives 1.
    const uint32_t part = std::min(amount, held->currentStackSize);
    held->itemCollection->RemoveUnits(*held, part);
    amount -= part;
  }
}

void takeFromHome(ItemName thing, uint32_t amount) {
  const auto id = static_cast<uint32_t>(thing);
  if (!scenes().find(SceneFiles::kHome)) return QuestUtilities::takeLeftAtHome(id, amount);
  Stock::forCrafting().takeFromBoxes(id, amount);
}

// Without a store saver there is no mail to look through, and the answer is 0.
int64_t countInMail(ItemName thing) {
  if (!GameSaver::storeSaver) return 0;
  int64_t count = 0;
  for (const auto& mail : GameSaver::storeSaver->GetMails())
    count += mail->idItem == static_cast<int>(thing) ? mail->count : 0;
  return count;
}

int64_t countOwned(ItemName thing) {
  const auto id = static_cast<uint32_t>(thing);
  // The count with home less the count without it leaves what lies at home: 12 less 5 makes 7.
  // Widening the first operand has the subtraction done in signed 64 bits.
  const int64_t atHome = int64_t{QuestUtilities::GetItemCount(id, true)} - QuestUtilities::GetItemCount(id, false);
  return countOnHim(thing) + countInMail(thing) + atHome + countInBenchesHere(thing);
}

// Unlike countOwned this leaves out his home while he is elsewhere, as only boxes of the loaded
// scene are found.
int64_t countWithinReach(ItemName thing) {
  int64_t count = countOnHim(thing) + countInMail(thing);
  for (const auto* box : findEvery<BoxTrigger>()) {
    for (const auto& item : box->items()) count += item && item->Is(thing) ? item->currentStackSize : 0;
  }
  return count;
}

// Null when no box of the scene holds one.
BoxTrigger* boxWith(ItemName thing) {
  const std::vector<BoxTrigger*> boxes = findEvery<BoxTrigger>();
  const auto holdsIt = [=](const BoxTrigger* box) { return box->ExistItem(static_cast<uint32_t>(thing)); };
  const auto box = std::ranges::find_if(boxes, holdsIt);
  return box == boxes.end() ? nullptr : *box;
}

std::vector<ItemCollectionBase*> placesAtHand() {
  std::vector<ItemCollectionBase*> places = InventoryManager::GetLootToCollections();
  const auto* player = PlayerManager::inventoryPlayer();
  // The pockets come last, so whoever tries these places in order turns to them after the others.
  // The pointers do not own the collections.
  if (player && player->skillbarCollection) places.push_back(player->skillbarCollection.get());
  return places;
}

// The position in the result is the pocket's number, which is why an empty pocket adds a 0 instead
// of being left out.
std::vector<uint32_t> kindsInPockets() {
  std::vector<uint32_t> kinds;
  for (uint32_t pocket = 0; pocket < Framework::Inventory::SkillbarUI::kPockets; ++pocket) {
    const auto* item = InventoryManager::GetCurrentSkillbarItem(static_cast<int>(pocket));
    kinds.push_back(item ? item->ID() : 0);
  }
  return kinds;
}

uint32_t countInPockets(uint32_t itemID) {
  uint32_t count = 0;
  for (const auto& thing : inPockets(itemID)) count += thing->currentStackSize;
  return count;
}

void takeFromPockets(uint32_t itemID, uint32_t amount) {
  for (const auto& thing : inPockets(itemID)) {
    // Once amount has come down to 0 the remaining stacks are left alone. The list held no null at
    // first, so a null here can only be a thing that went away with an earlier removal.
    if (amount && thing) amount -= thing->itemCollection->RemoveItem(itemID, amount);
  }
  // The hero hears of it once, after the last stack, and even when nothing was taken.
  if (PlayerMainCharacterController* hero = PlayerMainCharacterController::Instance) hero->PocketChange();
}

// The bag is asked for things like this one, the pockets only for the same ID.
uint32_t countAtHand(const InventoryItemBase& kind) {
  return InventoryManager::GetItemCountLike(kind, false) + countInPockets(kind.ID());
}

uint32_t countAtHand(ItemName thing) {
  const auto* kind = ItemManager::database()->item(thing);
  return kind ? countAtHand(*kind) : 0;
}

// With 4 wanted and 3 taken from the bag, the pockets are asked for 1. With all 4 from the bag
// they are asked for 0, which takes nothing.
void takeAtHand(const InventoryItemBase& kind, uint32_t amount) {
  takeFromPockets(kind.ID(), amount - InventoryManager::RemoveItem(kind.ID(), amount, false));
}

// Plans first and takes afterwards. Each given row is split between bag and pockets: of 5 with 3
// in the bag, 3 go to fromBag and 2 to fromPockets. The loop changes nothing, so it may give up at
// any row.
bool exchangeAtHand(const std::vector<ItemAmountRow>& given, const std::vector<ItemAmountRow>& got) {
  std::vector<ItemAmountRow> fromBag, fromPockets;
  for (const auto& [kind, amount] : given) {
    const uint32_t inBag = std::min(amount, InventoryManager::GetItemCountLike(*kind, false));
    if (countAtHand(*kind) < amount) return false;
    if (inBag > 0) fromBag.push_back({kind, inBag});
    if (inBag < amount) fromPockets.push_back({kind, amount - inBag});
  }
  // This step can still refuse, so it comes before the pockets are touched. The other way round, a
  // refusal would leave him without what his pockets had held.
  if (!InventoryManager::RemoveItemsThenAdd(got, fromBag)) return false;
  for (const auto& [kind, amount] : fromPockets) takeFromPockets(kind->ID(), amount);
  return true;
}
