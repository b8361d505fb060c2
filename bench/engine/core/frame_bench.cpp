#include <benchmark/benchmark.h>

#include "engine/core/run.h"

// What a frame costs with many components and many waiting routines.

namespace {

constexpr double kFrame = 1.0 / 64;

class Idler : public Component {
 public:
  void onFrame() override {}

  Routine wait() { co_await seconds(1e6); }
};
REGISTER(Idler)

}  // namespace

// With a name that other files could see, the compiler can't guess which function is called.
struct Called {
  virtual ~Called() = default;
  virtual void onFrame() = 0;
};
struct EmptyCall : Called {
  void onFrame() override {}
};
struct OtherCall : Called {
  void onFrame() override { benchmark::ClobberMemory(); }
};

namespace {

// The measure for the next one: a plain loop of virtual calls on separately allocated objects.
void virtualCalls(benchmark::State& state) {
  std::vector<std::unique_ptr<Called>> all;
  for (int i = 0; i < state.range(0); ++i) all.push_back(std::make_unique<EmptyCall>());
  benchmark::DoNotOptimize(std::make_unique<OtherCall>());
  for (auto _ : state) {
    for (const auto& one : all) one->onFrame();
  }
}
BENCHMARK(virtualCalls)->Arg(10000)->Unit(benchmark::kMicrosecond);

// To stay under 3 times that.
void frameOfComponents(benchmark::State& state) {
  Run run;
  for (int i = 0; i < state.range(0); ++i) createObject("Idler").add<Idler>();
  run.frame(kFrame);
  for (auto _ : state) run.frame(kFrame);
}
BENCHMARK(frameOfComponents)->Arg(10000)->Unit(benchmark::kMicrosecond);

// To stay under 1.2 times a frame without routines (0).
void frameWithWaitingRoutines(benchmark::State& state) {
  Run run;
  for (int i = 0; i < 10000; ++i) {
    Idler& idler = createObject("Idler").add<Idler>();
    if (i < state.range(0)) idler.start(idler.wait());
  }
  run.frame(kFrame);
  for (auto _ : state) run.frame(kFrame);
}
BENCHMARK(frameWithWaitingRoutines)->Arg(0)->Arg(10000)->Unit(benchmark::kMicrosecond);

}  // namespace
