#include <benchmark/benchmark.h>

#include "game/core/saving/crypt.h"

// Every read of gold, health or energy deciphers it, some of them in every frame.
static void readOfAnEncipheredNumber(benchmark::State& state) {
  const std::string gold = Corvane::Crypt::Encrypt("1234.5", "7f3a-11");
  for (auto _ : state) benchmark::DoNotOptimize(Corvane::Crypt::Decrypt(gold, "7f3a-11"));
}
BENCHMARK(readOfAnEncipheredNumber);
