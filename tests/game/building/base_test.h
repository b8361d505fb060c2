/*
 * Gives building tests an empty home scene and short ways to build in it. Pieces can go straight
 * into the model, through piece() and addRoom(), or the player's way, through build(), which pays,
 * takes the piece in hand and places it. The helpers of the fixture work on the assistant that
 * comeHome() finds once its scene has loaded.
 */
#pragma once

#include "game/building/building_assistant.h"
#include "game/building/building_item_controller.h"
#include "game/building/stock.h"
#include "game/building/windows/building_ui_controller.h"
#include "game/core/names/short_names.h"
#include "game/inventory/items/crafting_blueprint.h"
#include "game/world/boxes/box_trigger.h"
#include "tests/game/inventory/bag_test.h"

// A misspelt name throws here instead of giving a null pointer. The blueprint is the inventory's
// own and not a copy, so changes to it reach other users.
inline CraftingBlueprint& blueprint(std::string_view name) {
  auto* found = InventoryManager::GetBuildingBlueprint(name);
  if (!found) throw std::runtime_error("there is no blueprint " + std::string(name));
  return *found;
}

// The piece starts at its blueprint's full durability.
inline std::shared_ptr<BuildingItem> piece(std::string_view name, Cell cell, float angle = 0) {
  return std::make_shared<BuildingItem>(std::string(name), blueprint(name), cell, angle, blueprint(name).maxDurability);
}

// Walls all round these cells, each named from inside.
inline void addRoom(BuildingModel& base, Footprint room, std::string_view wall = "Wall") {
  using enum Cell::Positions;
  // Both ends of the footprint count. A room of 2 by 1 cells gets two walls at the bottom, two at
  // the top and one at either side, six in all.
  for (int i = room.firstI; i <= room.lastI; ++i) {
    base.AddItemToCollection(piece(wall, {i, room.firstJ, Bottom}));
    base.AddItemToCollection(piece(wall, {i, room.lastJ, Top}));
  }
  for (int j = room.firstJ; j <= room.lastJ; ++j) {
    base.AddItemToCollection(piece(wall, {room.firstI, j, Left}));
    base.AddItemToCollection(piece(wall, {room.lastI, j, Right}));
  }
}

// The survivor's bag in a home on bare ground, where nothing is built yet.
class BaseTest : public BagTest {
 protected:
  using Box = BoxTrigger;
  using enum Cell::Positions;
  using enum ItemName;

  BaseTest() {
    // Cleared before the scene loads, so the assistant finds nothing to put up.
    BuildingModel::of(BuildingSceneName::Home)->ClearCollection();
    comeHome();
  }

  void comeHome(const std::string& scene = "Home") {
    content("scenes/" + scene + ".json", R"([
      { "name": "Ground", "BoxCollider": { "centre": [0, -0.5, 0], "size": [50, 1, 56] }, "NavigationSurface": {} },
      { "name": "FirstBox", "BoxTrigger": { "uniqueName": "box_home_init" }, "ObjectSaverLoader": {} },
      { "template": "building/Base", "BuildingAssistant": { "buildingScene": ")" +
                                             scene + R"(" }, "BuildingDamageController": {} }])");
    // Loading advances with the frames, and the assistant is read only after it is done and one
    // more frame has run.
    for (const auto loading = scenes().load(scene); !loading.done();) frame();
    frame();
    base = BuildingAssistant::Instance;
    BuildingUIController::ShowBuildingHint.add([this](std::string text, float) { hint = std::move(text); });
  }

  // Unlike the constructor this does not clear the model, so what was built before can show up
  // again.
  void playAgain() {
    restart();
    begin();
    comeHome();
  }

  BuildingModel& model() { return *base->BuildingDataModel; }

  void give(ItemName item, int amount = 1) {
    // Items go in one by one. A failed ASSERT leaves this helper but not the test that called it.
    for (int given = 0; given < amount; ++given) ASSERT_TRUE(Inventory::AddItem(item));
  }
  static uint32_t owned(ItemName item) { return Stock::forBuilding().count(static_cast<uint32_t>(item)); }

  void openTab(BuildingType type) {
    // The window is opened just once; when building is already on, only the tab changes.
    if (!base->isBuildingMode) BuildingUIController::OpenBuildingWnd(true, type);
    base->openTab(type);
  }

  // The tab has to suit the blueprint's type, so it is opened first, and the cell is set last,
  // when the piece and the mode are known.
  void takeInHand(std::string_view name, Cell cell) {
    openTab(buildingTypeOf(blueprint(name)));
    base->SetCurrentBuildingItem(blueprint(name), false, BuildingAssistant::BuildingModes::Create);
    base->currentBlueprint = &blueprint(name);
    base->currentBuildingMode = BuildingAssistant::BuildingModes::Create;
    base->InitCell(cell, false, false);
  }

  // As the player does it, with the price given to him.
  BuildingAssistant::Built build(std::string_view name, Cell cell) {
    const auto& plan = blueprint(name);
    // Buildings cost their required items; for other types the finished item itself is put in the
    // bag, as that is what gets placed.
    Inventory::RemoveItemsThenAdd(
        buildingTypeOf(plan) == BuildingType::Building ? plan.requiredItems : plan.resultItems, {});
    takeInHand(name, cell);
    // The last hint tells why the piece was refused.
    if (!base->PlaceBuildingItem()) throw std::runtime_error(std::string(name) + " was refused: " + hint);
    base->ResetCurrentBuildingItem();
    frame();
    // The newest piece stands at the end of the list.
    return base->buildedItemsGO.back();
  }

  void select(const BuildingAssistant::Built& built) {
    openTab(buildingTypeOf(*built->buildingItem->BuildingInventoryItem()));
    built->buildingItemGO->find<BuildingItemController>()->Select();
  }

  static void put(Box& box, ItemName item, uint32_t amount) {
    box.AddItem(static_cast<uint32_t>(item), amount, 0);
    // Adding alone does not announce the change, so the box is told afterwards.
    box.ChangedBoxCollection();
  }
  // Meant for pieces that have a box; for others there is nothing to refer to.
  static Box& boxOf(const BuildingAssistant::Built& built) { return *built->buildingItemGO->find<Box>(); }

  Ref<BuildingAssistant> base;
  std::string hint;  // the last one
};
