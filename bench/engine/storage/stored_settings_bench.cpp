#include <benchmark/benchmark.h>
#include <unistd.h>

#include "engine/storage/stored_settings.h"

// A save point of a long game: 5,000 changed values reach the disk in one flush. To stay under 20 ms.
static void flushOfChangedSettings(benchmark::State& state) {
  const auto folder = std::filesystem::temp_directory_path() / ("settings_bench_" + std::to_string(getpid()));
  std::filesystem::create_directories(folder);
  {
    StoredSettings store(folder / "settings.db");
    int round = 0;
    for (auto _ : state) {
      state.PauseTiming();
      ++round;
      for (int i = 0; i < state.range(0); ++i) store.setInt("Location_" + std::to_string(i) + "_Visited", round);
      state.ResumeTiming();
      store.flush();
    }
  }
  std::filesystem::remove_all(folder);
}
BENCHMARK(flushOfChangedSettings)->Arg(5000)->Unit(benchmark::kMillisecond);
