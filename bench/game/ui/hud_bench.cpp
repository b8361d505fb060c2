#include <benchmark/benchmark.h>

#include "bench/game/bare_run.h"
#include "engine/content/content.h"
#include "engine/content/content_scenes.h"
#include "engine/core/run.h"
#include "engine/widgets/canvas.h"
#include "game/core/game_manager.h"
#include "game/inventory/windows/inventory_main.h"
#include "game/ui/hud/status.h"

namespace {

constexpr double kFrame = 1.0 / 60;
constexpr int kFramesUntilAllHasFaded = 600;  // hints go after some seconds

// The HUD with what it shows, and no place around it.
class BareHud : public BareRun {
 public:
  BareHud() {
    // The HUD asks where it is, and the game knows only its own scenes.
    auto nothing = std::make_shared<ContentFiles>();
    nothing->write("scenes/Clean_scene.json", "[]");
    ContentStore::current().add(nothing);
    scenes().load("Clean_scene");
    frame();
    addManagers();
    // Nor does he grow hungry.
    instantiate(*loadAsset<Corvane::Inventory::InventoryMain>("InventoryMain")).areaAffector->setActive(false);
    frame();
    instantiate(*loadTemplate("hud/Hud")).descendant("Hour")->setActive(false);  // the clock goes on
    for (int frames = 0; frames < kFramesUntilAllHasFaded; ++frames) frame();
  }

  // Answers whether the picture of the widgets is a new one.
  bool frame() {
    run_->frame(kFrame);
    const unsigned before = picture_;
    drawWidgets(&picture_);
    return picture_ != before;
  }

 private:
  unsigned picture_ = 0;
};

void AFrameOfTheHudInWhichNothingChanges(benchmark::State& state) {
  BareHud hud;
  for (auto _ : state) {
    if (hud.frame()) state.SkipWithError("something was drawn anew");
  }
}
BENCHMARK(AFrameOfTheHudInWhichNothingChanges)->Unit(benchmark::kMicrosecond);

void AFrameOfTheHudWithABlowAndRisingLines(benchmark::State& state) {
  BareHud hud;
  int frames = 0;
  for (auto _ : state) {
    GameManager::Instance->SaveHP(static_cast<float>(100 - ++frames % 90), true);
    if (frames % 60 == 0) Status::Instance->AddItemInfo("Pine log", 3);
    hud.frame();
  }
}
BENCHMARK(AFrameOfTheHudWithABlowAndRisingLines)->Unit(benchmark::kMicrosecond);

}  // namespace
