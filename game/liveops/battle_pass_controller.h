#pragma once

#include "engine/core/component.h"
#include "engine/core/per_run.h"
#include "game/core/names/battle_pass_type.h"

enum class SceneName : int;

ENUM(BattlePassState, None, NotStartedYet, Active, Completed)

// The season: its tasks, levels and rewards.
class BattlePassController : public Component {
 public:
  static inline PerRun<Ref<BattlePassController>> Instance;

  virtual BattlePassState GetBattlePassState() = 0;
  virtual void ShowUI() = 0;
  virtual SceneName NeedShowBattlepassVillage() = 0;  // the scene of this season's village
  virtual bool isNeedShowBattlePassStartPopup() = 0;
  virtual bool isNeedShowBPBeforeEndPopup() = 0;
  virtual bool isNeedShowBPEndPopup() = 0;
  virtual void ShowBattlePassStartPopup() = 0;
  virtual void OnPurchase(const std::string& id) = 0;  // the premium line, or levels

  // Forgets everything about the season before a new one begins.
  static void ClearSave();

  BattlePassType battlePassType = BattlePassType::None;
  int BP_Level = 0;
};
