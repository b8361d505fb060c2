/*
 * Measures how long a trader's shop takes to open when its stock has to be drawn first. Market
 * sets up the managers, the windows and one trader, and openAnew() brings the shop back to closed
 * and empty before opening it, so all rounds do the same work.
 */
#include <benchmark/benchmark.h>

#include "bench/game/bare_run.h"
#include "engine/content/content.h"
#include "game/core/windows/ui_window.h"
#include "game/npcs/shops/cap_trigger.h"
#include "game/npcs/shops/cap_ui.h"

namespace {

class Market : public BareRun {
 public:
  Market() {
    addManagers();
    instantiate(*loadTemplate("InventoryMain"));
    trader_ = &createObject("Trader").add<Corvane::Inventory::CapTrigger>();
    frame();
  }

  // Sold out, the shop draws a new stock as it opens. The frame lays the window out.
  void openAnew() {
    // Without this the window would still be open from the round before.
    GameManager::Instance->HideInventoryWindows(false);
    GameManager::Instance->capShop.clear();
    trader_->ShowWindow();
    frame();
  }

 private:
  void frame() { run_->frame(1.0 / 60); }

  Ref<Corvane::Inventory::CapTrigger> trader_;
};

void DrawAStockAndOpenTheShop(benchmark::State& state) {
  Market market;
  for (auto _ : state) market.openAnew();
  // Fewer than eight offers would mean that less work was timed, so the result becomes an error.
  if (GameManager::Instance->capShop.size() != 8) state.SkipWithError("the shelf is not full");
}
BENCHMARK(DrawAStockAndOpenTheShop)->Unit(benchmark::kMillisecond);

}  // namespace
