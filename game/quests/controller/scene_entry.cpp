// Which quest begins when the survivor enters a scene: above all the story, which goes on at home.

#include "engine/core/log.h"
#include "engine/core/run.h"
#include "game/building/model/building_model.h"
#include "game/core/game_manager.h"
#include "game/core/names/quest_names.h"
#include "game/core/player/player_quests.h"
#include "game/core/saving/shared_values.h"
#include "game/inventory/items/item_name.h"
#include "game/quests/controller/quests_controller.h"
#include "game/quests/givers/alchimist_quest_controller.h"
#include "game/quests/givers/return_stolen_by_raiders_controller.h"
#include "game/quests/member_named.h"
#include "game/quests/quest_values.h"
#include "quest_runtime/journal.h"

using QuestRuntime::Quest;
using QuestRuntime::QuestState;

namespace {

constexpr float kChanceOfLocationQuest = 0.5f;
constexpr int kLevelOfLocationQuests = 7;
constexpr float kSecondsAfterAnotherQuest = 3;
constexpr const char* kFormerEnd = "Main_Hospital";
constexpr const char* kFirstOfLongerStory = "Main_OperationCleaning";
constexpr const char* kRepairLesson = "Main_RepairWeapon";
constexpr const char* kOvertakesRepairLesson = "Main_02_CraftWaterCollector";

// Whether the home has a piece of furniture that the quest would ask him to make.
bool isBuiltAlready(const Quest& quest) {
  const auto& base = GameManager::Instance->BuildingDataModel;
  for (const QuestRuntime::Counter& counter : quest.counters) {
    for (const QuestRuntime::CounterMessage& counted : counter.messages) {
      const auto item = memberNamed<ItemName>(counted.parameter);
      if (base && counted.message == "Craft" && item &&
          base->GetBuiltFurnitureByResultItemIDCount(static_cast<int>(*item)) > 0)
        return true;
    }
  }
  return false;
}

}  // namespace

void QuestsController::OnSceneLoaded(SceneName sceneName) {
  takeUpLostStory();
  const bool started = CheckRunQuest(sceneName);
  if (sceneName != SceneName::Alchimist && !started && AlchimistQuestController::Instance)
    AlchimistQuestController::Instance->TimeToStartQuests();

  wasGaveLocationQuest = false;
  checkLocationQuest.stop();
  const bool mayOffer = sceneName >= SceneName::MapScene && dice().happens(kChanceOfLocationQuest) &&
                        GameManager::Instance && GameManager::Instance->LVL() >= kLevelOfLocationQuests;
  if (mayOffer) checkLocationQuest = start(offerLocationQuest(started ? kSecondsAfterAnotherQuest : 0));
  CheckSceneQuestListFromBlockSave();
}

void QuestsController::CheckRunQuest() {
  if (GameManager::Instance) CheckRunQuest(GameManager::Instance->CurrentSceneName);
}

void QuestsController::CheckRunQuestInvoke(float timeSec) {
  callLater([this] { CheckRunQuest(); }, timeSec);
}

bool QuestsController::CheckRunQuest(SceneName sceneName) {
  CheckScenesActivity();
  if (scenes().active().name() == textOf(SceneName::IntermediateScene)) return false;
  if (const auto& stolen = ReturnStolenByRaidersController::Instance; stolen && stolen->CheckQuestState(sceneName))
    return true;
  if (sceneName == SceneName::MapScene) return CheckRuntEventQuests(sceneName);
  return sceneName == SceneName::Home && !IsQuestsUIActive() && checkHome();
}

// The first days come before the story, and the story before what lies beside it. True when a first day has begun.
bool QuestsController::checkHome() {
  const Quests starting = startingQuests();
  if (std::ranges::any_of(starting, [&](const Quest* quest) { return isActive(quest); })) return false;
  const auto isNext = [&](const Quest* quest) {
    return !GetActualQuest(quest) && !(quest->id == kRepairLesson && GetActualQuest(kOvertakesRepairLesson));
  };
  if (const auto next = std::ranges::find_if(starting, isNext); next != starting.end()) {
    logInfo("Start quest {}", (*next)->id);
    begin(*next);
    return true;
  }
  if (ChoiseQuest(mainQuestsList) || ChoiseQuest(sideQuestsOnHomeList)) return false;
  if (GetActualQuest(QuestIds::kOpensCraftQuests)) continueCraftQuests();
  return false;
}

QuestsController::Quests QuestsController::startingQuests() const {
  Quests quests;
  for (const QuestOption& option : startingQuestsNewHomeList) {
    const bool isDeclined = option.trainingOnly && !Stored::kFlagTrainingNeed.get();
    if (option.version == Stored::kTutorialVersion.get() && !isDeclined) quests.push_back(option.quest);
  }
  return quests;
}

// Home would give him again what the saved game has lost, and what has been added since he saw the story's end. But
// nothing would tell him to go there.
void QuestsController::takeUpLostStory() {
  if (std::exchange(hasLookedForLostStory_, true) || !questJournal) return;
  const bool hasSeenFormerEnd = isQuestSuccessful(kFormerEnd) && !GetActualQuest(kFirstOfLongerStory);
  if (!questJournal->hasLostQuests() && !hasSeenFormerEnd) return;
  if (std::ranges::none_of(questJournal->initialQuests, [&](const Quest* quest) { return isActive(quest); }))
    checkHome();
}

bool QuestsController::isDue(const QuestStartOption& option) const {
  if (!option.quest || GameManager::Instance->LVL() < option.heroLVL) return false;
  const QuestState state = GetJournalQuestState(option.quest->id);
  if (state != QuestState::WaitingToStart && state != QuestState::Failed) return false;
  return (!option.startAfterQuest || isQuestSuccessful(option.startAfterQuest->id)) &&
         !GetActualQuest(option.stopAfterQuest);
}

bool QuestsController::ChoiseQuest(const std::vector<QuestStartOption>& questList) {
  if (std::ranges::any_of(questList, [&](const auto& option) { return isActive(option.quest); })) return false;
  const auto due = std::ranges::find_if(questList, [&](const auto& option) { return isDue(option); });
  if (due == questList.end()) return false;
  if (std::ranges::any_of(due->scenesStoppingEventsList,
                          [&](SceneName scene) { return IsActiveEventOnLocation(scene); }))
    return false;
  questJournal->remove(due->quest->id);
  return begin(due->quest);
}

void QuestsController::continueCraftQuests() {
  for (const Quest* quest : mainCraftsQuestsList) {
    if (quest && !GetActualQuest(quest) && isBuiltAlready(*quest))
      questJournal->add(quest)->setState(QuestState::Successful);
  }
  if (std::ranges::any_of(mainCraftsQuestsList, [&](const Quest* quest) { return isActive(quest); })) return;
  const auto next =
      std::ranges::find_if(mainCraftsQuestsList, [&](const Quest* quest) { return quest && !GetActualQuest(quest); });
  if (next != mainCraftsQuestsList.end()) begin(*next);
}

void QuestsController::StartCraftMainQuest(int index) {
  begin(mainCraftsQuestsList.at(index));
}
