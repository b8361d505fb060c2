/*
 * Measures what a home costs as its number of pieces grows: entering it, raiding it, a plain
 * frame, a theft from its boxes and a horde around it. Each benchmark hands ThreatenedHome a
 * function that writes a building into the saved game. The constructor calls it before anything
 * else, because the home scene is later built from that save; the benchmarks then act on the
 * finished home through its singletons.
 */
#include <benchmark/benchmark.h>

#include "bench/game/bare_run.h"
#include "bench/game/large_home.h"
#include "game/building/building_assistant.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/events/horde/zombie_wave_control.h"
#include "game/events/theft/home_theft.h"
#include "game/world/boxes/box_trigger.h"

namespace {

constexpr double kFrameAtHome = 1.0 / 60;

// The real home, with whatever the saved game says is built there.
class ThreatenedHome : public BareRun {
 public:
  explicit ThreatenedHome(void (*store)()) {
    store();
    // The managers have to survive each change of scene that enter() makes.
    keepAcrossScenes(addManagers());
    instantiate(*loadTemplate("InventoryMain"));
    addBareFloor();
    enter("Home");
    for (int frames = 0; frames < 60; ++frames) frame();
    PlayerMainCharacterController::Instance->InTransit = true;  // nothing hurts him
  }

  // Until all stands there, and physics has seen it.
  void enter(const std::string& scene) {
    for (const auto loading = scenes().load(scene); !loading.done();) frame();
    frame();
    frame();
  }

  void frame() { run_->frame(kFrameAtHome); }
};

void storeFiftyBoxes() {
  BuildingCollection home;
  const auto& plan = *InventoryManager::GetBuildingBlueprint("Big Box");
  for (int box = 0; box < 50; ++box) {
    // Ten boxes to a row: number 37 stands in cell (9, 5). Together they cover columns 2 to 11 and
    // rows 2 to 6, so no two share a cell.
    home.buildingItems.push_back(std::make_shared<BuildingItem>("Big Box " + std::to_string(box), plan,
                                                                Cell(2 + box % 10, 2 + box / 10), 0, 600));
  }
  home.Save(BuildingSceneName::Home);
}

// From the road to his own door, with the scene and all that it holds.
void EnterAHome(benchmark::State& state, void (*store)()) {
  ThreatenedHome home(store);
  for (auto _ : state) {
    state.PauseTiming();
    // He is taken out of the home untimed, so that every round loads it again from another scene.
    // The timed call includes the two frames that enter() adds after loading.
    home.enter("Clean_scene");
    state.ResumeTiming();
    home.enter("Home");
  }
  state.counters["pieces"] = static_cast<double>(BuildingAssistant::Instance->buildedItemsGO.size());
}
// The empty function stores no building, which gives the cost of the scene itself to compare the
// other two with.
BENCHMARK_CAPTURE(EnterAHome, OfNoPieces, [] {})->Unit(benchmark::kMillisecond)->Iterations(5);
BENCHMARK_CAPTURE(EnterAHome, Of600Pieces, storeLargeHome)->Unit(benchmark::kMillisecond)->Iterations(5);
BENCHMARK_CAPTURE(EnterAHome, Of2392Pieces, storeFullHome)->Unit(benchmark::kMillisecond)->Iterations(5);

void ARaidOnAHome(benchmark::State& state, void (*store)()) {
  ThreatenedHome home(store);
  for (auto _ : state) {
    benchmark::DoNotOptimize(BuildingAssistant::Instance->RunRaiderAttack());
    state.PauseTiming();
    // The damage is repaired outside the timing, so that each raid meets pieces at full durability
    // and the rounds stay comparable.
    BuildingAssistant::Instance->SetMaxDurabilityForAllBuiltItems();
    state.ResumeTiming();
  }
}
BENCHMARK_CAPTURE(ARaidOnAHome, Of600Pieces, storeLargeHome)->Unit(benchmark::kMillisecond)->Iterations(10);
BENCHMARK_CAPTURE(ARaidOnAHome, Of2392Pieces, storeFullHome)->Unit(benchmark::kMillisecond)->Iterations(10);

void AFrameAtAHome(benchmark::State& state, void (*store)()) {
  ThreatenedHome home(store);
  for (auto _ : state) home.frame();
}
// At 60 frames a second, 600 iterations are ten seconds at home.
BENCHMARK_CAPTURE(AFrameAtAHome, Of600Pieces, storeLargeHome)->Unit(benchmark::kMicrosecond)->Iterations(600);
BENCHMARK_CAPTURE(AFrameAtAHome, Of2392Pieces, storeFullHome)->Unit(benchmark::kMicrosecond)->Iterations(600);

void ATheftFromFiftyFullBoxes(benchmark::State& state) {
  ThreatenedHome home(storeFiftyBoxes);
  for (const auto& built : BuildingAssistant::Instance->buildedItemsGO) {
    // Each box gets 28 different ids, from 0 to 135 in steps of 5. The lookup isn't checked, so
    // this relies on every built piece being a box, as storeFiftyBoxes stores them.
    for (uint32_t slot = 0; slot < 28; ++slot) built->buildingItemGO->find<BoxTrigger>()->AddItem(slot * 5, 0, 0);
  }
  for (auto _ : state) {
    // The boxes aren't refilled between rounds, so all ten thefts draw on the same contents. An
    // empty haul would time next to nothing and is reported as an error.
    if (HomeTheft::rob(DropItemsScheme::raiders).empty()) state.SkipWithError("nothing was taken");
  }
}
BENCHMARK(ATheftFromFiftyFullBoxes)->Unit(benchmark::kMillisecond)->Iterations(10);

void ThirtyOfTheHordeAtAHomeOf600Pieces(benchmark::State& state) {
  ThreatenedHome home(storeLargeHome);
  auto& horde = *findFirst<ZombieWaveControl>();
  horde.countZombiesForSpawn = 30;
  horde.startSpawnZombies = true;
  // Two seconds pass untimed, so that the horde can appear before its frames are measured.
  for (int frames = 0; frames < 120; ++frames) home.frame();
  for (auto _ : state) home.frame();
  // Shows how many the horde still lists at the end, which tells how far the timed frames really
  // had thirty of them.
  state.counters["left"] = static_cast<double>(horde.spawnedEnemies.size());
}
BENCHMARK(ThirtyOfTheHordeAtAHomeOf600Pieces)->Unit(benchmark::kMillisecond)->Iterations(600);

}  // namespace
