/*
 * Works out from the journal what each person at the bar offers. The series is folded into steps
 * once, and currentStep then walks them afresh whenever an answer or the note depends on it. A bar
 * message gives out the current step; a change in the journal may shut the next gate and refreshes
 * the note. As no progress is stored here, the order of the steps and the state of their quests
 * decide everything.
 */
#include "game/quests/givers/bar_quests.h"

#include <algorithm>

#include "game/core/if_present.h"
#include "game/core/player/player_quests.h"
#include "game/quests/controller/quests_controller.h"
#include "game/world/actions/npc_talks.h"
#include "game/world/scene_effects.h"
#include "quest_runtime/journal.h"

REGISTER(BarQuestChain)
REGISTER(BarmenQuestHelper)
REGISTER(HarryQuestHelper)
REGISTER(JeanQuestHelper)
REGISTER(JimQuestHelper)

namespace {

constexpr const char* kNothingForNow = "Quest_Popup/BarQuests/Message";
constexpr const char* kAwaitsSurvivor = "Item";  // a node

}  // namespace

void BarQuestChain::onCreate() {
  if (!chain) return;
  QuestRuntime::Quest* gate = nullptr;
  for (const auto& quest : chain->quests()) {
    // A gate is held back until the next ordinary quest takes it. The series A, gate, B, C becomes
    // A without a gate, B with it and C without one.
    if (quest->hasLabel("Gate")) {
      gate = quest.get();
    } else {
      steps_.push_back({quest.get(), std::exchange(gate, nullptr)});
    }
  }
}

void BarQuestChain::onEnable() {
  listen(this, MESSAGE_BAR_QUESTS, speakParameter());
  listen(this, QuestRuntime::kStateChanged);
}

void HarryQuestHelper::onEnable() {
  BarQuestChain::onEnable();
  if (!QuestMessage.empty()) listen(this, QuestMessage);
}

void BarQuestChain::onStart() {
  // Finished tasks go first, so that the gates and the note are judged by the new round.
  ReactivateQuests();
  startMissingGates();
  updateNote();
}

void BarQuestChain::OnMessage(const QuestRuntime::Message& message) {
  if (message.text == QuestRuntime::kStateChanged) return followJournal(message);
  InitQuestsFromJournal();
  // Harry's extra message arrives here too. It brings the quests in from the journal but gives no
  // answer unless its parameter is his.
  if (message.parameter == speakParameter()) answer();
}

void BarQuestChain::followJournal(const QuestRuntime::Message& change) const {
  const bool isOfWholeQuest = change.value(0).empty();
  if (isOfWholeQuest && isQuestSuccessful(change.parameter)) shutGateAfter(change.parameter);
  updateNote();
}

// Older saved games may hold one that has never started.
void BarQuestChain::InitQuestsFromJournal() const {
  const QuestsController* quests = QuestsController::Instance;
  if (!quests) return;
  for (const Step& step : steps_) {
    quests->GetQuestFromJournal(step.quest.get(), true);
    quests->GetQuestFromJournal(step.gate.get(), true);
  }
}

void BarQuestChain::ReactivateQuests() const {
  // A new round begins only after the last step has succeeded. Steps without the task label stay
  // in the journal and so are not offered again.
  if (steps_.empty() || !isQuestSuccessful(steps_.back().quest->id)) return;
  for (const Step& step : steps_) {
    if (step.quest->hasLabel("Task")) playerJournal()->remove(step.quest->id);
  }
}

const BarQuestChain::Step* BarQuestChain::currentStep() const {
  bool isPreviousDone = true;
  for (const Step& step : steps_) {
    const std::string& id = step.quest->id;
    // A gate replaces the rule that the previous step must be done. A quest already in the journal
    // is current only while its waiting node is active; otherwise the walk goes on.
    const bool isOpen = step.gate ? isQuestSuccessful(step.gate->id) : isPreviousDone;
    if (playerQuest(id) ? isNodeActive(id, kAwaitsSurvivor) : isOpen) return &step;
    // Only a gated step can get here, as one without a gate is open once its predecessor is done.
    // Stopping keeps later steps from being offered past the shut gate.
    if (isPreviousDone && !isOpen) return nullptr;
    isPreviousDone = isQuestSuccessful(id);
  }
  return nullptr;
}

void BarQuestChain::answer() {
  const Step* step = currentStep();
  if (!step) return tellPlayer(kNothingForNow);
  giveQuest(step->quest);
  if (auto* talk = object().findBelow<NPC_BarObject>()) talk->questID = step->quest->id;
}

// Also one that stands open from the round before.
void BarQuestChain::shutGateAfter(std::string_view questID) const {
  const auto done = std::ranges::find(steps_, questID, [](const Step& step) { return step.quest->id; });
  // The distance to the end is 0 for an unknown quest and 1 for the last step, so neither reads
  // past the end.
  if (steps_.end() - done > 1 && done[1].gate) playerJournal()->restart(done[1].gate);
}

// The opening's gate follows no step: it runs from the survivor's first visit.
void BarQuestChain::startMissingGates() const {
  for (const Step& step : steps_) {
    // Given before the check below, so the first unfinished step gets its gate too, but none after
    // it does.
    if (step.gate) giveQuest(step.gate);
    if (!isQuestSuccessful(step.quest->id)) return;
  }
}

void BarQuestChain::updateNote() const {
  const Step* step = currentStep();
  // The opening keeps its note while it is current, even once it is in the journal; other steps
  // lose it as soon as they are there.
  setShown(exclamationNote, step && (step == &steps_.front() || !playerQuest(step->quest->id)));
}
