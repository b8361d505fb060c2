// The journal, as the rest of the game sees it.

#include "game/quests/controller/quests_controller.h"

#include "engine/core/log.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/core/player/player_quests.h"
#include "game/core/saving/utility_date_time.h"
#include "game/quests/quest_values.h"
#include "game/ui/hud/status.h"
#include "quest_runtime/journal.h"
#include "quest_runtime/library.h"
#include "quest_runtime/quest_settings.h"
#include "quest_runtime/windows/quest_window.h"

REGISTER(QuestsController)

using QuestRuntime::NodeState;
using QuestRuntime::Quest;
using QuestRuntime::QuestState;

void QuestsController::onCreate() {
  Instance = this;
  LoadBlockedSaveSeneQuestList();
}

void QuestsController::onEnable() {
  for (ScenesNameEvent& event : scenesNameEventList)
    event.lastSpawn = UtilityDateTime::GetDateTimeFromPrefs(Stored::eventSpawnKey(event.questID));
  takeJournal();
  CheckScenesActivity();
}

void QuestsController::onStart() {
  takeJournal();
  loadWeights();
  CheckSceneQuestListFromBlockSave();
  repairArenaMain();
  start(watchEvents());
}

void QuestsController::takeJournal() {
  questJournal = playerJournal();
}

Quest* QuestsController::GetActualQuest(std::string_view id) const {
  return questJournal && !id.empty() ? questJournal->quest(id) : nullptr;
}

Quest* QuestsController::GetQuestFromJournal(std::string_view originalQuestId, bool fixState) const {
  Quest* quest = GetActualQuest(originalQuestId);
  if (quest && fixState && quest->state() == QuestState::WaitingToStart) {
    logError("Quest {} was in journal as WaitingToStart", originalQuestId);
    quest->setState(QuestState::Active);
  }
  return quest;
}

Quest* QuestsController::GetQuestFromJournal(const Quest* originalQuest, bool fixState) const {
  return originalQuest ? GetQuestFromJournal(originalQuest->id, fixState) : nullptr;
}

QuestState QuestsController::GetJournalQuestState(std::string_view id) const {
  const Quest* quest = GetActualQuest(id);
  return quest ? quest->state() : QuestState::WaitingToStart;
}

NodeState QuestsController::GetNodeState(std::string_view questId, std::string_view nodeId) const {
  const Quest* quest = GetActualQuest(questId);
  const QuestRuntime::Node* node = quest ? quest->node(nodeId) : nullptr;
  return node ? node->state() : NodeState::Inactive;
}

bool QuestsController::isActive(const Quest* asset) {
  return asset && isQuestActive(asset->id);
}

// The tier comes first, since the quest's first actions may go by it.
Quest* QuestsController::begin(const Quest* asset, std::string_view tier) {
  Quest* quest = questJournal->add(asset);
  if (!quest) return nullptr;
  if (!tier.empty()) quest->setTag("Tier", std::string(tier));
  quest->setState(QuestState::Active);
  return quest;
}

void QuestsController::AddQuest(const Quest* quest) {
  if (!GetActualQuest(quest)) begin(quest);
}

void QuestsController::SetTagToQuest(std::string_view questID, const std::string& tag, const std::string& newValue) {
  Quest* quest = GetActualQuest(questID);
  if (quest && PlayerMainCharacterController::Instance) quest->setTag(tag, newValue);
}

std::string QuestsController::GetTagToQuest(std::string_view questID, const std::string& tag) const {
  const Quest* quest = GetActualQuest(questID);
  return quest && PlayerMainCharacterController::Instance ? quest->tag(tag) : "";
}

void QuestsController::LaunchQuest(std::string questID, float delay) {
  start(launch(std::move(questID), delay));
}

// Without a delay it comes before this frame is saved, so that no saved game stands between two quests.
Routine QuestsController::launch(std::string questID, float delay) {
  const Wait pause = delay > 0 ? seconds(delay) : endOfFrame();
  co_await pause;
  for (const auto& database : QuestRuntime::QuestSettings::current().databases) {
    const Quest* asset = database->quest(questID);
    if (!asset || !questJournal) continue;
    questJournal->remove(questID);
    begin(asset);
    break;
  }
}

void QuestsController::LaunchBubble(QuestRuntime::Text bubble, float delay) {
  const auto show = [bubble] {
    if (Status::Instance) Status::Instance->AddQuestMessage(bubble.raw());
  };
  callLater(show, delay);
}

void QuestsController::leaveOutStory() {
  for (const Quest* quest : questJournal->initialQuests) questJournal->remove(quest->id);
  startingQuestsNewHomeList.clear();
  mainQuestsList.clear();
  scenesNameEventList.clear();
  locationQuestsList.clear();
}

bool QuestsController::IsQuestsUIActive() {
  return QuestRuntime::QuestWindow::isAnyVisible();
}
