#pragma once

#include "game/events/theft/share_window.h"
#include "game/npcs/window_trigger.h"

class Image;
class Label;

namespace Corvane::Inventory {

// Where the raiders of the island get their share. They like food best and junk not at all, and pay in credits.
class RaiderShareLootUI : public ShareWindow {
 public:
  static inline PerRun<Ref<RaiderShareLootUI>> Instance;

  static int Evaluation(const InventoryItemBase& stack);
  int TotalSumExchange() const;
  static int GetLevelState(int coins);  // −1 for nothing
  int creditsFor(int coins) const;      // none for less than a share

  void ShareButtonCliked();
  void NotShareButtonCliked();
  void RepaintLayout() override;

  void onCreate() override;

  Ref<Label> creditsIncrease;
  Ref<Image> raiderFactionIcon;
  Ref<Translation> raiderFactionName;
  int maxReward = 470;
  int minReward = 270;
  int rewardStartCoinsValue = 4;
  float koef = 12.5f;  // credits for each further coin

  FIELDS(creditsIncrease, raiderFactionIcon, raiderFactionName, maxReward, minReward, rewardStartCoinsValue, koef)
  OPERATIONS(ShareButtonCliked, NotShareButtonCliked)

 private:
  void Analytics(int rewardSum, int totalCoins) const;
};

// Stands on their chief, and opens that window while a share is due.
class RaiderShareTrigger : public WindowTrigger {
 public:
  void ShowWindow() override;
};

}  // namespace Corvane::Inventory
