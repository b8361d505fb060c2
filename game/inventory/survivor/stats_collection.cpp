/*
 * Holds a character's stats in lists by category, finds them by a plain search, and turns item
 * decorators into calls on them. Add() hooks the collection to the value and level events of a
 * stat and passes them on as its own, so one listener here hears of the whole character; Remove()
 * and Clear() undo that before they let a stat go. Prepare() empties the collection and asks its
 * providers anew.
 */
#include "game/inventory/survivor/stats_collection.h"

#include <algorithm>

#include "engine/core/log.h"

namespace Framework::Inventory {

// The result points into stats_, so it holds only until a category is added or the collection is
// cleared.
StatsCollection::Category* StatsCollection::find(std::string_view category) {
  const auto found = std::find_if(stats_.begin(), stats_.end(), [&](const auto& one) { return one.first == category; });
  return found == stats_.end() ? nullptr : &*found;
}

const StatsCollection::Category* StatsCollection::GetCategory(std::string_view category) const {
  return const_cast<StatsCollection*>(this)->find(category);
}

IStat* StatsCollection::Get(const StatDefinition* definition) const {
  return definition ? Get(definition->category, definition->statName) : nullptr;
}

IStat* StatsCollection::Get(std::string_view category, std::string_view name) const {
  const Category* stats = GetCategory(category);
  if (!stats) return nullptr;
  for (const auto& stat : stats->second) {
    if (stat->definition()->statName == name) return stat.get();
  }
  return nullptr;
}

void StatsCollection::Add(const std::string& category, std::shared_ptr<IStat> stat) {
  Category* stats = find(category);
  if (!stats) stats = &stats_.emplace_back(category, Stats());
  if (std::count(stats->second.begin(), stats->second.end(), stat)) {
    logWarning(
        "Stat with same name already exists in this characterUI - {} will still be added. Use GetStat() == null to "
        "verify if it exists first.",
        stat->definition()->statName);
  }
  stat->OnValueChanged.add(this, &StatsCollection::NotifyStatValueChanged);
  stat->OnLevelChanged.add(this, &StatsCollection::NotifyStatLevelChanged);
  stats->second.push_back(std::move(stat));
}

bool StatsCollection::Remove(std::string_view category, std::string_view name) {
  IStat* stat = Get(category, name);
  if (!stat) return false;
  // Unhooked before the erase, which may drop the last hold on the stat. The category stays, even
  // if it is empty now.
  stat->OnValueChanged.remove(this);
  stat->OnLevelChanged.remove(this);
  Stats& stats = find(category)->second;
  stats.erase(std::find_if(stats.begin(), stats.end(), [&](const auto& one) { return one.get() == stat; }));
  return true;
}

void StatsCollection::Clear() {
  for (auto& [category, stats] : stats_) {
    for (const auto& stat : stats) {
      // Others may share these stats and change them later; still hooked, they would go on
      // reporting here.
      stat->OnValueChanged.remove(this);
      stat->OnLevelChanged.remove(this);
    }
  }
  stats_.clear();
}

void StatsCollection::Prepare() {
  Clear();
  for (const Provider& provide : dataProviders) {
    for (auto& [category, stats] : provide()) {
      for (auto& stat : stats) Add(category, stat);
    }
  }
}

void StatsCollection::Set(const StatDecorator& decorator, float multiplier, bool fireEvents) {
  IStat* stat = Get(decorator.stat);
  if (!stat) return;
  const float value = decorator.floatValue();
  // A factor of 1.2 on a value of 50 gives 10: Restore adds that, Decrease takes it off.
  const float share = stat->currentValue() * (value - 1);  // what a factor adds

  switch (decorator.actionEffect) {
    case ActionEffect::Add:
      if (decorator.isFactor) {
        // Factors add up instead of multiplying: two of 1.2 make 1.4. The value's own factor moves
        // along with that of the maximum, and a multiplier of -1 takes the same 0.2 off both.
        stat->ChangeFactorMax((value - 1) * multiplier, true, fireEvents);
      } else {
        stat->ChangeMaxValueRaw(value * multiplier, true, fireEvents);
      }
      break;
    case ActionEffect::AddExperience:
      if (decorator.isFactor) {
        // Here the factor multiplies all experience so far: 200 with 1.5 and a multiplier of 1
        // becomes 300.
        stat->SetExperience(stat->currentExperience() * value * multiplier, fireEvents);
      } else {
        stat->ChangeExperience(value * multiplier, fireEvents);
      }
      break;
    case ActionEffect::Restore:
      stat->ChangeCurrentValueRaw((decorator.isFactor ? share : value) * multiplier, fireEvents);
      break;
    case ActionEffect::Decrease:
      stat->ChangeCurrentValueRaw(-(decorator.isFactor ? share : value) * multiplier, fireEvents);
      break;
    default:
      logWarning("Action effect{} not found.", textOf(decorator.actionEffect));
  }
}

void StatsCollection::SetAll(const std::vector<StatDecorator>& stats, float multiplier, bool fireEvents) {
  // One after another, so a later factor reckons with the value that the earlier ones left.
  for (const StatDecorator& stat : stats) Set(stat, multiplier, fireEvents);
}

void StatsCollection::ChangeAll(const std::vector<StatDecorator>& stats, float multiplier, bool fireEvents) {
  for (const StatDecorator& decorator : stats) {
    // isFactor isn't looked at either: a value of 5 with a multiplier of 2 adds 10 to the raw
    // value.
    if (IStat* stat = Get(decorator.stat)) stat->ChangeCurrentValueRaw(decorator.floatValue() * multiplier, fireEvents);
  }
}

}  // namespace Framework::Inventory
