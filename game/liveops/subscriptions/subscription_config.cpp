/*
 * Picks the loot tables from which a subscription's rewards are drawn at a given tier. Gold and
 * the one-time items have a table for each tier, found through ToIndex, while the other categories
 * use one for all tiers. A missing table is passed on as null, and GetVisibleCategories leaves its
 * category out.
 */
#include "game/liveops/subscriptions/subscription_config.h"

#include <stdexcept>

#include "game/locations/loot_generator_settings.h"

namespace SubscriptionSystem {

namespace {

const LootGeneratorSettings* tableOfTier(const std::vector<SubscriptionConfig::Table>& tables, Tier tier) {
  const std::size_t index = SubscriptionTierUtils::ToIndex(tier);
  return index < tables.size() ? tables[index].get() : nullptr;
}

}  // namespace

std::size_t SubscriptionTierUtils::ToIndex(Tier tier) {
  if (tier == Tier::T0) return 0;
  if (tier < Tier::T1 || tier > Tier::T6)
    throw std::invalid_argument("Tier." + textOf(tier) + " is not a valid subscription tier");
  // Relies on the values of T1 to T6 being their places in the list.
  return static_cast<std::size_t>(tier);
}

SubscriptionConfig::DayTables SubscriptionConfig::dayTables(Tier tier) const {
  // Must keep the order of SubscriptionItemCategory, because GetVisibleCategories turns a place
  // straight into a category.
  return {Weapons.get(), Medicine.get(), Armors.get(), Resources.get(), Food.get(), tableOfTier(Gold, tier)};
}

const LootGeneratorSettings* SubscriptionConfig::oneTimeTable(Tier tier) const {
  return tableOfTier(OneTimeItems, tier);
}

std::vector<SubscriptionItemCategory> SubscriptionConfig::GetVisibleCategories(Tier tier) const {
  const DayTables tables = dayTables(tier);
  std::vector<SubscriptionItemCategory> visible;
  for (std::size_t place = 0; place < tables.size(); ++place) {
    if (tables[place]) visible.push_back(static_cast<SubscriptionItemCategory>(place));
  }
  return visible;
}

}  // namespace SubscriptionSystem
