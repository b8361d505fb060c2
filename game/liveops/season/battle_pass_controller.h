#pragma once

#include <utility>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/per_run.h"
#include "game/core/saving/hidden_number.h"
#include "game/liveops/reward_widgets.h"
#include "game/liveops/season/battle_pass_config.h"
#include "game/liveops/tasks/task_set.h"

ENUM(BattlePassState, None, NotStartedYet, Active, Completed)

// One reward of a season, by where it stands.
struct SeasonReward {
  bool operator==(const SeasonReward&) const = default;

  int level = 0;  // from 1
  bool isPremium = false;

  FIELDS(level, isPremium)
};

// The season: its tasks bring points, points bring levels, and each level has a free and a premium reward.
// One class, one source per topic: its days, its progress, its popups.
class BattlePassController : public Component {
 public:
  static inline PerRun<Ref<BattlePassController>> Instance;

  BattlePassState GetBattlePassState() const;
  SceneName NeedShowBattlepassVillage() const;
  // Forgets everything about the season before a new one begins, but for what it still owes.
  static void ClearSave();

  int points() const { return points_; }  // towards the next level
  bool isAtLastLevel() const { return BP_Level >= std::ssize(config->levels); }
  // What the village's chief still waits for, and how much of it.
  std::vector<std::pair<ItemName, int>> openDeliveries() const;
  void OnPurchase(const std::string& id);  // the premium line, or levels

  const StoreItem& itemOf(SeasonReward reward) const;
  RewardState stateOf(SeasonReward reward) const;
  std::vector<SeasonReward> waitingRewards() const;
  bool take(SeasonReward reward);
  void takeAll();
  static void SendReward(const DailyRewardSystem::DR_StackItem& item);

  void ShowUI();
  bool isNeedShowBattlePassStartPopup() const;
  bool isNeedShowBPBeforeEndPopup() const;
  bool isNeedShowBPEndPopup() const;
  void ShowBattlePassStartPopup();  // whichever of the three is due

  void onCreate() override;
  void onStart() override;

  Ref<BattlePassConfig> config;  // none before the first season
  BattlePassType battlePassType = BattlePassType::None;
  HiddenNumber<int> BP_Level;
  HiddenNumber<bool> BP_Premium;
  GameTasks::TaskSet TaskList;  // the step of the main line, then today's
  Event<> Changed;

 private:
  void followClock();
  static bool beginSeasonOfContent();
  void load();
  void beginAnew();
  void handOutTasks();

  void onCounted(GameTasks::BaseGameTask& task);
  const GameTasks::TaskTemplate* mainStep() const;
  void addPoints(int points);
  void addLevels(int levels);
  void save();

  bool isNew_ = false;  // until there is a mail for what the last one owes
  int points_ = 0;
  int mainLineIndex_ = 0;
  std::vector<SeasonReward> taken_;
  std::vector<DailyRewardSystem::DR_StackItem> owedAtLoad_;
};
