#pragma once

#include <vector>

#include "game/core/records/dr_stack_item.h"

// Hands rewards to the survivor: gold, reanimators, double experience and subscriptions at once, everything else by
// mail.
class RewardDelivery {
 public:
  static void Send(const DailyRewardSystem::DR_StackItem& stackItem);
  static void SendAll(const std::vector<DailyRewardSystem::DR_StackItem>& rewards);
};
