// Which quest begins when the survivor enters a scene: above all the story, which goes on at home.

#include "engine/core/run.h"
#include "game/building/model/building_model.h"
#include "game/core/game_manager.h"
#include "game/core/player/player_quests.h"
#include "game/core/saving/shared_values.h"
#include "game/inventory/items/item_name.h"
#include "game/quests/controller/quests_controller.h"
#include "game/quests/member_named.h"
#include "game/quests/quest_values.h"
#include "game/quests/vendors/alchimist_quest_controller.h"
#include "quest_runtime/journal.h"

using QuestRuntime::Quest;
using QuestRuntime::QuestState;

namespace {

constexpr float kChanceOfLocationQuest = 0.5f;
constexpr float kSecondsAfterAnotherQuest = 3;
constexpr const char* kRepairLesson = "Main_RepairWeapon";
constexpr const char* kOvertakesRepairLesson = "Main_02_CraftWaterCollector";

// Whether the home has a piece of furniture that the quest would ask him to make.
bool isBuiltAlready(const Quest& quest) {
  const auto& base = GameManager::Instance->BuildingDataModel;
  for (const QuestRuntime::Counter& counter : quest.counters) {
    for (const QuestRuntime::CounterMessage& counted : counter.messages) {
      // A parameter that is no item name, such as a tag still to be filled in, is passed over.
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
  // Comes before the usual check, so that a first quest it begins is already running when
  // checkHome looks again.
  takeUpLostStory();
  const bool started = CheckRunQuest(sceneName);
  if (sceneName != SceneName::Alchimist && !started && AlchimistQuestController::Instance)
    AlchimistQuestController::Instance->TimeToStartQuests();

  wasGaveLocationQuest = false;
  // An offer still waiting from the last scene must not arrive in this one.
  checkLocationQuest.stop();
  // This relies on the order of SceneName: scenes listed before MapScene get no offer, and the
  // dice are not thrown for them.
  const bool mayOffer = sceneName >= SceneName::MapScene && dice().happens(kChanceOfLocationQuest);
  if (mayOffer) checkLocationQuest = start(offerLocationQuest(started ? kSecondsAfterAnotherQuest : 0));
  CheckSceneQuestListFromBlockSave();
}

void QuestsController::CheckRunQuest() {
  if (GameManager::Instance) CheckRunQuest(GameManager::Instance->CurrentSceneName);
}

void QuestsController::CheckRunQuestInvoke(float timeSec) {
  // The scene is looked up when the time is over, so it may be another than at the call.
  callLater([this] { CheckRunQuest(); }, timeSec);
}

bool QuestsController::CheckRunQuest(SceneName sceneName) {
  // Events that have run out must end first, or they would still lock their scenes and hold up the
  // story.
  CheckScenesActivity();
  if (scenes().active().name() == textOf(SceneName::IntermediateScene)) return false;
  // A claimed entry counts as a started quest: the alchemist waits, and a location quest comes
  // three seconds later.
  if (isEntryClaimed(sceneName)) return true;
  if (sceneName == SceneName::MapScene) return CheckRuntEventQuests(sceneName);
  return sceneName == SceneName::Home && !IsQuestsUIActive() && checkHome();
}

QuestsController::Quests QuestsController::firstQuestsOf(const std::vector<QuestOption>& options) {
  Quests quests;
  for (const QuestOption& option : options) {
    // With the stored version at 2, an option of version 1 is left out, and so is a training quest
    // of version 2 when he needs no training.
    const bool isDeclined = option.trainingOnly && !Stored::kFlagTrainingNeed.get();
    if (option.version == Stored::kTutorialVersion.get() && !isDeclined) quests.push_back(option.quest);
  }
  return quests;
}

bool QuestsController::isAnyActive(const Quests& quests) const {
  return std::ranges::any_of(quests, [](const Quest* quest) { return isActive(quest); });
}

const Quest* QuestsController::nextOf(const Quests& firstQuests) const {
  // Being in the journal in any state counts as having had the quest, so a failed one is not given
  // again. The repair lesson is skipped once the quest that overtakes it is there. Null means that
  // the first days are over.
  const auto next = std::ranges::find_if(firstQuests, [&](const Quest* quest) {
    return !GetActualQuest(quest) && !(quest->id == kRepairLesson && GetActualQuest(kOvertakesRepairLesson));
  });
  return next == firstQuests.end() ? nullptr : next->get();
}

bool QuestsController::isDue(const QuestStartOption& option) const {
  if (!option.quest || GameManager::Instance->LVL() < option.heroLVL) return false;
  const QuestState state = GetJournalQuestState(option.quest->id);
  // A failed quest may come again; an active or successful one may not.
  if (state != QuestState::WaitingToStart && state != QuestState::Failed) return false;
  // The two conditions differ: the quest before must be successful, while the one that stops it
  // need only be in the journal.
  return (!option.startAfterQuest || isQuestSuccessful(option.startAfterQuest->id)) &&
         !GetActualQuest(option.stopAfterQuest);
}

bool QuestsController::ChoiseQuest(const std::vector<QuestStartOption>& questList) {
  if (std::ranges::any_of(questList, [&](const auto& option) { return isActive(option.quest); })) return false;
  const auto due = std::ranges::find_if(questList, [&](const auto& option) { return isDue(option); });
  if (due == questList.end()) return false;
  // If an event holds this one up, no later quest takes its place, so the story keeps its order.
  if (std::ranges::any_of(due->scenesStoppingEventsList,
                          [&](SceneName scene) { return IsActiveEventOnLocation(scene); }))
    return false;
  // isDue lets failed quests through, so the old copy has to go before a new one begins.
  questJournal->remove(due->quest->id);
  return begin(due->quest);
}

void QuestsController::continueCraftQuests() {
  for (const Quest* quest : mainCraftsQuestsList) {
    // Furniture built ahead of its quest counts as done. If the first piece stands and the second
    // is missing, the first quest turns successful here and the second begins below. So this loop
    // must run before the search.
    if (quest && !GetActualQuest(quest) && isBuiltAlready(*quest))
      questJournal->add(quest)->setState(QuestState::Successful);
  }
  if (isAnyActive(mainCraftsQuestsList)) return;
  const auto next =
      std::ranges::find_if(mainCraftsQuestsList, [&](const Quest* quest) { return quest && !GetActualQuest(quest); });
  if (next != mainCraftsQuestsList.end()) begin(*next);
}

void QuestsController::StartCraftMainQuest(int index) {
  // An index outside the list throws.
  begin(mainCraftsQuestsList.at(index));
}
