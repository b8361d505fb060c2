/*
 * Measures what a running subscription adds to a frame together with the older daily tasks, and
 * what it costs to catch up after 365 days away. The constructor sets up the bag and, if asked,
 * buys the month, then lets ten frames pass. passYear() only moves the wall clock; the deliveries
 * are caught up by the call that follows it.
 */
#include <benchmark/benchmark.h>

#include "bench/game/bare_run.h"
#include "game/core/share_manager.h"
#include "game/inventory/windows/inventory_main.h"
#include "game/liveops/older_tasks/daily_tasks_old.h"
#include "game/liveops/subscriptions/subscription_controller.h"

namespace {

using SubscriptionSystem::SubscriptionController;

// The clock, the mail and the bag, with or without a running month and the radio's tasks of the day.
class BareSubscriber : public BareRun {
 public:
  explicit BareSubscriber(bool subscribes) {
    Object& managers = addManagers();
    managers.add<ShareManager>();
    instantiate(*loadTemplate("UI/StoreMain"));
    instantiate(*loadAsset<Corvane::Inventory::InventoryMain>("InventoryMain")).areaAffector->setActive(false);
    if (subscribes) {
      managers.add<DailyTasksOld>();
      managers.add<SubscriptionController>().OnSubscriptionPurchased(SubscriptionSystem::kMonthlyProduct, false);
    }
    for (int frames = 0; frames < 10; ++frames) frame();
  }

  void frame() { run_->frame(1.0 / 60); }
  void passYear() { run_->clock.setWall(run_->clock.wall() + std::chrono::days(365)); }
};

void AFrameWithoutAndWithASubscriptionAndOlderTasks(benchmark::State& state) {
  BareSubscriber game(state.range(0) == 1);
  for (auto _ : state) game.frame();
}
BENCHMARK(AFrameWithoutAndWithASubscriptionAndOlderTasks)->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);

// All 30 days are paid out, and the game is saved.
void ComingBackAfterAYearToAnUnclaimedMonth(benchmark::State& state) {
  for (auto _ : state) {
    state.PauseTiming();
    {
      BareSubscriber game(true);
      game.passYear();
      state.ResumeTiming();
      SubscriptionController::Instance->CatchUpDeliveries();
      game.frame();
      state.PauseTiming();
      // Checked while the timer stands still: a product that is still active means that the round
      // has not measured the end of a month.
      if (!SubscriptionController::Instance->model.ActiveProductId().empty()) state.SkipWithError("it has not ended");
    }
    state.ResumeTiming();
  }
}
// Left to itself, the library would choose the number of rounds by the measured time, though each
// round also builds a whole game untimed.
BENCHMARK(ComingBackAfterAYearToAnUnclaimedMonth)->Iterations(10)->Unit(benchmark::kMillisecond);

}  // namespace
