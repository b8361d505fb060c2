#pragma once

#include "engine/core/component.h"

class Button;
class Label;
class Slider;

namespace Corvane::Inventory {

// One of the three rewards for spin points.
class RewardUI : public Component {
 public:
  void UpdateReward();

  int id = 0;
  Ref<Label> gold;
  Ref<Label> spinCounter;
  Ref<Button> takeButton;
  Ref<Object> frame;  // while it waits to be taken
  Ref<Object> taken;

  FIELDS(id, gold, spinCounter, takeButton, frame, taken)
};

// The window over the slot machine's with the points that his spins have earned.
class SpinRewardsUI : public Component {
 public:
  void OnRewardInfo();
  void OnTakeButton(int reward);

  Ref<Slider> progress;
  std::vector<Ref<RewardUI>> reward_items;
  Ref<Object> goldIcon;  // where the gold flies

  FIELDS(progress, reward_items, goldIcon)
  OPERATIONS(OnRewardInfo, OnTakeButton)
};

}  // namespace Corvane::Inventory
