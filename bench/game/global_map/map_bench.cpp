#include <benchmark/benchmark.h>

#include "engine/content/content.h"
#include "engine/content/content_scenes.h"
#include "engine/core/run.h"
#include "engine/storage/stored_settings.h"
#include "game/core/game_manager.h"
#include "game/global_map/global_map.h"
#include "game/global_map/places/base_location.h"
#include "game/global_map/travel/map_pathfinding.h"

namespace {

constexpr double kFrame = 1.0 / 30;

struct RunWithGame : Run {
  RunWithGame() {
    ::scenes().setSource(std::make_shared<ContentSceneSource>());
    Object& game = createObject("GameManager");
    game.add(*ClassInfo::find("EventManager"));
    game.add<GameManager>();
  }

  void openMap() {
    const SceneLoading loading = ::scenes().load("MapScene");
    while (!loading.done() || !GlobalMap::GlobalMap::Instance) frame(kFrame);
  }
};

// From the file until the survivor stands on it. The first time in a program also draws the islands, so it comes first.
void enteringTheMap(benchmark::State& state) {
  openStoredSettings({});
  RunWithGame run;
  for (auto _ : state) run.openMap();
}
BENCHMARK(enteringTheMap)->Name("enteringTheMapForTheFirstTime")->Iterations(1)->Unit(benchmark::kMillisecond);
BENCHMARK(enteringTheMap)->Unit(benchmark::kMillisecond);

// From the western cape of one island to the eastern one of the other, smoothed.
void wayBetweenTheFarthestCells(benchmark::State& state) {
  openStoredSettings({});
  RunWithGame run;
  run.openMap();
  const auto& west = *findObject("Ship1", Inactive::Include)->find<GlobalMap::BaseLocation>();
  const auto& east = *findObject("Ship3", Inactive::Include)->find<GlobalMap::BaseLocation>();
  for (auto _ : state) benchmark::DoNotOptimize(GlobalMap::GlobalMap::Instance->ways().CreatePath(west, east));
}
BENCHMARK(wayBetweenTheFarthestCells)->Unit(benchmark::kMicrosecond);

}  // namespace
