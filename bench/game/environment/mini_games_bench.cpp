/*
 * Times how long mini-game windows and a terminal take to open, and what a single frame costs
 * while the terminal is typing. Both benchmarks go through BareWindows, which makes a window from
 * its template, starts whichever controller it finds inside and moves the run on by hand, so that
 * each benchmark decides how much game time passes.
 */
#include <benchmark/benchmark.h>

#include "bench/game/bare_run.h"
#include "engine/widgets/canvas.h"
#include "game/environment/minigames/i_mini_game.h"
#include "game/environment/terminal/pc_lock_controller.h"

namespace {

class BareWindows : public BareRun {
 public:
  // In the game the theme and the fonts are long at hand, from the HUD.
  BareWindows() {
    // The keypad is made only to be drawn once and thrown away. This happens in the constructor,
    // before the timed loop, so what the first drawn window brings with it isn't counted.
    Object& other = instantiate(*loadTemplate("World/base/Keypad"));
    drawWidgets();
    destroyNow(&other);
  }

  Object& open(const char* path) {
    Object& window = instantiate(*loadTemplate(path));
    // Either lookup may find nothing, so the same function serves windows with one controller or
    // the other.
    if (auto* game = window.find<IMiniGame>()) game->StartMiniGame({});
    if (auto* terminal = window.find<PCLockController>()) terminal->InitWindow("Terminal", false, {}, {});
    return window;
  }

  void frame(double seconds = 1.0 / 60) { run_->frame(seconds); }
};

// Up to the triangles of its first picture. Only once: the first time, its files are read and its plates and icons
// drawn.
void AMiniGameOpens(benchmark::State& state, const char* path) {
  BareWindows windows;
  for (auto _ : state) {
    windows.open(path);
    windows.frame(0.1);
    drawWidgets();
  }
}
BENCHMARK_CAPTURE(AMiniGameOpens, Safe, "Minigames/Safe")->Iterations(1)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(AMiniGameOpens, Lock, "Minigames/Lockpick")->Iterations(1)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(AMiniGameOpens, Note, "Minigames/Note_Marauder")->Iterations(1)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(AMiniGameOpens, Terminal, "TerminalPrefabs/PCTerminal169")
    ->Iterations(1)
    ->Unit(benchmark::kMillisecond);

void AFrameInWhichATerminalTypesIntoEveryCell(benchmark::State& state) {
  BareWindows windows;
  auto& terminal = *windows.open("TerminalPrefabs/PCTerminal169").find<PCLockController>();
  terminal.ShowNextWindow();
  for (auto _ : state) {
    // Each round replays the start of the typing untimed: 24 steps of 0.05 s are 1.2 s, so the
    // measured frame is the 25th after InitWindow in every iteration and not some later, quieter
    // one.
    state.PauseTiming();
    terminal.SwitchOff();
    terminal.object().setActive(true);
    terminal.InitWindow("Terminal", false, {}, {});
    for (int step = 0; step < 24; ++step) windows.frame(0.05);
    state.ResumeTiming();
    windows.frame(0.05);
  }
}
BENCHMARK(AFrameInWhichATerminalTypesIntoEveryCell)->Iterations(200)->Unit(benchmark::kMicrosecond);

}  // namespace
