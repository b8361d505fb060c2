/*
 * Counts and removes items over the bag, the pockets and a list of boxes as if they were one
 * store. A factory function chooses the boxes, and the order in which they enter the list is the
 * order in which they are emptied. Counting and taking go over the same places, so a recipe can be
 * checked as a whole before its first row is taken. A box in the list is tested before each use,
 * and one that has gone is passed over.
 */
#include "game/building/stock.h"

#include <algorithm>

#include "engine/core/scene.h"
#include "game/building/building_assistant.h"
#include "game/core/scene_files.h"
#include "game/inventory/collections/object_saver_loader.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/items/crafting_blueprint.h"
#include "game/quests/belongings.h"
#include "game/world/boxes/box_trigger.h"

namespace {

// Uses up stacks in the order of the box, and answers less than the amount when the box runs out.
// With stacks of 3 and 5 and an amount of 6, the first gives 3 and is destroyed, the second gives
// 3 and keeps 2.
uint32_t takeFrom(Stock::Box& box, uint32_t itemID, uint32_t amount) {
  uint32_t taken = 0;
  for (const auto& item : box.items()) {
    if (!item || item->ID() != itemID || taken == amount) continue;
    const uint32_t some = std::min(item->currentStackSize, amount - taken);
    taken += some;
    item->currentStackSize -= some;
    if (!item->currentStackSize) destroyNow(&item->object());
  }
  if (!taken) return 0;

  // Told and saved once, after the last stack has changed, and not for a box that gave nothing.
  box.ChangedBoxCollection();
  if (auto* saver = box.object().find<ObjectSaverLoader>()) saver->Save(true);
  return taken;
}

// It was not built, so the thousands of objects of the base itself are passed over.
Stock::Box* homeBoxIn(const Object& tree) {
  if (BuildingAssistant::Instance && &tree == &BuildingAssistant::Instance->object()) return nullptr;
  if (auto* box = tree.find<Stock::Box>(); box && box->uniqueName() == Stock::kHomeBox) return box;
  for (const Object* child : tree.children()) {
    if (auto* box = homeBoxIn(*child)) return box;
  }
  return nullptr;
}

}  // namespace

Stock Stock::inBag() {
  return {};
}

Stock Stock::forCrafting() {
  Stock stock;
  if (!scenes().find(SceneFiles::kHome)) return stock;
  stock.addBuiltBoxes();
  stock.addHomeBox();
  return stock;
}

Stock Stock::forBuilding() {
  Stock stock;
  stock.addHomeBox();
  stock.addBuiltBoxes();
  return stock;
}

void Stock::addBuiltBoxes() {
  if (!BuildingAssistant::Instance) return;
  for (const auto& built : BuildingAssistant::Instance->buildedItemsGO) {
    const auto* blueprint = built->buildingItem->BuildingInventoryItem();
    if (!blueprint->isBox || !built->buildingItemGO) continue;
    if (auto* box = built->buildingItemGO->find<Box>()) boxes_.emplace_back(box);
  }
}

void Stock::addHomeBox() {
  for (const Scene* scene : scenes().loaded()) {
    for (const Object* root : scene->roots()) {
      // Leaves both loops, so one call adds at most one home box.
      if (Box* box = homeBoxIn(*root)) return void(boxes_.emplace_back(box));
    }
  }
}

uint32_t Stock::count(uint32_t itemID) const {
  uint32_t owned = InventoryManager::GetItemCount(itemID, false) + countInPockets(itemID);
  for (const auto& box : boxes_) {
    if (!box) continue;
    for (const auto& item : box->items()) {
      if (item && item->ID() == itemID) owned += item->currentStackSize;
    }
  }
  return owned;
}

bool Stock::has(const Rows& rows, uint32_t times) const {
  return std::all_of(rows.begin(), rows.end(), [&](const ItemAmountRow& row) {
    // A recipe may name one thing twice.
    uint64_t needed = 0;
    // Rows of 2 and 3 of the same thing, taken twice, need 10 together; both rows are held against
    // that 10, not against 4 and 6.
    for (const ItemAmountRow& other : rows) {
      if (other.item->ID() == row.item->ID()) needed += uint64_t{other.amount} * times;
    }
    return count(row.item->ID()) >= needed;
  });
}

// What he keeps ready in his pockets goes last.
uint32_t Stock::take(uint32_t itemID, uint32_t amount) const {
  const uint32_t carried = std::min(amount, InventoryManager::GetItemCount(itemID, false));
  uint32_t taken = carried ? InventoryManager::RemoveItem(itemID, carried, false) : 0;
  // Asked for 10 with 4 in the bag, 3 in the boxes and 5 in the pockets, the boxes are asked for 6
  // and give 3, and the pockets add the last 3.
  taken += takeFromBoxes(itemID, amount - taken);
  const uint32_t ready = std::min(amount - taken, countInPockets(itemID));
  if (ready) takeFromPockets(itemID, ready);
  return taken + ready;
}

uint32_t Stock::takeFromBoxes(uint32_t itemID, uint32_t amount) const {
  uint32_t taken = 0;
  for (const auto& box : boxes_) {
    // A box is asked just for what is still missing. Once that is 0 the remaining boxes give
    // nothing and are not saved.
    if (box) taken += takeFrom(*box, itemID, amount - taken);
  }
  return taken;
}

bool Stock::take(const Rows& rows, uint32_t times) const {
  // The whole list is checked first, because nothing here puts back a row that was already taken.
  if (!has(rows, times)) return false;
  for (const ItemAmountRow& row : rows) take(row.item->ID(), row.amount * times);
  return true;
}
