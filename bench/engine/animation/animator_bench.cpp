#include <benchmark/benchmark.h>

#include "engine/animation/animator.h"
#include "engine/content/content.h"
#include "engine/core/log.h"
#include "engine/core/run.h"

namespace {

// A frame of a crowd that walks and strikes, as far as animation has to do with it.
void aCrowdMoves(benchmark::State& state) {
  setLogEnabled(false);
  Run run;
  for (int count = 0; count < state.range(0); ++count) {
    auto& animator = createObject("actor").add<Animator>();
    animator.machine = loadAsset<StateMachine>("animations/human");
    animator.setFlag("Moving", count % 3 != 0);
  }
  if (!loadAsset<StateMachine>("animations/human")) return state.SkipWithError("there is no content");
  for (auto _ : state) run.frame(1.0 / 60);
  setLogEnabled(true);
}
BENCHMARK(aCrowdMoves)->Arg(200)->Unit(benchmark::kMicrosecond);

}  // namespace
