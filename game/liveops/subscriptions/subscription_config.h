#pragma once

#include <array>
#include <string>
#include <vector>

#include "engine/core/ref.h"
#include "engine/core/reflection.h"
#include "game/core/names/tier.h"

class LootGeneratorSettings;

namespace SubscriptionSystem {

constexpr const char* kWeeklyProduct = "subscription_weekly";
constexpr const char* kMonthlyProduct = "subscription_monthly";

constexpr int64_t kTicksPerSecond = 10'000'000;
constexpr int64_t kTicksPerHour = 3600 * kTicksPerSecond;
constexpr int64_t kTicksPerDay = 24 * kTicksPerHour;

ENUM(SubscriptionTerm, Weekly, Monthly)
// The places of the stacks within one day.
ENUM(SubscriptionItemCategory, Weapons, Medicines, Armors, Resources, Food, Gold)

constexpr int TermDays(SubscriptionTerm term) {
  return term == SubscriptionTerm::Monthly ? 30 : 7;
}

// One subscription of `content/store/subscriptions.json`: how long it runs, and what its parcels are drawn from.
struct SubscriptionConfig {
  using Table = Ref<LootGeneratorSettings>;
  using DayTables = std::array<const LootGeneratorSettings*, 6>;  // by category; any may be none

  int days() const { return TermDays(Term); }
  int64_t termTicks() const { return days() * kTicksPerDay; }
  DayTables dayTables(Tier tier) const;
  const LootGeneratorSettings* oneTimeTable(Tier tier) const;
  // Those that have a table.
  std::vector<SubscriptionItemCategory> GetVisibleCategories(Tier tier) const;

  SubscriptionTerm Term = SubscriptionTerm::Weekly;
  std::string ProductId;
  std::vector<Table> OneTimeItems, Gold;  // one for each tier, from T0 on
  Table Weapons, Medicine, Armors, Resources, Food;
  bool IncludesNoAds = false;

  FIELDS(Term, ProductId, OneTimeItems, Gold, Weapons, Medicine, Armors, Resources, Food, IncludesNoAds)
};

struct SubscriptionTierUtils {
  // A tier's place in a list of tables. One that no survivor can have raises std::invalid_argument.
  static std::size_t ToIndex(Tier tier);
};

}  // namespace SubscriptionSystem
