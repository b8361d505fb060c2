/*
 * Runs the season: picks it by content and clock, loads its stored progress, hands out tasks and
 * saves the result. load fills the members from the store and sets isNew_ when the progress has to
 * start over; followClock then calls beginAnew before handOutTasks may add anything. Rewards that
 * wait are stored with each save as plain items, so that they can still be sent after another
 * season has taken over.
 */
#include "game/liveops/season/battle_pass_controller.h"

#include <algorithm>

#include "engine/core/calendar.h"
#include "engine/storage/stored_settings.h"
#include "game/core/game_manager.h"
#include "game/core/saving/json_helper.h"
#include "game/core/saving/saved_game.h"
#include "game/core/saving/shared_values.h"
#include "game/core/saving/stored_record.h"
#include "game/inventory/items/item_database.h"
#include "game/liveops/every_day.h"
#include "game/liveops/season/season_values.h"

REGISTER(BattlePassController)

namespace {

constexpr int kFreeTasksEachDay = 2;
constexpr int kPremiumTasksEachDay = 1;

// What ClearSave deletes. SeasonValues::kBegun and kOwed are not among these: the first must
// outlast a season so that none begins twice, the second so that beginAnew can still send what is
// owed.
constexpr std::string_view kSeasonKeys[] = {SeasonValues::kLevel.key,
                                            SeasonValues::kPoints.key,
                                            SeasonValues::kTasks.key,
                                            SeasonValues::kTaken.key,
                                            Stored::kSeasonNumber.key,
                                            Stored::kSeasonStart.key,
                                            Stored::kSeasonEnd.key,
                                            SeasonValues::kPremium.key,
                                            SeasonValues::kTurn.end.key,
                                            SeasonValues::kStartWasTold.key,
                                            SeasonValues::kNearEndWasTold.key,
                                            SeasonValues::kEndWasTold.key,
                                            "BP_tasks_history",
                                            SeasonValues::kTurn.daysKey,
                                            SeasonValues::kMainLineIndex.key};

template <class T>
std::vector<T> storedList(const StoredValue<std::string>& list) {
  return readRecord(list.key, std::vector<T>(), JsonHelper::FromJson<T>);
}

BattlePassState stateByStoredDates() {
  const auto start = Stored::kSeasonStart.get();
  const auto end = Stored::kSeasonEnd.get();
  // Both dates are needed for any state but None. The moments of start and end themselves count as
  // Active.
  if (!start || !end) return BattlePassState::None;
  const DateTime now = localNow();
  return now < *start  ? BattlePassState::NotStartedYet
         : now <= *end ? BattlePassState::Active
                       : BattlePassState::Completed;
}

}  // namespace

BattlePassState BattlePassController::GetBattlePassState() const {
  return config ? stateByStoredDates() : BattlePassState::None;
}

SceneName BattlePassController::NeedShowBattlepassVillage() const {
  return config ? config->showBattlepassLocation : SceneName{};
}

void BattlePassController::ClearSave() {
  for (std::string_view key : kSeasonKeys) PlayerPrefsExtend::DeleteKey(key);
}

void BattlePassController::onCreate() {
  Instance = this;
  // Asked with the state of the moment, so tasks stop counting once the season is over, and
  // premium ones count just while BP_Premium is set.
  TaskList.mayCount = [this](const GameTasks::BaseGameTask& task) {
    return GetBattlePassState() == BattlePassState::Active && (!task.isPremium || BP_Premium);
  };
  TaskList.Counted.add(this, &BattlePassController::onCounted);
  // Read first, so that nothing unreadable is cleared away unseen.
  load();
  // Loaded again because the stored number, dates or progress have changed under what was just
  // read.
  if (beginSeasonOfContent()) load();
}

void BattlePassController::onStart() {
  start(EveryDay::watchClock([this] { followClock(); }));
}

void BattlePassController::followClock() {
  if (beginSeasonOfContent()) load();
  if (!config) return;
  // Comes before the tasks: beginAnew resets the step of the main line from which handOutTasks
  // starts. The flag is cleared by the exchange, so this happens once for each load that set it.
  if (std::exchange(isNew_, false)) beginAnew();
  if (GetBattlePassState() == BattlePassState::Active && !Stored::kFlagTutorial.get()) handOutTasks();
}

// Each begins once, however the clock is set, and none takes the place of one that the start-up parameters have
// brought before that is over.
bool BattlePassController::beginSeasonOfContent() {
  const auto term = BattlePassConfig::termAt(localNow());
  if (!term) return false;
  const std::string running = Stored::kSeasonNumber.get();
  const BattlePassState state = stateByStoredDates();
  // The right season is running and ends no later than it should, so there is nothing to change.
  if (running == term->number && state == BattlePassState::Active && Stored::kSeasonEnd.get() <= term->end)
    return false;

  auto begun = storedList<std::string>(SeasonValues::kBegun);
  const auto hasBegun = [&](const std::string& number) { return std::ranges::count(begun, number) > 0; };
  const bool isOver = state == BattlePassState::None || state == BattlePassState::Completed;
  // A season that is still running or ahead and isn't listed in begun did not come from this
  // method, and it keeps its place.
  if (!isOver && !hasBegun(running)) return false;

  // Of the one that runs already, only the dates are mended.
  if (running != term->number) {
    if (hasBegun(term->number)) return false;
    // The number is noted before the old progress is cleared, and from then on hasBegun refuses
    // this term if another one has run in between.
    begun.push_back(term->number);
    SeasonValues::kBegun.set(JsonHelper::ToJson(begun));
    ClearSave();
    Stored::kSeasonNumber.set(term->number);
    // Makes the next load set isNew_, which leads to beginAnew.
    Stored::kSeasonNeedsTasks.set(true);
  }
  // Reached by a new season and by one whose number already matches. If the latter was stored as
  // ending on 15 January and its term ends on the 10th, the end moves to the 10th and the progress
  // stays.
  Stored::kSeasonStart.set(term->start);
  Stored::kSeasonEnd.set(term->end);
  return true;
}

void BattlePassController::load() {
  const auto start = Stored::kSeasonStart.get();
  config = start ? BattlePassConfig::of(Stored::kSeasonNumber.get(), *start) : nullptr;
  battlePassType = config ? config->battlePassType : BattlePassType::None;
  BP_Premium = SeasonValues::kPremium.get();
  // Held between 0 and the number of levels, so a season that now has fewer levels can't leave him
  // above its last.
  BP_Level = std::clamp<int>(SeasonValues::kLevel.get(), 0, config ? std::ssize(config->levels) : 0);
  points_ = std::max(SeasonValues::kPoints.get(), 0);
  mainLineIndex_ = std::max(SeasonValues::kMainLineIndex.get(), 0);
  // Copied into memory here because save overwrites the stored list with what the current season
  // owes.
  owedAtLoad_ = storedList<DailyRewardSystem::DR_StackItem>(SeasonValues::kOwed);

  // Without the list of what was taken it has to begin anew: its levels would pay a second time.
  using Taken = std::optional<std::vector<SeasonReward>>;
  // The optional keeps a missing list apart from an empty one: empty means that nothing was taken
  // yet, missing sets isNew_.
  const Taken taken = readRecord(SeasonValues::kTaken.key, Taken(), JsonHelper::FromJson<SeasonReward>);
  taken_ = taken.value_or(std::vector<SeasonReward>());
  isNew_ = Stored::kSeasonNeedsTasks.get() || !taken;

  const auto records = storedList<DailyTasks::DailyTaskSaveData>(SeasonValues::kTasks);
  TaskList.clear();
  // A season that begins anew starts without tasks, and the empty list later makes handOutTasks
  // draw some.
  if (!config || isNew_) return;
  for (const auto* templates : {&config->mainLine, &config->dailyTasks, &config->premiumDailyTasks})
    TaskList.restore(records, *templates);
}

// What the season before it still owes goes to the mail first.
void BattlePassController::beginAnew() {
  for (const auto& stack : std::exchange(owedAtLoad_, {})) {
    // A stack with a count of 0 or less, or with an item that the database doesn't have, is put
    // aside instead of being sent.
    const bool isSound = stack.count > 0 && ItemManager::database()->item(int64_t{stack.idItem});
    isSound ? SendReward(stack) : storedSettings().keepAside(SeasonValues::kOwed.key, "it owes what there is not");
  }
  // Reset before save, which works out the owed rewards anew. BP_Premium is left as load read it.
  BP_Level = points_ = mainLineIndex_ = 0;
  taken_.clear();
  Stored::kSeasonNeedsTasks.set(false);
  save();
  SavedGame::askForSave();
}

void BattlePassController::handOutTasks() {
  // begins is called first because it also notes the day. Later on the same day tasks are handed
  // out just when the list is empty.
  if (!SeasonValues::kTurn.begins(localNow()) && !TaskList.empty()) return;
  // The step of the main line stays as far as it has come.
  const auto before = TaskList.records();
  TaskList.clear();
  if (const GameTasks::TaskTemplate* step = mainStep()) {
    // Restores from the old records with this one template, so the other tasks of the day before
    // don't come back. If no record fits the step, it is added fresh.
    TaskList.restore(before, {step, 1});
    if (TaskList.empty()) TaskList.addFirst(*step, GameManager::Instance->Tier());
  }
  TaskList.draw(config->dailyTasks, GameManager::Instance->Tier(), kFreeTasksEachDay);
  TaskList.draw(config->premiumDailyTasks, GameManager::Instance->Tier(), kPremiumTasksEachDay);
  save();
  SavedGame::askForSave();
}

void BattlePassController::save() {
  SeasonValues::kLevel.set(BP_Level);
  SeasonValues::kPoints.set(points_);
  SeasonValues::kPremium.set(BP_Premium);
  SeasonValues::kMainLineIndex.set(mainLineIndex_);
  SeasonValues::kTasks.set(JsonHelper::ToJson(TaskList.records()));
  SeasonValues::kTaken.set(JsonHelper::ToJson(taken_));
  std::vector<DailyRewardSystem::DR_StackItem> owed;
  // Each waiting reward is turned into its item and number now, so that paying it later doesn't
  // depend on the levels of this season.
  for (const SeasonReward reward : waitingRewards()) owed.push_back(stackOf(itemOf(reward)));
  SeasonValues::kOwed.set(JsonHelper::ToJson(owed));
  // Raised after everything is stored, so listeners that read the store find the new values.
  Changed();
}
