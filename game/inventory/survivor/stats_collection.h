#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "game/inventory/items/stat_decorator.h"
#include "game/inventory/survivor/stat.h"

namespace Framework::Inventory {

// The live stats of one character, by category and name, and the way in which items change them.
class StatsCollection : public Referable {
 public:
  using Stats = std::vector<std::shared_ptr<IStat>>;
  using Category = std::pair<std::string, Stats>;
  using Provider = std::function<std::vector<Category>()>;

  Event<IStat*> OnStatValueChanged;
  Event<IStat*> OnStatLevelChanged;
  std::vector<Provider> dataProviders;

  IStat* Get(const StatDefinition* definition) const;  // none when the character has no such stat
  IStat* Get(std::string_view category, std::string_view name) const;
  const Category* GetCategory(std::string_view category) const;
  bool ContainsCategory(std::string_view category) const { return GetCategory(category); }
  bool ContainsStat(std::string_view category, std::string_view name) const { return Get(category, name); }
  auto begin() const { return stats_.begin(); }
  auto end() const { return stats_.end(); }

  void Add(const std::string& category, std::shared_ptr<IStat> stat);
  bool Remove(std::string_view category, std::string_view name);
  void Clear();
  void Prepare();  // fills it again from its providers

  // What an item does: a multiplier of -1 takes it back.
  void Set(const StatDecorator& stat, float multiplier, bool fireEvents);
  void SetAll(const std::vector<StatDecorator>& stats, float multiplier, bool fireEvents);
  // The values alone, whatever their effects are.
  void ChangeAll(const std::vector<StatDecorator>& stats, float multiplier, bool fireEvents);

  void NotifyStatValueChanged(IStat* stat) { OnStatValueChanged(stat); }
  void NotifyStatLevelChanged(IStat* stat) { OnStatLevelChanged(stat); }

 private:
  Category* find(std::string_view category);

  std::vector<Category> stats_;  // in the order in which they came
};

}  // namespace Framework::Inventory
