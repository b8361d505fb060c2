#pragma once

#include <span>

#include "game/liveops/subscriptions/subscription_saver.h"

class LootGeneratorSettings;

namespace SubscriptionSystem {

// Draws what a subscription brings. Nothing of a table comes a second time before all of it has come once.
struct SubscriptionRewardGenerator {
  // Each day gets one stack of each table; a missing table gives an empty one.
  static Cycle GenerateCycle(std::span<const LootGeneratorSettings* const> tables, int days);
  static Stacks GenerateOneTimeItems(const LootGeneratorSettings* table);
};

}  // namespace SubscriptionSystem
