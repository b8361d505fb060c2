/*
 * Measures opening the bag, for the first time and again, and the frames in which an item is
 * dragged out of it. FullBag sets up the windows and fills 25 slots; the benchmarks show and hide
 * the windows, feed in mouse input and step frames. Its frame() also draws, and counts changed
 * pictures for the drag benchmark.
 */
#include <benchmark/benchmark.h>

#include "bench/game/bare_run.h"
#include "engine/content/content.h"
#include "engine/content/content_scenes.h"
#include "engine/core/run.h"
#include "engine/platform/input.h"
#include "engine/platform/window.h"
#include "engine/widgets/canvas.h"
#include "engine/widgets/rectangle.h"
#include "game/core/game_manager.h"
#include "game/core/windows/ui_window.h"
#include "game/inventory/collections/player_collections.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/slots/inventory_ui_drag_utility.h"

namespace {

constexpr double kFrame = 1.0 / 60;
constexpr uint32_t kSlots = 25;

// A survivor whose bag is full of different things.
class FullBag : public BareRun {
 public:
  FullBag() {
    setWindowSize({1280, 720});
    addManagers();
    instantiate(*loadTemplate("InventoryMain"));
    frame();
    auto* bag = InventoryManager::GetLootToCollections().front();
    bag->Resize(kSlots);
    uint32_t slot = 0;
    for (auto* kind : ItemManager::database()->items) {
      // Only kinds of layout size 1 are taken, so each needs just one slot. The slot number
      // advances only when a kind fits; null entries are passed over, and after slot 24 the rest
      // of the database is ignored.
      if (kind && kind->layoutSize() == 1 && slot < kSlots) bag->SetItem(slot++, &kind->CreateCopy(), true);
    }
  }

  void frame() {
    run_->frame(kFrame);
    // drawWidgets() updates the number it is given, so a difference afterwards means that this
    // frame brought a new picture.
    const unsigned before = picture_;
    drawWidgets(&picture_);
    painted += picture_ != before;
  }
  int painted = 0;  // frames in which the picture was another one

  static void show(bool shown) {
    for (const char* name : {"Character", "Inventory"}) {
      UIWindow& window = *UIWindow::find(name);
      shown ? window.Show() : window.Hide();
    }
  }

 private:
  unsigned picture_ = 0;
};

// Every icon has to be drawn for it.
void openBagForTheFirstTime(benchmark::State& state) {
  for (auto _ : state) {
    state.PauseTiming();
    // Held by pointer so that it can be destroyed while the clock stands. A plain local would only
    // go at the end of the iteration, after the clock has been started again.
    auto bag = std::make_unique<FullBag>();
    state.ResumeTiming();
    bag->show(true);
    bag->frame();
    state.PauseTiming();
    bag.reset();
    state.ResumeTiming();
  }
}
BENCHMARK(openBagForTheFirstTime)->Unit(benchmark::kMillisecond)->Iterations(5);

void openBagWithFullSlots(benchmark::State& state) {
  FullBag bag;
  for (auto _ : state) {
    bag.show(true);
    bag.frame();
    state.PauseTiming();
    // Closing needs its own untimed frame, so that every round opens from the closed state.
    bag.show(false);
    bag.frame();
    state.ResumeTiming();
  }
}
BENCHMARK(openBagWithFullSlots)->Unit(benchmark::kMillisecond);

void frameWhileAnItemIsDragged(benchmark::State& state) {
  FullBag bag;
  bag.show(true);
  bag.frame();
  const Vector2 from = rectangleOf(*findObject("Inventory 8"))->worldArea().centre();
  // The pointer has to be over the slot before the button goes down, and each input gets a frame
  // of its own to be noticed.
  input().moveMouse(from);
  bag.frame();
  input().pressMouse(MouseButton::Left);
  bag.frame();
  float way = 30;
  // Reset after the setup, so that the average covers the dragging alone; 1.0 would mean a new
  // picture in every frame.
  bag.painted = 0;
  for (auto _ : state) {
    input().moveMouse(from - Vector2{way, 0});
    // The distance grows from 30 by 3 up to 402 and then starts again at 30, so the pointer moves
    // in each iteration and never drifts away.
    way = way > 400 ? 30 : way + 3;
    bag.frame();
  }
  state.counters["painted"] = benchmark::Counter(bag.painted, benchmark::Counter::kAvgIterations);
  if (!Framework::Inventory::UI::InventoryUIDragUtility::isDraggingItem()) state.SkipWithError("nothing is dragged");
}
BENCHMARK(frameWhileAnItemIsDragged)->Unit(benchmark::kMicrosecond);

}  // namespace
