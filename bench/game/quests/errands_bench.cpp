/*
 * Measures the quest system in a late saved game: opening a tab of the journal, writing the
 * journal out, and the work of the quest givers when a place is entered. LongServed builds that
 * state in its constructor, and the benchmarks then work through the player's journal and the
 * givers' singletons. Frames are stepped by hand, so each benchmark chooses which of them are
 * timed.
 */
#include <benchmark/benchmark.h>

#include "bench/game/bare_run.h"
#include "engine/widgets/controls/control.h"
#include "engine/widgets/label.h"
#include "game/core/player/player_quests.h"
#include "game/core/saving/shared_values.h"
#include "game/quests/diary/note_window.h"
#include "game/quests/givers/npc_quest_controller.h"
#include "game/quests/givers/trader_quests_givers.h"
#include "quest_runtime/journal.h"
#include "quest_runtime/quest_series.h"
#include "quest_runtime/windows/journal_window.h"

namespace {

// The story is over, every chain of the bar is at its last order, both traders have an errand out, and all notes are
// found.
class LongServed : public BareRun {
 public:
  LongServed() {
    // The scene is an empty list, kept in memory and added to the content store before it is
    // loaded, so that no objects of a place are mixed into the measurement.
    const auto nothing = std::make_shared<ContentFiles>();
    nothing->write("scenes/Clean_scene.json", "[]");
    ContentStore::current().add(nothing);
    scenes().load("Clean_scene");
    frame();
    addManagers();
    instantiate(*loadTemplate("InventoryMain"));
    instantiate(*loadTemplate("quests/Quests"));
    frame();
    for (const auto& quest : QuestRuntime::findDatabase("Story")->quests) {
      // A quest that is already in the journal is left as it is, so none is added twice.
      if (!playerQuest(quest->id))
        playerJournal()->add(quest)->setState(QuestRuntime::QuestState::Successful, QuestRuntime::Inform::No);
    }
    for (const auto* chain : loadAssets<QuestRuntime::QuestSeries>("quests/bar")) {
      for (const auto& quest : chain->quests()) {
        using enum QuestRuntime::QuestState;
        // Only the last quest of a chain stays active. A chain of three ends up as successful,
        // successful, active.
        playerJournal()
            ->add(quest.get())
            ->setState(quest == chain->quests().back() ? Active : Successful, QuestRuntime::Inform::No);
      }
    }
    AdventurerGiverController::Instance->OpenTaskWnd();
    LarsonGiverController::Instance->OpenTaskWnd();
    // The number of notes comes from the journal's own window, so new notes are included without a
    // change here. Inactive objects have to be searched too, as the journal isn't open at this
    // point.
    const size_t notes = playerJournal()->window().object().findBelow<NoteWindow>(Inactive::Include)->notes.size();
    for (size_t note = 0; note < notes; ++note) Stored::kNoteIsRead.set(std::to_string(note), true);
    frame();
  }

  void frame() { run_->frame(1.0 / 60); }
};

// The frame lays the tab out. To stay under 50 ms.
void OpenATabOfAFullJournal(benchmark::State& state, const char* tab) {
  LongServed game;
  QuestRuntime::Journal& journal = *playerJournal();
  for (auto _ : state) {
    journal.showWindow();
    // The tab is chosen through its toggle, found by the name of the button, so these names have
    // to match the journal's template.
    journal.window().object().descendant(tab)->find<Toggle>()->setOn(true);
    game.frame();
    state.PauseTiming();
    // Walking through the whole window to count the labels would distort the result, so it is done
    // while the clock stands. The value of the last round is the one reported.
    state.counters["labels"] = static_cast<double>(journal.window().object().findAllBelow<Label>().size());
    journal.hideWindow();
    // This frame lets the closing take effect, so that the next round again opens a closed
    // journal.
    game.frame();
    state.ResumeTiming();
  }
}
BENCHMARK_CAPTURE(OpenATabOfAFullJournal, tasks, "TaskButton")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(OpenATabOfAFullJournal, diary, "DiaryButton")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(OpenATabOfAFullJournal, notes, "NotesButton")->Unit(benchmark::kMillisecond);

// To stay under 5 ms.
void WriteAFullJournal(benchmark::State& state) {
  LongServed game;
  // Nothing else uses the record, so this keeps the compiler from dropping the work.
  for (auto _ : state) benchmark::DoNotOptimize(playerJournal()->record());
  state.counters["quests"] = static_cast<double>(playerJournal()->quests().size());
}
BENCHMARK(WriteAFullJournal)->Unit(benchmark::kMillisecond);

// All that they do where they have most to do: in the town. To stay under 5 ms.
void GiversOnEnteringAPlace(benchmark::State& state) {
  LongServed game;
  for (auto _ : state) {
    // Both parts hang below one object, so a single destroy takes them away and places don't pile
    // up over the rounds.
    Object& place = createObject("Town");
    for (const char* part : {"errands/ItemSpawners", "story/Town_of_Masters/errands_bar"})
      instantiate(*loadTemplate(part), &place);
    // The givers are told only once the parts of the place exist, since their work here concerns
    // what stands in it.
    AdventurerGiverController::Instance->OnLocalize();
    LarsonGiverController::Instance->OnLocalize();
    NPC_QuestController::Instance->LaunchAllDBQuestEssance();
    game.frame();
    destroy(&place);
  }
}
BENCHMARK(GiversOnEnteringAPlace)->Unit(benchmark::kMillisecond);

}  // namespace
