/*
 * Measures writing a crowded location to the save, restoring it, and generating a new one. Journey
 * splits the change of scene into approach(), load() and enter(), to be called in that order, so
 * that a benchmark can time some steps and leave others out. Where a location must stand but not
 * be restored, enter() is left out.
 */
#include <benchmark/benchmark.h>

#include "bench/game/bare_run.h"
#include "engine/content/content.h"
#include "engine/content/content_scenes.h"
#include "engine/content/content_store.h"
#include "engine/core/run.h"
#include "engine/navigation/navigation.h"
#include "game/core/game_manager.h"
#include "game/core/saving/shared_values.h"
#include "game/locations/global_settings_locations.h"
#include "game/locations/location_generation.h"
#include "game/locations/location_loader.h"
#include "game/locations/location_manager.h"
#include "game/world/interaction/container_object.h"

namespace {

constexpr double kFrame = 1.0 / 60;
constexpr int kSavedThings = 1000;

// The game's managers without a loading screen: the steps of a change of scene are taken one by one.
class Journey : public BareRun {
 public:
  Journey() {
    addBareFloor();
    Object& game = addManagers();
    game.add<LocationManager>();
    frames(1);
  }

  void frames(int count) {
    while (count-- > 0) run_->frame(kFrame);
  }

  // The location before is written and the save of this one read; then its scene stands there, as yet empty.
  void approach(const std::string& scene) {
    Stored::kNameNextScene.set(scene);
    LocationLoader::PreviousSceneUnloaded(scenes().active());
  }
  void load(const std::string& scene) {
    // Loading is driven by proceed() and not by frames, so the run isn't stepped while the scene
    // comes in.
    for (const SceneLoading loading = scenes().load(scene); !loading.done();) scenes().proceed();
    navigation().ground();
  }
  static void enter() { LocationLoader::NextSceneLoaded(scenes().active()); }

  // Trees, stones, bushes and full crates on a bare floor.
  void crowd() {
    approach("Clean_scene");
    load("Clean_scene");
    enter();
    constexpr const char* kKinds[] = {"World/Tree_T1", "World/Tree_T1", "World/PickUp_Stone", "World/Bush_Berries"};
    for (int thing = 0; thing < kSavedThings; ++thing) {
      // A grid of 32 columns, 1.8 apart and shifted by 28 to lie around the origin. Thing 33 is in
      // column 1 and row 1, at -26.2 on both axes; the last row and column lie at 27.8. The row
      // needs the whole-number division before the cast.
      const Vector3 place{static_cast<float>(thing % 32) * 1.8f - 28, 0, static_cast<float>(thing / 32) * 1.8f - 28};
      // Every twentieth thing is a crate, and since multiples of 20 are also multiples of 4,
      // crates only take the place of trees. A thousand things are thus 450 trees, 250 stones, 250
      // bushes and 50 crates.
      Object& made = instantiate(*loadTemplate(thing % 20 ? kKinds[thing % 4] : "World/Box_Crate"), place, {});
      if (auto* box = made.find<ContainerObject>()) box->generateLoot();
    }
    frames(3);
  }
};

void WriteALocationOfAThousandThings(benchmark::State& state) {
  Journey journey;
  journey.crowd();
  int round = 0;
  for (auto _ : state) {
    // The number changes every round, so no save has the same content as the one before.
    LocationManager::Instance->SetAdditionalData("Round", toText(++round));
    LocationManager::Instance->SaveLocation();
  }
  state.counters["bytes"] = static_cast<double>(PlayerPrefsExtend::GetString("LocationSave_Clean_scene").size());
}

// With the steps in which bodies settle.
void RestoreALocationOfAThousandThings(benchmark::State& state) {
  Journey journey;
  journey.crowd();
  for (auto _ : state) {
    state.PauseTiming();
    // The save is put aside under another destination and the scene is loaded afresh without
    // enter(), so the timed part starts with nothing restored yet.
    journey.approach("MapScene");
    journey.load("Clean_scene");
    state.ResumeTiming();
    journey.approach("Clean_scene");
    journey.enter();
  }
  // Counted after the last round, to show how much was really restored.
  state.counters["things"] = static_cast<double>(findEvery<InteractionObject>().size());
}

void GenerateTheRainforest(benchmark::State& state) {
  Journey journey;
  for (auto _ : state) {
    state.PauseTiming();
    journey.approach("LevelJungleMedium");
    journey.load("LevelJungleMedium");
    // The settings are loaded and the generator is made while the clock stands, and only after the
    // scene is there, so that the timing covers the steps of generation.
    LocationGeneration generation(*loadAsset<LocationSpawnSettings>("Spawns/LevelJungleMedium_T4"));
    state.ResumeTiming();
    generation.SpawnInterestPlaces();
    // Comes after the interest places, so that they already stand when hurdles are looked for, and
    // before the other things are spread out.
    generation.findHurdles();
    generation.SpawnResources();
    generation.SpawnBoxes();
    generation.SpawnEnemies();
  }
}

BENCHMARK(WriteALocationOfAThousandThings)->Unit(benchmark::kMillisecond);
BENCHMARK(RestoreALocationOfAThousandThings)->Unit(benchmark::kMillisecond)->Iterations(8);
BENCHMARK(GenerateTheRainforest)->Unit(benchmark::kMillisecond)->Iterations(8);

}  // namespace
