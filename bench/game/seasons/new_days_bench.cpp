#include <benchmark/benchmark.h>

#include "bench/game/bare_run.h"
#include "game/core/saving/shared_values.h"
#include "game/inventory/windows/inventory_main.h"
#include "game/liveops/season/battle_pass_controller.h"

namespace {

// The mail and the bag, with or without the season, the calendar and the daily tasks, and no place around them.
class BareDays : public BareRun {
 public:
  explicit BareDays(bool hasNewDays) {
    run_->clock.setWall(std::chrono::sys_days{std::chrono::year{2026} / 5 / 4});
    Stored::kFlagTutorial.set(false);
    addManagers();
    instantiate(*loadTemplate("UI/StoreMain"));
    instantiate(*loadAsset<Corvane::Inventory::InventoryMain>("InventoryMain")).areaAffector->setActive(false);
    if (hasNewDays) instantiate(*loadTemplate("daily/Controllers"));
    for (int frames = 0; frames < 10; ++frames) frame();
  }

  void frame(double seconds = 1.0 / 60) { run_->frame(seconds); }
  void passYear() { run_->clock.setWall(run_->clock.wall() + std::chrono::days(365)); }
};

void AFrameWithoutAndWithSeasonCalendarAndTasks(benchmark::State& state) {
  BareDays game(state.range(0) == 1);
  for (auto _ : state) game.frame();
}
BENCHMARK(AFrameWithoutAndWithSeasonCalendarAndTasks)->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);

// The season that he left owes him every reward of both lines.
void ComingBackAfterAYearToAnotherSeason(benchmark::State& state) {
  for (auto _ : state) {
    state.PauseTiming();
    {
      BareDays game(true);
      for (int packs = 0; packs < 3; ++packs) BattlePassController::Instance->OnPurchase("pack_131_1");
      game.passYear();
      state.ResumeTiming();
      game.frame(1.1);
      state.PauseTiming();
    }
    state.ResumeTiming();
  }
}
BENCHMARK(ComingBackAfterAYearToAnotherSeason)->Iterations(10)->Unit(benchmark::kMillisecond);

}  // namespace
