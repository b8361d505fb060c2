/*
 * Measures how quickly messages reach the few listeners that asked for their parameter, among many
 * that asked for another.
 */
#include <benchmark/benchmark.h>

#include "engine/core/run.h"
#include "engine/text/numbers.h"
#include "quest_runtime/messages.h"

namespace {

class Counting : public Component, public QuestRuntime::MessageListener {
 public:
  void OnMessage(const QuestRuntime::Message&) override { ++count; }
  int count = 0;
};
REGISTER(Counting)

// A crowded location: 10,000 messages to 1,000 listeners of which 10 hear each. To stay under 10 ms.
void messagesToListeners(benchmark::State& state) {
  Run run;
  // Ten neighbours share a parameter: places 420 to 429 give 42, the one sent below, so a round
  // makes 100,000 calls.
  for (int place = 0; place < 1000; ++place)
    QuestRuntime::listen(&createObject("listener").add<Counting>(), "EnemyDead", toText(place / 10));
  for (auto _ : state) {
    for (int count = 0; count < 10'000; ++count) QuestRuntime::send(nullptr, "EnemyDead", "42", 1);
  }
}
BENCHMARK(messagesToListeners)->Unit(benchmark::kMillisecond);

}  // namespace
