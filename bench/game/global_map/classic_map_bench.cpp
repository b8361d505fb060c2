#include <benchmark/benchmark.h>

#include "engine/content/content_scenes.h"
#include "engine/core/run.h"
#include "engine/storage/stored_settings.h"
#include "engine/widgets/canvas.h"
#include "game/core/game_manager.h"
#include "game/core/names/map_scenes.h"
#include "game/global_map/classic/drawn_sheet.h"
#include "game/locations/maps/fog_veil.h"

namespace {

struct RunWithOlderMap : Run {
  RunWithOlderMap() {
    openStoredSettings({});
    ::scenes().setSource(std::make_shared<ContentSceneSource>());
    Object& game = createObject("GameManager");
    game.add(*ClassInfo::find("EventManager"));
    game.add<GameManager>();
  }

  // From the file to its first picture.
  void open() {
    const SceneLoading loading = ::scenes().load(SceneFiles::kClassicMap);
    while (!loading.done()) step();
    step();
    drawWidgets();
  }
  void step() { frame(1.0 / 60); }
};

// The first time in a program also reads all looks, icons and letters, which the running game has long done.
void openingTheOlderMap(benchmark::State& state) {
  RunWithOlderMap run;
  for (auto _ : state) run.open();
}
BENCHMARK(openingTheOlderMap)->Name("openingTheOlderMapForTheFirstTime")->Iterations(1)->Unit(benchmark::kMillisecond);
BENCHMARK(openingTheOlderMap)->Iterations(30)->Unit(benchmark::kMillisecond);

// The first time in a run draws the sheet.
void openingTheOlderMapWithANewSheet(benchmark::State& state) {
  for (auto _ : state) {
    state.PauseTiming();
    {
      RunWithOlderMap run;
      state.ResumeTiming();
      run.open();
      state.PauseTiming();
    }
    state.ResumeTiming();
  }
}
BENCHMARK(openingTheOlderMapWithANewSheet)->Iterations(5)->Unit(benchmark::kMillisecond);

void fogMadeAnew(benchmark::State& state) {
  RunWithOlderMap run;
  run.open();
  FogVeil& veil = *findFirst<FogVeil>();
  for (auto _ : state) {
    veil.fog->UpdateFogMap();
    veil.part();
  }
}
BENCHMARK(fogMadeAnew)->Unit(benchmark::kMicrosecond);

// All that a frame costs before the renderer has it, while the sheet moves.
void draggingTheOlderMap(benchmark::State& state) {
  RunWithOlderMap run;
  run.open();
  Object& sheet = *findFirst<DrawnSheet>()->object().parent();
  float along = 0;
  for (auto _ : state) {
    sheet.setLocalPosition({pingPong(along += 7, 1200) - 600, 0, 0});
    run.step();
    benchmark::DoNotOptimize(drawWidgets());
  }
}
BENCHMARK(draggingTheOlderMap)->Unit(benchmark::kMicrosecond);

}  // namespace
