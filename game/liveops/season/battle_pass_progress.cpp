/*
 * Turns finished tasks and purchases into levels, and levels into rewards that wait to be taken.
 * onCounted passes a task's points to addPoints, which trades them for levels through addLevels;
 * OnPurchase calls addLevels directly. Reaching a level gives nothing by itself: waitingRewards
 * works out what is due from the level, the premium line and taken_, and take or takeAll note a
 * reward there before SendReward hands it out.
 */
#include <algorithm>

#include "game/core/game_manager.h"
#include "game/core/saving/saved_game.h"
#include "game/core/saving/settings_extension.h"
#include "game/inventory/items/inventory_item_base.h"
#include "game/liveops/season/battle_pass_controller.h"
#include "game/liveops/tasks/task_widgets.h"
#include "game/npcs/purse.h"
#include "game/store/reward_delivery.h"

namespace {

// What the store sells of a season.
struct SeasonPack {
  std::string_view id;
  bool hasPremiumLine;
  int levels;
};

constexpr SeasonPack kSeasonPacks[] = {{"pack_130_1", true, 0}, {"pack_131_1", true, 10}, {"pack_132_1", false, 1}};

}  // namespace

const GameTasks::TaskTemplate* BattlePassController::mainStep() const {
  return mainLineIndex_ < std::ssize(config->mainLine) ? &config->mainLine[mainLineIndex_] : nullptr;
}

void BattlePassController::onCounted(GameTasks::BaseGameTask& task) {
  if (task.isActive()) return save();
  addPoints(task.written.points);
  announceDone(task);
  // Compared by address, so only the very template at mainLineIndex_ moves the main line on. The
  // index must grow after this test, and the task is not touched once it has been removed.
  if (&task.written == mainStep()) {
    TaskList.remove(task.written.id);
    ++mainLineIndex_;
    if (mainStep()) TaskList.addFirst(*mainStep(), GameManager::Instance->Tier());
  }
  save();
  SavedGame::askForSave();
}

void BattlePassController::addPoints(int points) {
  points_ += points;
  // Points left over carry on, so one task can bring several levels. With 90 points, 150 more, and
  // levels that need 100 and 120, both are reached and 20 remain. At the last level the loop stops
  // before it would read past the list.
  while (!isAtLastLevel() && points_ >= config->levels[BP_Level].points) {
    points_ -= config->levels[BP_Level].points;
    addLevels(1);
  }
}

void BattlePassController::addLevels(int levels) {
  // Ten levels bought at level 25 of 30 bring only five.
  BP_Level = std::min<int>(BP_Level + levels, std::ssize(config->levels));
}

std::vector<std::pair<ItemName, int>> BattlePassController::openDeliveries() const {
  std::vector<std::pair<ItemName, int>> open;
  for (const auto& task : TaskList) {
    const auto* delivery = dynamic_cast<const DailyTasks::DailyTaskDelivery*>(task.get());
    if (delivery && delivery->isActive() && TaskList.mayCount(*delivery))
      open.emplace_back(delivery->itemName, delivery->amountNeed - delivery->amountCurrent);
  }
  return open;
}

void BattlePassController::OnPurchase(const std::string& id) {
  // An order that is delivered at the start must not fall to the beginning of a new season.
  followClock();
  const auto* pack = std::ranges::find(kSeasonPacks, id, &SeasonPack::id);
  if (pack == std::end(kSeasonPacks) || !config) return;
  if (pack->hasPremiumLine) BP_Premium = true;
  addLevels(pack->levels);
  save();
  SavedGame::askForSave();
}

const StoreItem& BattlePassController::itemOf(SeasonReward reward) const {
  // Levels count from 1 and the list from 0; at() throws for a level outside it.
  const BattlePassConfig::Level& level = config->levels.at(reward.level - 1);
  return reward.isPremium ? level.premium : level.free;
}

RewardState BattlePassController::stateOf(SeasonReward reward) const {
  // Taken is tested first, so a reward once taken stays so whatever the premium line says.
  if (std::ranges::count(taken_, reward) > 0) return RewardState::Taken;
  if (reward.isPremium && !BP_Premium) return RewardState::NotOwned;
  return reward.level <= BP_Level ? RewardState::Waiting : RewardState::Ahead;
}

std::vector<SeasonReward> BattlePassController::waitingRewards() const {
  const int reached = BP_Level;
  const bool hasPremiumLine = BP_Premium;
  std::vector<SeasonReward> waiting;
  // Goes upwards, free before premium, so the front of the list is the lowest level with something
  // to take.
  for (int level = 1; level <= reached; ++level) {
    waiting.push_back({level, false});
    if (hasPremiumLine) waiting.push_back({level, true});
  }
  std::erase_if(waiting, [this](SeasonReward reward) { return std::ranges::count(taken_, reward) > 0; });
  return waiting;
}

bool BattlePassController::take(SeasonReward reward) {
  if (stateOf(reward) != RewardState::Waiting) return false;
  taken_.push_back(reward);
  SendReward(stackOf(itemOf(reward)));
  save();
  SavedGame::askForSave();
  return true;
}

void BattlePassController::takeAll() {
  // Must be gathered before taken_ grows, since it leaves out what is noted there.
  const std::vector<SeasonReward> waiting = waitingRewards();
  taken_.insert(taken_.end(), waiting.begin(), waiting.end());
  for (const SeasonReward reward : waiting) SendReward(stackOf(itemOf(reward)));
  save();
  SavedGame::askForSave();
}

void BattlePassController::SendReward(const DailyRewardSystem::DR_StackItem& item) {
  namespace Purse = Corvane::Inventory::Purse;
  const auto* kind = ItemManager::database()->item(int64_t{item.idItem});
  // An item that unlocks something only sets its flag, and its count plays no part. Money goes to
  // the purse, and the rest through RewardDelivery.
  if (kind && !kind->unlocks.empty()) return SettingsExtension::SetBool(kind->unlocks, true);
  if (const auto money = Purse::moneyIn(static_cast<ItemName>(item.idItem))) return Purse::receive(*money, item.count);
  RewardDelivery::Send(item);
}
