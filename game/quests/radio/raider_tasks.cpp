// The raiders' tasks: a set to prove himself, and then the two steps of their deal.

#include <algorithm>

#include "engine/core/log.h"
#include "engine/core/run.h"
#include "engine/core/scene.h"
#include "game/characters/enemies/enemy_character_controller.h"
#include "game/core/draw_by_weight.h"
#include "game/core/game_clock.h"
#include "game/core/game_manager.h"
#include "game/core/saving/saved_game.h"
#include "game/events/radio/raider_dialog.h"
#include "game/events/radio/raider_status.h"
#include "game/global_map/classic/passing_place.h"
#include "game/locations/location_settings.h"
#include "game/npcs/purse.h"
#include "game/quests/belongings.h"
#include "game/quests/radio/quest_list.h"
#include "game/quests/radio/quest_old.h"
#include "game/ui/hud/status.h"

namespace {

constexpr int kReputationOfTrust = 10;
// Both are limits for one draw, so the second must stay the larger: yellow gets what lies from
// 0.33 up to 0.66.
constexpr float kChanceOfRed = 0.33f, kChanceOfRedOrYellow = 0.66f;

constexpr StoredValue<int> kRaidersHaveCamp{"ActiveLockSaveRaider"};

// Entries that aren't an EnemyCharacterController don't count. A place with no enemies listed is
// cleared, but one without settings is not.
bool isPlaceCleared() {
  if (!LocationSettings::Instance) return false;
  const auto alive = std::ranges::count_if(LocationSettings::Instance->EnemyBaseControllers, [](const auto& character) {
    return dynamic_cast<EnemyCharacterController*>(character.get()) && !character->isDead();
  });
  logInfo("Quest killall CountEnemyLive {}", alive);
  return alive == 0;
}

}  // namespace

// Below a reputation of 10 he is given up to five tasks: one red, one yellow and three green. From
// 10 on, one draw picks a single group: 0.2 gives one red, 0.5 two yellow and 0.8 three green.
void QuestOld::GenerateRaidersStartedQuests() {
  if (!GameManager::Instance) return;
  if (GameManager::Instance->Reputation() < kReputationOfTrust) {
    GenerateRaidersQuests(QuestGroup::Red, 1);
    GenerateRaidersQuests(QuestGroup::Yellow, 1);
    return GenerateRaidersQuests(QuestGroup::Green, 3);
  }
  const float drawn = dice().part();
  if (drawn < kChanceOfRed) return GenerateRaidersQuests(QuestGroup::Red, 1);
  if (drawn < kChanceOfRedOrYellow) return GenerateRaidersQuests(QuestGroup::Yellow, 2);
  GenerateRaidersQuests(QuestGroup::Green, 3);
}

void QuestOld::GenerateRaidersQuests(QuestGroup group, int countQuests) {
  // These pointers stay valid through AgreeQuest, since even a redraw there assigns entries in
  // place and never resizes the list.
  std::vector<TaskQuestOld*> left;
  for (TaskQuestOld& task : raiderTasks()) {
    if (task.row().group == group) left.push_back(&task);
  }
  for (int given = 0; given < countQuests; ++given) {
    const int drawn = drawByWeight(left, [](const TaskQuestOld* task) { return task->row().weight; });
    // A negative index means that nothing could be drawn, and the set stays smaller than asked
    // for.
    if (drawn < 0) return;
    TaskQuestOld& task = *left[drawn];
    task.draw();
    // AgreeQuest stores just status, progress and deadline for a list already drawn, so the drawn
    // message has to be saved here.
    task.save();
    AgreeQuest(task.place);
    // A task already given leaves the choice, so no task comes twice from one call.
    std::erase(left, &task);
  }
}

void QuestOld::RaiderQuestKillFinish(const std::string& enemyName) {
  advanceRaiderTasks(1, [&](const TaskQuestOld& task) {
    // The name doesn't matter here, only that nobody is left alive in the right place. The enemy
    // must already count as dead when this is called.
    if (task.type() == QuestType::Kill_All) return isHere(task) && isPlaceCleared();
    return std::ranges::count(task.row().enemies, enemyName) > 0;
  });
}

void QuestOld::RaiderQuestCraftFinish(ItemName item_id, int amount) {
  advanceRaiderTasks(
      amount, [&](const TaskQuestOld& task) { return task.type() == QuestType::Craft && task.asksFor(item_id); });
}

void QuestOld::RaiderQuestAdventurer() {
  advanceRaiderTasks(1, [](const TaskQuestOld& task) { return task.type() == QuestType::CompleteQuestAdventurer; });
}

void QuestOld::advanceRaiderTasks(int amount, const std::function<bool(const TaskQuestOld&)>& counts) {
  for (TaskQuestOld& task : raiderTasks()) {
    if (task.status != QuestStatus::Agree || !counts(task)) continue;
    // The amount may overshoot: with 3 of 5 made, crafting 4 more gives 7 and finishes the task.
    task.setProgress(task.countFact + amount);
    // Finishing the last open task puts the whole set back during this loop. The entries change in
    // place, so the loop can go on, and those put back are passed over as no longer accepted. The
    // flag is false because this progress isn't made by way of the boss.
    if (task.countFact >= task.row().count) finishRaiderTask(task, false);
  }
}

void QuestOld::RaiderQuestFinish(int index, bool flagDialogueWithRaider) {
  TaskQuestOld& task = taskList_.at(index);
  const int count = task.row().count;
  if (task.type() != QuestType::TakeItem || task.status != QuestStatus::Agree || task.progress() < count) return;
  // Exactly the count is taken: of 7 carried for a task of 5, 2 remain.
  takeAtHand(*ItemManager::database()->item(task.item->index), static_cast<uint32_t>(count));
  finishRaiderTask(task, flagDialogueWithRaider);
}

void QuestOld::RaiderQuestSkip(int index, bool flagDialogueWithRaider) {
  TaskQuestOld& task = taskList_.at(index);
  if (!task.isOfRaiders() || task.isStepOfDeal() || task.status != QuestStatus::Agree) return;
  GameManager& game = *GameManager::Instance;
  // Paying is the last condition, so no gold goes on a task that can't be skipped. If it falls
  // short, the store opens and the task stays as it was.
  if (!Corvane::Inventory::Purse::spendGold(task.row().price)) return game.OpenStore("Quests", "coins");
  finishRaiderTask(task, flagDialogueWithRaider);
}

void QuestOld::finishRaiderTask(TaskQuestOld& task, bool flagDialogueWithRaider) {
  task.setStatus(QuestStatus::Success);
  task.setProgress(0);
  // The repaint comes before the check below, which may put the task back to In and hide the list.
  if (QuestList::Instance) QuestList::Instance->RepaintQuestItem(task.place);
  CheckingRaiderQuestsFinished(flagDialogueWithRaider);
  UpdateCounter();
  SavedGame::askForSave();
}

void QuestOld::CheckingRaiderQuestsFinished(bool flagDialogueWithRaider) {
  // Steps of the deal are left out, as they don't belong to the set that has to be completed.
  const auto isOpen = [](const TaskQuestOld& task) { return !task.isStepOfDeal() && task.isRunning(); };
  if (std::ranges::any_of(raiderTasks(), isOpen)) return;

  logInfo("завершили квесты рейдеров");
  RadioRaiders::kStatus.set(RadioRaiders::Standing::TasksDone);
  // This resets the steps of the deal as well, so GetCoordinates can be accepted only after it.
  std::ranges::for_each(raiderTasks(), &TaskQuestOld::putBack);
  AgreeQuest(stepOfDeal(QuestType::GetCoordinates).place);
  if (QuestList::Instance) QuestList::Instance->Hide();

  const auto& boss = Corvane::Inventory::RaiderDialog::Instance;
  // The boss speaks only if the task was handed in before him and the scene is his camp; otherwise
  // the HUD gives the news.
  if (boss && flagDialogueWithRaider && scenes().active().name() == textOf(SceneName::RaiderCamp)) {
    boss->proposeRaid();
  } else if (Status::Instance) {
    Status::Instance->AddQuestMessage("Raiders/AllQuestComplete_Popup");
  }
}

TaskQuestOld& QuestOld::stepOfDeal(QuestType type) {
  // The table must hold a row for both steps, since the result of the search is dereferenced
  // directly.
  return *std::ranges::find(taskList_, type, &TaskQuestOld::type);
}

void QuestOld::RaidersCloseCoordOpenShare() {
  stepOfDeal(QuestType::GetCoordinates).putBack();
  // AgreeQuest also refreshes the counter and asks for a save, so neither is repeated here.
  AgreeQuest(stepOfDeal(QuestType::ShareLoot).place);
}

void QuestOld::RaidersShare() {
  stepOfDeal(QuestType::ShareLoot).putBack();
  UpdateCounter();
}

void QuestOld::RaidersQuestsReject() {
  // Finished tasks and steps of the deal go back too, so nothing of the raiders' stays listed.
  std::ranges::for_each(raiderTasks(), &TaskQuestOld::putBack);
  RadioRaiders::kStatus.set(RadioRaiders::Standing::TasksRejected);
  UpdateCounter();
  SavedGame::askForSave();
}

void QuestOld::ClearQuestsRaiders() {
  Classic::kPlaceAskedFor.set(0);
  RadioRaiders::kCampClosedAt.set(currentDate());
  kRaidersHaveCamp.set(0);
  std::ranges::for_each(raiderTasks(), &TaskQuestOld::putBack);
  UpdateCounter();
}
