/*
 * Measures the radio tasks when all of them have been accepted: reading them on entering a place,
 * and opening their list. BusyRadio accepts them once, in its constructor. After that enterPlace()
 * replaces the QuestOld object, so the new one has to get the accepted tasks back by itself.
 */
#include <benchmark/benchmark.h>

#include "bench/game/bare_run.h"
#include "engine/content/content.h"
#include "game/quests/radio/quest_old.h"

namespace {

// Every task there is has been accepted.
class BusyRadio : public BareRun {
 public:
  BusyRadio() {
    addManagers();
    instantiate(*loadTemplate("InventoryMain"));
    enterPlace();
    for (const TaskQuestOld& task : QuestOld::Instance->taskList()) QuestOld::Instance->AgreeQuest(task.place);
    frame();
  }

  void enterPlace() {
    // The old object goes before the new one is made, so that two never share the singleton.
    if (QuestOld::Instance) destroyNow(&QuestOld::Instance->object());
    instantiate(*loadTemplate("hud/parts/RadioTasks"));
    frame();
  }

  void frame() { run_->frame(1.0 / 60); }
};

void ReadRadioTasksOnEnteringAPlace(benchmark::State& state) {
  BusyRadio radio;
  for (auto _ : state) radio.enterPlace();
  // Lost tasks would make the reading look faster than it is.
  if (QuestOld::Instance->NumberQuests() != 44) state.SkipWithError("tasks were lost");
}
BENCHMARK(ReadRadioTasksOnEnteringAPlace)->Unit(benchmark::kMillisecond);

void OpenTheListOfAllRadioTasks(benchmark::State& state) {
  BusyRadio radio;
  for (auto _ : state) {
    QuestOld::Instance->OpenListWnd();
    radio.frame();
  }
}
BENCHMARK(OpenTheListOfAllRadioTasks)->Unit(benchmark::kMillisecond);

}  // namespace
