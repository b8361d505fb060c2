/*
 * Shared ground for the raider tests: a home whose pieces are planned, raised and filled directly
 * through the building model and the boxes. `plan` changes the model alone, `raise` turns it into
 * objects, and `boxOf` and `fill` work on those, so they are used in that order.
 */
#pragma once

#include "engine/widgets/controls/control.h"
#include "game/building/building_assistant.h"
#include "game/building/stock.h"
#include "game/core/game_clock.h"
#include "game/core/saving/saved_game.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/items/crafting_blueprint.h"
#include "game/inventory/items/item_database.h"
#include "game/world/boxes/box_trigger.h"
#include "tests/heard_messages.h"
#include "tests/location_test.h"

// A survivor of level 20 at his real home, where things can be set up for nothing.
class ThreatenedHomeTest : public LocationTest {
 protected:
  using enum ItemName;

  // The level is stored before the game begins. The bag is emptied after it, so that `inBag`
  // counts from nought.
  ThreatenedHomeTest() {
    Stored::kLevel.set(20);
    begin("Home");
    InventoryManager::RemoveAllItemsInventory(false);
  }

  // Moves the wall clock without playing a frame; what depends on the new time shows after an
  // `advance` or a change of scene.
  void later(int seconds) { time().setWall(time().wall() + std::chrono::seconds(seconds)); }

  // The game ends without a word: only what it has saved by itself is there again.
  void killAndBeginIn(const std::string& scene) {
    frame();
    SavedGame::close();
    restart();
    begin(scene);
  }

  static BuildingModel& base() { return *BuildingAssistant::Instance->BuildingDataModel; }

  // It stands there after `raise`.
  static std::shared_ptr<BuildingItem> plan(const std::string& name, Cell cell) {
    const auto& blueprint = *InventoryManager::GetBuildingBlueprint(name);
    // The count makes names differ: a floor planned into an empty home is "Floor 0", the next
    // piece ends in 1.
    const auto piece = std::make_shared<BuildingItem>(name + " " + toText(base().GetCollectionItemsCount()), blueprint,
                                                      cell, 0, blueprint.maxDurability);
    base().AddItemToCollection(piece);
    return piece;
  }

  static void planWallsRound(Cell cell, const std::string& wall) {
    using enum Cell::Positions;
    for (const auto side : {Left, Right, Top, Bottom}) plan(wall, {cell.mapI, cell.mapJ, side});
  }

  void raise() {
    base().SaveCollection();
    BuildingAssistant::Instance->DrawBuiltItems();
    // The mesh comes after the drawing, since paths have to take the new pieces into account.
    BuildingAssistant::Instance->UpdateNavMesh();
    advance(0.1);
  }

  static BoxTrigger& boxOf(const BuildingItem& piece) {
    return *BuildingAssistant::Instance->recordOf(piece)->buildingItemGO->find<BoxTrigger>();
  }

  static void fill(BoxTrigger& box, ItemName item, int stacks, uint32_t amount = 10) {
    for (int stack = 0; stack < stacks; ++stack) box.AddItem(static_cast<uint32_t>(item), amount, 0);
    box.ChangedBoxCollection();
  }

  static InventoryItemBase& stackOf(ItemName kind, uint32_t amount) {
    // A copy, so setting the amount leaves the database's own item as it was.
    InventoryItemBase& item = ItemManager::database()->item(kind)->CreateCopy();
    item.currentStackSize = amount;
    return item;
  }

  static uint32_t atHome(ItemName item) { return Stock::forBuilding().count(static_cast<uint32_t>(item)); }
  static uint32_t inBag(ItemName item) { return InventoryManager::GetItemCount(item, false); }
};
