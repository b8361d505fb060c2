#pragma once

#include <string>

#include "engine/core/per_run.h"
#include "game/tutorials/bag_tutorial.h"

// Shows on the first day at home how a chest is emptied, and how both windows close.
class NewArrowHomeController : public BagTutorial {
 public:
  static inline PerRun<Ref<NewArrowHomeController>> Instance;

  void ClickedTakeAllButton();
  void CleanAllInventoryHints(Object* obj, const std::string& methodName);

  void onCreate() override;  // begins to follow the player
  void onEnable() override;

 private:
  void bagShown() override;
  void bagHidden() override { clearHints(); }
};
