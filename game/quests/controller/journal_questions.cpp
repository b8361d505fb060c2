// The journal, as the rest of the game sees it.

#include "engine/core/log.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/core/player/player_quests.h"
#include "game/quests/controller/quests_controller.h"
#include "quest_runtime/journal.h"
#include "quest_runtime/windows/quest_window.h"

using QuestRuntime::NodeState;
using QuestRuntime::Quest;
using QuestRuntime::QuestState;

// The journal is asked for once and the pointer kept. Until then the questions below answer as if
// he had no quests, while begin() must not be called at all, as it uses the pointer without
// asking.
void QuestsController::takeJournal() {
  questJournal = playerJournal();
}

// Null stands alike for no journal, an empty id and a quest that is not in the journal. The other
// questions rest on this one and need to deal only with null.
Quest* QuestsController::GetActualQuest(std::string_view id) const {
  return questJournal && !id.empty() ? questJournal->quest(id) : nullptr;
}

Quest* QuestsController::GetQuestFromJournal(std::string_view originalQuestId, bool fixState) const {
  Quest* quest = GetActualQuest(originalQuestId);
  // With fixState the question also changes something: a quest that is in the journal but still
  // waits to start is made active. Ask without it where only the answer is wanted.
  if (quest && fixState && quest->state() == QuestState::WaitingToStart) {
    logError("Quest {} was in journal as WaitingToStart", originalQuestId);
    quest->setState(QuestState::Active);
  }
  return quest;
}

Quest* QuestsController::GetQuestFromJournal(const Quest* originalQuest, bool fixState) const {
  // The quest given may be the asset and not the journal's own, so it is looked up by its id.
  return originalQuest ? GetQuestFromJournal(originalQuest->id, fixState) : nullptr;
}

QuestState QuestsController::GetJournalQuestState(std::string_view id) const {
  const Quest* quest = GetActualQuest(id);
  // A quest that is not in the journal also reads as WaitingToStart. To tell the two apart, ask
  // GetActualQuest() for null.
  return quest ? quest->state() : QuestState::WaitingToStart;
}

NodeState QuestsController::GetNodeState(std::string_view questId, std::string_view nodeId) const {
  const Quest* quest = GetActualQuest(questId);
  const QuestRuntime::Node* node = quest ? quest->node(nodeId) : nullptr;
  // Inactive likewise covers a missing quest and a missing node.
  return node ? node->state() : NodeState::Inactive;
}

bool QuestsController::isActive(const Quest* asset) {
  return asset && isQuestActive(asset->id);
}

// The tier comes first, since the quest's first actions may go by it.
Quest* QuestsController::begin(const Quest* asset, std::string_view tier) {
  Quest* quest = questJournal->add(asset);
  // Without an entry from the journal there is nothing to set a tag or state on, and the caller
  // gets null.
  if (!quest) return nullptr;
  if (!tier.empty()) quest->setTag("Tier", std::string(tier));
  quest->setState(QuestState::Active);
  return quest;
}

void QuestsController::AddQuest(const Quest* quest) {
  // A quest already in the journal is left as it is, whatever its state, so one that is finished
  // does not begin again.
  if (!GetActualQuest(quest)) begin(quest);
}

void QuestsController::SetTagToQuest(std::string_view questID, const std::string& tag, const std::string& newValue) {
  Quest* quest = GetActualQuest(questID);
  // Without a hero the tag is not set, and the caller is not told.
  if (quest && PlayerMainCharacterController::Instance) quest->setTag(tag, newValue);
}

std::string QuestsController::GetTagToQuest(std::string_view questID, const std::string& tag) const {
  const Quest* quest = GetActualQuest(questID);
  // The empty text may mean that there is no quest or no hero, so it does not prove that the tag
  // is empty.
  return quest && PlayerMainCharacterController::Instance ? quest->tag(tag) : "";
}

bool QuestsController::IsQuestsUIActive() {
  return QuestRuntime::QuestWindow::isAnyVisible();
}
