#pragma once

#include <string>

#include "engine/core/per_run.h"
#include "game/tutorials/bag_tutorial.h"

// Shows on the first day at home how a chest is emptied, and how both windows close. Whoever has no room for the one
// thing that he must have is shown how a chest is filled.
class NewArrowHomeController : public BagTutorial {
 public:
  static inline PerRun<Ref<NewArrowHomeController>> Instance;

  void ClickedTakeAllButton();
  void ClickedGiveAllButton();
  void CleanAllInventoryHints(Object* obj, const std::string& methodName);

  void onCreate() override;  // begins to follow the player
  void onEnable() override;
  void onDisable() override;

  Framework::Inventory::ItemName mustHave{};

  FIELDS(mustHave)

 private:
  void bagShown() override;
  void bagHidden() override { clearHints(); }
};
