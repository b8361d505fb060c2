#pragma once

#include "game/core/names/short_names.h"
#include "game/inventory/items/item_name.h"
#include "quest_runtime/action.h"

namespace Framework::Inventory {
class CurrencyDefinition;
}

// What quests give the survivor, and what they take from him.

// `Complete` gives only what he lacks of that amount: for what he may come back for as often as he likes.
ENUM(Handing, Give, Take, Complete)

// Base of all that gives or takes so much of something.
class HandingAction : public QuestRuntime::Action {
 public:
  void run(QuestRuntime::Quest& quest) override;
  virtual int amountIn(const QuestRuntime::Quest& quest) const { return amount.in(quest); }

  Handing change = Handing::Give;
  QuestRuntime::Number amount = 1;
  FIELDS(change, amount)

 protected:
  virtual void give(int number) = 0;
  virtual void take(int number) = 0;
};

// What does not fit into the bag comes by mail, but what a node gives again and again only once: the rest stays where
// it is. Of that he also gets no more than he lacks. A single thing to wear is put on where its place is free.
class ItemAction : public HandingAction {
 public:
  void run(QuestRuntime::Quest& quest) override;
  int amountIn(const QuestRuntime::Quest& quest) const override;

  ItemName item{};
  FIELDS(item)

 protected:
  void give(int number) override;
  void take(int number) override;
};

// Money of one kind.
class CurrencyAction : public HandingAction {
 public:
  void prepare(const QuestRuntime::Quest& quest, const QuestRuntime::Fault& fault) override;

  std::string currency;  // by its name for a single coin
  FIELDS(currency)

 protected:
  void give(int number) override;
  void take(int number) override;
};

// One of his stats, such as health or hunger.
class StatAction : public HandingAction {
 public:
  void prepare(const QuestRuntime::Quest& quest, const QuestRuntime::Fault& fault) override;

  std::string stat;
  FIELDS(stat)

 protected:
  void give(int number) override;
  void take(int number) override { give(-number); }
};

// Experience towards his next level. It is worth its way at any.
class ExperienceAction : public HandingAction {
 public:
  int amountIn(const QuestRuntime::Quest& quest) const override;

  float leastOfLevel = 0.05f;  // but at least this part of a level; less for what comes again and again
  FIELDS(leastOfLevel)

 protected:
  void give(int number) override;
  void take(int number) override { give(-number); }
};

// By its name for a single coin; none where there is no such money.
Framework::Inventory::CurrencyDefinition* findCurrency(std::string_view name);
