#pragma once

#include "engine/core/component.h"
#include "engine/core/per_run.h"
#include "game/core/not_built.h"

namespace QuestRuntime {
class Quest;
}

// A trader who asks for one thing that lies in some location.
class TraderQuestsGiverBaseController : public Component {
 public:
  // Whether that is what he is waiting for.
  virtual bool IsFoundQuestItem(uint32_t item) const = 0;
  virtual int GetCurrentItemID() const { return -1; }
  virtual QuestRuntime::Quest* GetCurrentTraderQuest() const { return nullptr; }
  virtual bool QuestExist() const { return false; }
  virtual void OpenTaskWnd() { notBuilt("TraderQuestsGiverBaseController::OpenTaskWnd"); }
  virtual void OpenDialogWnd(const std::string&) { notBuilt("TraderQuestsGiverBaseController::OpenDialogWnd"); }
  virtual void OnLocalize() {}  // writes his offer anew
};

// The adventurer's errands.
class AdventurerGiverController : public TraderQuestsGiverBaseController {
 public:
  static inline PerRun<Ref<AdventurerGiverController>> Instance;
};

// Larson's errands.
class LarsonGiverController : public TraderQuestsGiverBaseController {
 public:
  static inline PerRun<Ref<LarsonGiverController>> Instance;
};

namespace Arena {

// Gives the tasks of the arena.
class ArenaQuestGiverController : public Component {
 public:
  static inline PerRun<Ref<ArenaQuestGiverController>> Instance;

  virtual int GetAmountSkipFor(const std::string& questID) const = 0;
};

}  // namespace Arena

// Johnny's fork in the road: he looks for the parts of a boat.
class JohnnyForkBoat2WayController {
 public:
  static bool IsQuestItem(uint32_t) {
    notBuilt("JohnnyForkBoat2WayController::IsQuestItem");
    return false;
  }
};
