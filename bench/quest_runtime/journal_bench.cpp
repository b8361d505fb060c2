/*
 * Measures how long it takes to read 300 quests and to restore a journal that holds them. Both
 * benchmarks put the same quest text under 300 names into the content store of a run. Reading
 * needs a new run in each round, while restoring keeps one run and one journal and brings the same
 * record back again and again.
 */
#include <benchmark/benchmark.h>

#include "engine/content/content.h"
#include "engine/content/content_store.h"
#include "engine/core/run.h"
#include "quest_runtime/journal.h"
#include "quest_runtime/library.h"

namespace {

using namespace QuestRuntime;

constexpr int kQuests = 300;

constexpr const char* kQuest = R"({
  "title": "Bamboo for the roof", "icon": "Map", "labels": ["Side"], "tags": { "{item}": "bamboo" },
  "counters": [ { "name": "Bamboo", "max": 10, "messages": [ { "message": "GetResourceID", "parameter": "45" } ] } ],
  "texts": { "active": { "journal": [ "The roof leaks.", { "Icon": { "picture": "Wood" } } ] } },
  "nodes": [
    { "id": "Location", "conditions": [ { "Message": { "message": "LocationManagerLoaded", "parameter": "Cave1" } } ],
      "texts": { "active": { "hud": [ "Travel to the cave" ] } } },
    { "id": "CutBamboo", "conditions": [ { "Counter": { "counter": "Bamboo" } } ],
      "texts": { "active": { "hud": [ "Bamboo: {counter.Bamboo}/{max.Bamboo}" ] } } },
    { "id": "Success", "ends": "successful" }
  ] })";

std::shared_ptr<ContentFiles> questFiles() {
  const auto files = std::make_shared<ContentFiles>();
  // The names go from Bench0 to Bench299, and the journal below loads its quests by them.
  for (int place = 0; place < kQuests; ++place) files->write("quests/Bench" + std::to_string(place) + ".json", kQuest);
  return files;
}

// All quests of the game are read when the first one is looked for.
void readQuests(benchmark::State& state) {
  const auto files = questFiles();
  for (auto _ : state) {
    // Made within the loop, so that no round finds the quests already read by the one before.
    Run run;
    ContentStore::current().add(files);
    benchmark::DoNotOptimize(findQuest("Bench0"));
  }
}
BENCHMARK(readQuests)->Unit(benchmark::kMillisecond);

// A long game's journal comes back with 300 quests. To stay under 20 ms.
void restoreJournal(benchmark::State& state) {
  Run run;
  ContentStore::current().add(questFiles());
  Journal& journal = createObject("Journal").add<Journal>();
  for (int place = 0; place < kQuests; ++place)
    journal.add(loadAsset<Quest>("quests/Bench" + std::to_string(place)))->setState(QuestState::Active);
  journal.listen();
  // Taken once, after all quests have become active, so the rounds restore equal journals.
  const std::string record = journal.record();
  for (auto _ : state) {
    journal.restore(record);
    state.PauseTiming();
    // Whatever a restore leaves for the next frame is done here, outside the measured time.
    run.frame(0.01);
    state.ResumeTiming();
  }
}
BENCHMARK(restoreJournal)->Unit(benchmark::kMillisecond);

}  // namespace
