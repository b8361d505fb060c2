#pragma once

#include "game/npcs/window_trigger.h"

namespace Corvane::Inventory {

struct Barter;

// Stands on somebody who trades things for things, and shows him in the window for that.
class BarterTrigger : public WindowTrigger {
 protected:
  void offer(const Barter& barter);
};

// The wandering trader, with his offer of the day.
class TraderTrigger : public BarterTrigger {
 public:
  void ShowWindow() override;
};

// For handing over what somebody has sent the survivor for. Its `uniqueName` says who: "Larson", "BattlePassVillage",
// or any other for the adventurer.
class QuestTrigger : public BarterTrigger {
 public:
  void ShowWindow() override { ShowWindow(-1, 1); }
  virtual void ShowWindow(int itemID, int amount);  // −1: nothing
};

// The wandering trader's offer again, to be laid out piece by piece.
class TraderTriggerC : public WindowTrigger {
 public:
  void ShowWindow() override;

  OPERATIONS(ShowWindow)
};

// The same for one recipe of the adventurer who gives tasks over the radio.
class QuestTriggerC : public WindowTrigger {
 public:
  void ShowWindow() override {}  // only with a recipe
  void ShowWindow(int blueprintID);
};

}  // namespace Corvane::Inventory
