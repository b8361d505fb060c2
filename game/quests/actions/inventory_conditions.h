#pragma once

#include "game/core/names/short_names.h"
#include "game/inventory/items/item_name.h"
#include "quest_runtime/conditions.h"

// What quests wait for in the survivor's pockets: things, money, and how he is doing.

// Looks again after every change of the bag.
class BagCondition : public QuestRuntime::Condition {
 protected:
  void start(QuestRuntime::Quest& quest, QuestRuntime::Node& node) override;
  void stop() override;
  void setMetBy(float count, QuestRuntime::CountMode mode, const QuestRuntime::Number& wanted);

 private:
  std::vector<Ref<ItemCollectionBase>> m_collections;
};

// Met while a number that the survivor carries about is high or low enough.
class CarriedCondition : public BagCondition {
 public:
  QuestRuntime::CountMode mode = QuestRuntime::CountMode::AtLeast;
  QuestRuntime::Number value = 1;
  FIELDS(mode, value)

 protected:
  virtual float count() const = 0;
  void compare() override { setMetBy(count(), mode, value); }
};

// Waits for so many of one item.
class ItemCondition : public CarriedCondition {
 public:
  ItemName item{};
  FIELDS(item)

 protected:
  float count() const override;
};

// Several kinds of things, counted together.
class ItemsCondition : public CarriedCondition {
 public:
  std::vector<ItemName> items;
  FIELDS(items)

 protected:
  float count() const override;
};

// Money that lies in the bag. The survivor's gold is no such thing.
class CurrencyCondition : public CarriedCondition {
 public:
  void prepare(const QuestRuntime::Quest& quest, const QuestRuntime::Fault& fault) override;

  std::string currency;  // by its name for a single coin
  FIELDS(currency)

 protected:
  float count() const override;
};

// Waits for one of his stats to reach a value.
class StatCondition : public CarriedCondition {
 public:
  void prepare(const QuestRuntime::Quest& quest, const QuestRuntime::Fault& fault) override;

  std::string stat;
  FIELDS(stat)

 protected:
  void start(QuestRuntime::Quest& quest, QuestRuntime::Node& node) override;
  void stop() override;
  float count() const override;
};

// How many he has of these things together.
float countCarried(const std::vector<ItemName>& items);
