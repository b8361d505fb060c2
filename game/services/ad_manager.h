#pragma once

#include "engine/core/component.h"
#include "engine/core/per_run.h"

// Shows a short film, and pays for it when it was watched to its end. While there is none, buttons that ask for a film
// are grey.
class AdManager : public Component {
 public:
  MEMBER_ENUM(RewardType, SecretBox = 1, Energy, DailyTask, Craft, AddCoins4Ads, QuestReward, SlotMachine, LuckyBox)

  static inline PerRun<Ref<AdManager>> Instance;
  // After every reward. Boxes, shops, tasks and the slot machine pay theirs when they hear it.
  static inline PerRun<Event<RewardType>> Rewarded;

  void ShowVideo(RewardType rewardType);
  void Reward(RewardType rewardType);

  void onCreate() override { Instance = this; }

  int EnergyUnitPlus = 30;

  FIELDS(EnergyUnitPlus)
};
