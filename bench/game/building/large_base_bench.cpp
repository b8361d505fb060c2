#include <benchmark/benchmark.h>

#include "bench/game/bare_run.h"
#include "engine/content/content.h"
#include "engine/content/content_scenes.h"
#include "engine/core/run.h"
#include "engine/navigation/navigation.h"
#include "engine/navigation/navigation_surface.h"
#include "engine/physics/collider.h"
#include "game/building/building_assistant.h"
#include "game/building/windows/building_ui_controller.h"
#include "game/core/game_manager.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/items/crafting_blueprint.h"

namespace {

constexpr double kFrame = 1.0 / 60;

// A home of 600 pieces: 25 rooms of three by three cells, each with 12 walls, a box, a lamp and a chair.
class LargeBase : public BareRun {
 public:
  LargeBase() {
    storeRooms();
    addManagers();
    instantiate(*loadTemplate("InventoryMain"));
    Object& ground = createObject("Ground");
    ground.setPosition({0, -0.5f, 0});
    ground.add<BoxCollider>().size = {60, 1, 66};
    ground.add<NavigationSurface>();
    frame();
  }

  void frame() { run_->frame(kFrame); }

  BuildingAssistant& setUp() {
    Object& base = instantiate(*loadTemplate("building/Base"));
    frame();
    return *base.find<BuildingAssistant>();
  }

  // One more floor is in hand, and paid for.
  static void takeFloor(BuildingAssistant& base) {
    auto& floor = *InventoryManager::GetBuildingBlueprint("Floor");
    InventoryManager::RemoveItemsThenAdd(floor.requiredItems, {});
    BuildingUIController::OpenBuildingWnd(true, BuildingType::Building);
    base.SetCurrentBuildingItem(floor, true, BuildingAssistant::BuildingModes::Create);
    base.InitCell(Cell(4, 4), false, false);
  }

  // The ground is only worked out when somebody asks for a way.
  static void walk() {
    NavigationPath path;
    navigation().findPath({-27, 0, -30}, {27, 0, 30}, path);
  }

 private:
  static void storeRooms() {
    using enum Cell::Positions;
    BuildingCollection home;
    const auto add = [&](const std::string& name, Cell cell) {
      const auto& plan = *InventoryManager::GetBuildingBlueprint(name);
      home.buildingItems.push_back(std::make_shared<BuildingItem>(
          name + " " + std::to_string(home.buildingItems.size()), plan, cell, 0, plan.maxDurability));
    };
    const std::string tiers[] = {"", "Stone ", "Brick ", "Concrete ", "Steel "};
    for (int room = 0; room < 25; ++room) {
      const int i = 1 + room % 5 * 4, j = 1 + room / 5 * 4;
      const std::string& tier = tiers[(room + room / 5) % 5];
      for (int cell = 0; cell < 9; ++cell) add(tier + "Floor", {i + cell % 3, j + cell / 3});
      for (int along = 0; along < 3; ++along) {
        add(tier + (along == 1 ? "Door" : "Wall"), {i + along, j, Bottom});
        add(tier + "Wall", {i + along, j + 2, Top});
        add(tier + "Wall", {i, j + along, Left});
        add(tier + "Window", {i + 2, j + along, Right});
      }
      add("Box", {i, j + 2});
      add("Rustic Lamp", {i + 2, j + 2});
      add("Rustic Chair", {i, j});
    }
    home.Save(BuildingSceneName::Home);
  }
};

void ReadAndSetUpABaseOf600Pieces(benchmark::State& state) {
  for (auto _ : state) {
    state.PauseTiming();
    auto home = std::make_unique<LargeBase>();
    GameManager::Instance->BuildingDataModel = nullptr;
    state.ResumeTiming();
    state.counters["pieces"] = static_cast<double>(home->setUp().buildedItemsGO.size());
    state.PauseTiming();
    home.reset();
    state.ResumeTiming();
  }
}
BENCHMARK(ReadAndSetUpABaseOf600Pieces)->Unit(benchmark::kMillisecond)->Iterations(5);

void PlaceOneMorePieceAndSave(benchmark::State& state) {
  LargeBase home;
  BuildingAssistant& base = home.setUp();
  for (auto _ : state) {
    state.PauseTiming();
    LargeBase::takeFloor(base);
    home.frame();
    state.ResumeTiming();
    if (!base.PlaceBuildingItem()) state.SkipWithError("it was refused");
    home.frame();
    state.PauseTiming();
    base.RemoveBuildingItemGameObject(base.buildedItemsGO.back(), false);
    state.ResumeTiming();
  }
}
BENCHMARK(PlaceOneMorePieceAndSave)->Unit(benchmark::kMillisecond)->Iterations(40);

void LeaveBuildingModeAndMakeTheGroundAnew(benchmark::State& state) {
  LargeBase home;
  BuildingAssistant& base = home.setUp();
  for (auto _ : state) {
    state.PauseTiming();
    LargeBase::walk();
    LargeBase::takeFloor(base);
    if (!base.PlaceBuildingItem()) base.RemoveBuildingItemGameObject(base.buildedItemsGO.back(), false);
    state.ResumeTiming();
    BuildingUIController::HideBuildingMode();
    LargeBase::walk();
  }
}
BENCHMARK(LeaveBuildingModeAndMakeTheGroundAnew)->Unit(benchmark::kMillisecond)->Iterations(20);

}  // namespace
