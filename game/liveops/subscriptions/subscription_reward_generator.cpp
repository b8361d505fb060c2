/*
 * Draws item stacks by weight from a working copy of a table's entries. A drawn entry leaves the
 * copy and can't come again until the copy has run empty and is filled anew. A cycle keeps one
 * such pool for each table through all its days, while the one-time items use a single pool that
 * lasts for one call.
 */
#include "game/liveops/subscriptions/subscription_reward_generator.h"

#include <algorithm>

#include "engine/core/run.h"
#include "game/locations/loot_generator_settings.h"

namespace SubscriptionSystem {

namespace {

using Pool = std::vector<ItemSettings>;

// A minimum above the maximum is lowered to it, so 5 and 3 give 3. A maximum of 0 still gives one
// item.
int drawCount(const ItemSettings& entry) {
  const auto most = static_cast<float>(entry.StackSizeMax);
  const float drawn = dice().between(std::min(static_cast<float>(entry.StackSizeMin), most), most);
  return std::max(1, static_cast<int>(drawn));
}

// Takes one entry out of the pool, which is filled anew when it is empty.
DR_StackItem RollOne(Pool& pool, const LootGeneratorSettings* table) {
  if (pool.empty() && table) pool = table->LootItems;
  float total = 0;
  for (const ItemSettings& entry : pool) total += static_cast<float>(entry.DropWeight);
  // The draw below starts at 1, so a smaller total leaves it no range. This also ends the draw for
  // a pool that is still empty because there is no table.
  if (total < 1) return {};

  // With weights 2 and 3, a draw of 2.5 leaves 0.5 after the first entry and -2.5 after the
  // second, so the second is taken.
  float left = dice().between(1, total);
  const auto drawn = std::ranges::find_if(
      pool, [&left](const ItemSettings& entry) { return (left -= static_cast<float>(entry.DropWeight)) <= 0; });
  if (drawn == pool.end()) return {};
  // Copied first, because erasing ends the life of what the iterator points to.
  const ItemSettings entry = *drawn;
  pool.erase(drawn);
  if (!entry.DatabaseItem) return {};
  return {static_cast<int>(entry.DatabaseItem->ID()), drawCount(entry)};
}

}  // namespace

Cycle SubscriptionRewardGenerator::GenerateCycle(std::span<const LootGeneratorSettings* const> tables, int days) {
  if (tables.empty() || days < 1) return {};
  std::vector<Pool> pools(tables.size());
  Cycle cycle(static_cast<std::size_t>(days));
  for (SUB_DayReward& day : cycle) {
    for (std::size_t place = 0; place < tables.size(); ++place)
      day.Items.push_back(RollOne(pools[place], tables[place]));
  }
  return cycle;
}

Stacks SubscriptionRewardGenerator::GenerateOneTimeItems(const LootGeneratorSettings* table) {
  if (!table) return {};
  Stacks stacks;
  Pool pool;
  for (uint32_t draws = table->LootGroups.empty() ? 1 : table->LootGroups.front().GetCellsCount(); draws > 0; --draws) {
    if (const DR_StackItem stack = RollOne(pool, table); stack.idItem != 0) stacks.push_back(stack);
  }
  return stacks;
}

}  // namespace SubscriptionSystem
