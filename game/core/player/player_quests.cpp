/*
 * Answers questions about the player's quests and passes new quests, messages and alerts on to the
 * quest system. Each question goes from the journal to the quest to its state, and a missing link
 * gives null, false or an empty list. Nothing is kept between calls, so the journal may come or
 * go.
 */
#include "game/core/player/player_quests.h"

#include "game/quests/quest_helpers.h"
#include "quest_runtime/journal.h"

using QuestRuntime::Journal;
using QuestRuntime::Quest;
using QuestRuntime::QuestState;

Journal* playerJournal() {
  return Journal::find(QuestRuntime::kPlayer);
}

Quest* playerQuest(std::string_view id) {
  const Journal* journal = playerJournal();
  return journal ? journal->quest(id) : nullptr;
}

bool isQuestActive(std::string_view id) {
  const Quest* quest = playerQuest(id);
  return quest && quest->state() == QuestState::Active;
}

bool isQuestSuccessful(std::string_view id) {
  const Quest* quest = playerQuest(id);
  return quest && quest->state() == QuestState::Successful;
}

bool isNodeActive(std::string_view questId, std::string_view nodeId) {
  const Quest* quest = playerQuest(questId);
  const QuestRuntime::Node* node = quest ? quest->node(nodeId) : nullptr;
  // Only the node's state counts; the quest's own state isn't asked.
  return node && node->state() == QuestRuntime::NodeState::Active;
}

std::vector<Quest*> activeQuestsLabelled(std::string_view label) {
  // A list of its own, so the filtering below leaves the journal untouched.
  std::vector<Quest*> found = playerJournal() ? playerJournal()->quests() : std::vector<Quest*>();
  std::erase_if(
      found, [label](const Quest* quest) { return quest->state() != QuestState::Active || !quest->hasLabel(label); });
  return found;
}

bool areHisFirstDays() {
  // Depends on the label in the quest files: it holds while at least one active quest carries it.
  return !activeQuestsLabelled("FirstDays").empty();
}

void giveQuest(const Quest* asset) {
  if (asset && playerJournal()) QuestGraphHelper::AddQuest(*playerJournal(), *asset);
}

void tellQuests(Component* sender, std::string_view text) {
  QuestRuntime::sendComposite(sender, text);
}

void alertPlayer(const std::string& term) {
  QuestGraphHelper::ShowAllert(term);
}
