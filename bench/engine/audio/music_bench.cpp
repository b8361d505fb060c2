/*
 * Turns nine background pieces into 16-bit samples, one timed run for each, and reports length and
 * loudness beside the time. The benchmarks are registered while static variables are initialized,
 * so that one function can serve every name.
 */
#include <benchmark/benchmark.h>

#include <cmath>

#include "engine/audio/sound.h"
#include "engine/content/content.h"
#include "engine/core/run.h"

namespace {

// With its length in seconds, and how loud it is on average, in decibels below the loudest possible.
void playingAPiece(benchmark::State& state, const char* name) {
  Run run;
  const Sound& piece = *loadAsset<Sound>(std::string("Audio/Background/") + name);
  std::vector<std::int16_t> samples;
  for (auto _ : state) samples = piece.making()();
  double power = 0;
  for (const double sample : samples) power += sample * sample / (32768.0 * 32768.0);
  state.counters["length"] = piece.length();
  // Mean power against full scale: samples that all stand at 16384 give 0.25, about -6 dB. Pure
  // silence gives minus infinity.
  state.counters["loudness"] = 10 * std::log10(power / static_cast<double>(samples.size()));
}

const bool registered = [] {
  for (const char* name : {"bg_home", "bg_nature", "bg_travel", "bg_waste", "bg_ruins", "bg_coast", "bg_underground",
                           "bg_night", "bg_danger"})
    benchmark::RegisterBenchmark((std::string("playingAPiece/") + name).c_str(), playingAPiece, name)
        ->Iterations(1)
        ->Unit(benchmark::kMillisecond);
  return true;
}();

}  // namespace
