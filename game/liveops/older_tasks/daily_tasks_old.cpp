/*
 * Deals out the older daily tasks, keeps them in the saved game and pays gold for them. Creation
 * reads the stored time and then the stored list; from there onFrame counts down and calls
 * RefreshDailyTask when the time runs out. New lists come from GenDailyTasksList, which draws at
 * most one task from each table of the content. Rewards taken by hand and those for an advert both
 * end in pay, and SaveDailyTasksList closes each change by storing the list and raising changed.
 */
#include "game/liveops/older_tasks/daily_tasks_old.h"

#include <algorithm>

#include "engine/content/content.h"
#include "engine/content/json_records.h"
#include "engine/core/log.h"
#include "engine/core/run.h"
#include "game/core/game_clock.h"
#include "game/core/game_manager.h"
#include "game/core/names/tier.h"
#include "game/core/saving/saved_game.h"
#include "game/core/saving/stored_record.h"
#include "game/crafting/table/blueprint_rules.h"
#include "game/crafting/table/item_sources.h"
#include "game/inventory/items/item_database.h"
#include "game/inventory/items/item_name.h"
#include "game/liveops/paid_days.h"
#include "game/quests/radio/quest_old.h"
#include "game/services/game_analitics_manager.h"
#include "game/ui/popups/no_internet_connection_popup.h"

REGISTER(DailyTasksOld)

namespace {

constexpr std::size_t kTasksADay = 3;
constexpr const char* kTasksKey = "DailyTasks";
constexpr const char* kDaysKey = "DailyTaskDaysGiven";
constexpr StoredDate kTimeNext{"DailyTaskTimeNext", StoredDate::Form::Text};

// What one kind of task may ask for: each item with each of its counts is as likely as any other that he can come by.
struct OlderTaskTable {
  std::string message;
  DailyTaskType type = DailyTaskType::CollectItems;
  int reward = 0;
  Dictionary<ItemName, std::vector<int>> counts;

  FIELDS(message, type, reward, counts)
};

const ContentTable<std::vector<OlderTaskTable>> olderTaskTables("daily/older_tasks");

// Nobody is asked for a rifle of the last chapters on his second island, nor for what nobody finds in a day.
bool canBeDone(ItemName name, int count) {
  const auto& item = *ItemManager::database()->item(name);
  const int level = GameManager::Instance->LVL();
  return Corvane::Inventory::tierOf(item) <= tiersReachedAt(level) && Corvane::Inventory::canComeBy(item, count, level);
}

std::optional<DailyTask> drawTask(const OlderTaskTable& table, int index) {
  // Flattened so that the pick is even over pairs, not over items: counts {5, 10} for one item and
  // {3} for another give three entries, each with a chance of one in three.
  std::vector<std::pair<ItemName, int>> entries;
  for (const auto& [item, counts] : table.counts) {
    for (const int count : counts) {
      if (canBeDone(item, count)) entries.emplace_back(item, count);
    }
  }
  // With nothing that he can do at his level, the table gives no task this time.
  if (entries.empty()) return std::nullopt;
  const auto [item, count] = dice().pick(entries);
  return DailyTask{.index = index,
                   .message = table.message,
                   .type = table.type,
                   .itemID = static_cast<int>(item),
                   .count = count,
                   .status = DailyTaskStatus::Agree,
                   .reward = table.reward};
}

// False for a date that has had its tasks before, as one has when the clock is set to and fro.
bool noteNewDay() {
  PaidDays given = readRecord(kDaysKey, PaidDays(), fromJson<PaidDays>);
  const int today = dayNumber(trustedLocalNow());
  if (given.has(today)) return false;
  // The day is stored before any tasks are drawn, so a second call on the same date gives false.
  given.add(today);
  PlayerPrefsExtend::SetString(kDaysKey, toJson(given));
  return true;
}

}  // namespace

void DailyTasksOld::onCreate() {
  Instance = this;
  // Both functions look Instance up when they are called instead of holding this component, and
  // answer 0 or false when there is none.
  QuestOld::openDailyTasks = std::function([] { return Instance ? Instance->NumberTasks() : 0; });
  QuestOld::hasDailyReward =
      std::function([] { return Instance && std::ranges::any_of(Instance->taskList(), &DailyTask::canBePaid); });
  AdManager::Rewarded.add(this, &DailyTasksOld::onAdvertWatched);
  // The time and the list are both read before the choice below: without a stored date totalTime_
  // stays at -1 and leads to a refresh, and RefreshDailyTask looks at whether the loaded list is
  // empty.
  SetTotalTime();
  const bool hasList = LoadDailyTasksList();
  if (totalTime_ < 0) return RefreshDailyTask();
  // The wait is still running but no list could be had, so one is drawn without moving the date of
  // the next.
  if (!hasList) GenDailyTasksList();
}

void DailyTasksOld::onFrame() {
  totalTime_ -= time().realDelta();
  if (totalTime_ < 0) RefreshDailyTask();
}

int DailyTasksOld::NumberTasks() const {
  return static_cast<int>(std::ranges::count_if(taskList_, &DailyTask::isOpen));
}

// A clock that was set back never leaves more than a day to wait.
void DailyTasksOld::SetTotalTime() {
  const std::optional<DateTime> next = kTimeNext.get();
  if (!next) return;
  totalTime_ = (*next - trustedLocalNow()).totalSeconds();
  // With 20 hours left, a clock set back by 10 makes it 30; the stored date is then rewritten to
  // 24 hours from now.
  if (totalTime_ <= kSecondsInDay) return;
  kTimeNext.set(trustedLocalNow() + TimeSpan::ofDays(1));
  totalTime_ = kSecondsInDay;
}

bool DailyTasksOld::LoadDailyTasksList() {
  // The optional tells a missing record from a stored list that is empty; the latter counts as
  // loaded.
  const auto stored = readRecord(kTasksKey, std::optional<std::vector<DailyTask>>(), &dailyTasksFromXml);
  if (stored) taskList_ = *stored;
  return stored.has_value();
}

void DailyTasksOld::RefreshDailyTask() {
  kTimeNext.set(trustedLocalNow() + TimeSpan::ofDays(1));
  totalTime_ = kSecondsInDay;
  // noteNewDay stands first so that the date is noted even when the list is empty. On a date that
  // had its tasks before, a list that isn't empty stays for another 24 hours.
  if (noteNewDay() || taskList_.empty()) GenDailyTasksList();
}

void DailyTasksOld::GenDailyTasksList() {
  taskList_.clear();
  for (int index = 0; const OlderTaskTable& table : olderTaskTables()) {
    // The index goes up for tables that give no task as well, so it still names the table a task
    // came from.
    if (const auto task = drawTask(table, ++index)) taskList_.push_back(*task);
  }
  // Shuffling before the cut makes the choice random, and sorting afterwards restores the order of
  // the tables: 4, 1, 5, 2, 3 is cut to 4, 1, 5 and shown as 1, 4, 5. The minimum keeps resize
  // from padding a shorter list with blank tasks.
  dice().shuffle(taskList_);
  taskList_.resize(std::min(taskList_.size(), kTasksADay));
  std::ranges::sort(taskList_, {}, &DailyTask::index);
  SaveDailyTasksList();
}

void DailyTasksOld::SaveDailyTasksList() {
  PlayerPrefsExtend::SetString(kTasksKey, dailyTasksToXml(taskList_));
  SavedGame::askForSave();
  if (QuestOld::Instance) QuestOld::Instance->UpdateCounter();
  changed();
}

bool DailyTasksOld::GetReward(std::size_t place) {
  // A task that was paid has status Success, which canBePaid refuses, so pressing again pays
  // nothing.
  if (place >= taskList_.size() || !taskList_[place].canBePaid()) return false;
  pay(taskList_[place]);
  return true;
}

void DailyTasksOld::pay(const DailyTask& task) {
  GameManager::Instance->SaveGold(GameManager::Instance->gold() + static_cast<float>(task.reward));
  GameAnaliticsManager::count(GameAnaliticsManager::gold_earned, task.reward);
  paid(task.reward);
  // Looked up by the value of all its fields, because the task of an advert is a copy. If the list
  // was replaced meanwhile, the gold is paid and no entry is marked.
  if (const auto listed = std::ranges::find(taskList_, task); listed != taskList_.end())
    listed->status = DailyTaskStatus::Success;
  SaveDailyTasksList();
}

void DailyTasksOld::watchAdvertFor(std::size_t place) {
  if (!AdManager::Instance || place >= taskList_.size() || !taskList_[place].isOpen()) return;
  if (!GameManager::IsInternetAvailable()) return NoInternetConnectionPopup::show();
  logInfo("Выводим рекламу");
  // Set before the video is asked for, since onAdvertWatched takes its task from here.
  taskOfAdvert_ = taskList_[place];
  AdManager::Instance->ShowVideo(AdManager::RewardType::DailyTask);
}

void DailyTasksOld::onAdvertWatched(AdManager::RewardType type) {
  // The exchange empties taskOfAdvert_ before paying, so a second signal without a new advert pays
  // nothing.
  if (type == AdManager::RewardType::DailyTask && taskOfAdvert_) pay(*std::exchange(taskOfAdvert_, std::nullopt));
}
