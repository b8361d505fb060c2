/*
 * Measures a large home in the three moments when its size is felt: when it is read and set up,
 * when a piece is added, and when building mode is left and the ground has to be made anew.
 * LargeBase stores the home first, then adds the managers, inventory and ground, and leaves the
 * base itself to setUp(), so that this can be timed apart. Preparations and clearing up run while
 * the clock is paused.
 */
#include <benchmark/benchmark.h>

#include "bench/game/bare_run.h"
#include "bench/game/large_home.h"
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

// The large home on bare ground.
class LargeBase : public BareRun {
 public:
  LargeBase() {
    storeLargeHome();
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
    // A frame has to pass before the base is handed out, and it counts towards the time of
    // setUp().
    frame();
    return *base.find<BuildingAssistant>();
  }

  // One more floor is in hand, and paid for.
  static void takeFloor(BuildingAssistant& base) {
    auto& floor = *InventoryManager::GetBuildingBlueprint("Floor");
    InventoryManager::RemoveItemsThenAdd(floor.requiredItems, {});
    BuildingUIController::OpenBuildingWnd(true, BuildingType::Building);
    base.SetCurrentBuildingItem(floor, true, BuildingAssistant::BuildingModes::Create);
    // The cell is the same at every call, so a floor that was left there stands in the way of the
    // next.
    base.InitCell(Cell(4, 4), false, false);
  }

  // The ground is only worked out when somebody asks for a way.
  static void walk() {
    NavigationPath path;
    // The path itself is dropped: the search is there for its side effect of bringing the ground
    // up to date. Both ends lie 3 units inside the ground's rim, which is at 30 and 33.
    navigation().findPath({-27, 0, -30}, {27, 0, 30}, path);
  }
};

void ReadAndSetUpABaseOf600Pieces(benchmark::State& state) {
  for (auto _ : state) {
    state.PauseTiming();
    auto home = std::make_unique<LargeBase>();
    // Drops the data that the game manager may hold already, so that setUp() has to get it again
    // within the timed part.
    GameManager::Instance->BuildingDataModel = nullptr;
    state.ResumeTiming();
    state.counters["pieces"] = static_cast<double>(home->setUp().buildedItemsGO.size());
    state.PauseTiming();
    // Destroyed here, while the clock is paused. Left to the end of the scope, it would be
    // counted.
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
    // Takes the new floor away again, so that the next round finds the cell free and the base as
    // large as before.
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
    // Brings the ground up to date before the change, so that the timed search pays for this
    // round's change and no earlier one.
    LargeBase::walk();
    LargeBase::takeFloor(base);
    // Either a floor is added or, if it is refused, the last piece goes. Both change the base, so
    // there is something to make anew in every round.
    if (!base.PlaceBuildingItem()) base.RemoveBuildingItemGameObject(base.buildedItemsGO.back(), false);
    state.ResumeTiming();
    BuildingUIController::HideBuildingMode();
    LargeBase::walk();
  }
}
BENCHMARK(LeaveBuildingModeAndMakeTheGroundAnew)->Unit(benchmark::kMillisecond)->Iterations(20);

}  // namespace
