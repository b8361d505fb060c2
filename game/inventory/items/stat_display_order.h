/*
 * Ranks stats by name and sorts an item's list in place by that rank, lowest number first.
 */
#pragma once

#include <algorithm>
#include <vector>

#include "game/core/names/short_names.h"
#include "game/inventory/items/stat_decorator.h"

namespace Corvane::Inventory {

// The order in which an item tells its stats: what matters most in a fight first.
class StatDisplayOrder {
 public:
  static int GetPriority(const StatDecorator& decorator) {
    static constexpr std::pair<std::string_view, int> kPriorities[] = {
        {"Damage", 10},    {"Attack Speed", 20},   {"Attack Range", 30},     {"Magazine Capacity", 35},
        {"Armor", 40},     {"Movement Speed", 50}, {"RadiationDefense", 55}, {"GasDefense", 60},
        {"Durability", 90}};
    for (const auto& [name, priority] : kPriorities) {
      if (decorator.isOf(name)) return priority;
    }
    // Ranks behind every listed stat. The sort is stable, so unlisted stats keep their order among
    // themselves: Weight, Armor, Price rank 1000, 40, 1000 and become Armor, Weight, Price.
    return 1000;
  }

  static void SortInPlace(std::vector<StatDecorator>& stats) {
    std::stable_sort(stats.begin(), stats.end(),
                     [](const auto& one, const auto& other) { return GetPriority(one) < GetPriority(other); });
  }
};

}  // namespace Corvane::Inventory
