#include <benchmark/benchmark.h>

#include "engine/core/run.h"
#include "engine/storage/stored_settings.h"
#include "game/core/saving/player_prefs_extend.h"
#include "game/services/data_player_perfs.h"

namespace {

constexpr int kKeys = 3000;

// A copy of a long game: made, packed, read again and put in the place of the old one.
void copyOfTheGame(benchmark::State& state) {
  openStoredSettings({});
  Run run;
  for (int number = 0; number < kKeys; ++number) {
    const std::string key = "Some_Stored_Key_" + std::to_string(number);
    if (number % 3 == 0) PlayerPrefsExtend::SetInt(key, number * 7);
    if (number % 3 == 1) PlayerPrefsExtend::SetFloat(key, static_cast<float>(number) / 7);
    if (number % 3 == 2) PlayerPrefsExtend::SetString(key, "ID=12&index=0&amount=5&durability=0&repair=" + key);
  }
  for (auto _ : state) {
    const std::string text = SaveToCloud::DataPlayerPerfs::CreateCurrentState(false).SerializeToXML();
    benchmark::DoNotOptimize(SaveToCloud::DataPlayerPerfs::CreateFromXML(text)->RewritePlayerPerfs());
  }
}
BENCHMARK(copyOfTheGame)->Unit(benchmark::kMillisecond);

}  // namespace
