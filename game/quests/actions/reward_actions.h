#pragma once

#include <cstdint>
#include <vector>

#include "engine/core/per_run.h"
#include "game/core/names/short_names.h"
#include "game/inventory/items/item_enums.h"
#include "quest_runtime/action.h"
#include "quest_runtime/text.h"

// What quests pay with.

class LootLevelDependingSettings;

// One thing of a reward.
struct MailItemInfo {
  uint32_t ID = 0;
  uint32_t stackSize = 0;
  std::vector<WeaponModification> modificators;
  bool didNotFit = false;  // it was meant for the bag
};

// Money and boosts are his at once, things come by mail.
void deliver(const std::vector<MailItemInfo>& reward);

// Draws a reward for the survivor's tier, and delivers it.
class SendItemsByMailQuestAction : public QuestRuntime::Action {
 public:
  static inline PerRun<std::vector<MailItemInfo>> lastLoot;  // for the popup that shows it

  void run(QuestRuntime::Quest&) override;

  Ref<LootLevelDependingSettings> lootTable;

  FIELDS(lootTable)
};

// The same, with two more things on offer: one for gold, and one for watching an advert.
class SendLootByMailQuestAction : public QuestRuntime::Action {
 public:
  static inline PerRun<std::vector<MailItemInfo>> lastLoot, lastLootExtra, lastLootMoney;

  void run(QuestRuntime::Quest&) override;

  Ref<LootLevelDependingSettings> lootTable;
  Ref<LootLevelDependingSettings> premiumLootTable;  // the usual one, if left out

  FIELDS(lootTable, premiumLootTable)
};

// Gives or takes gold. It may leave him in debt.
class CoinsQuestAction : public QuestRuntime::Action {
 public:
  MEMBER_ENUM(Change, Add, Subtract)

  void run(QuestRuntime::Quest& quest) override;

  QuestRuntime::Number m_value;
  Change m_operation = Change::Add;

  FIELDS(m_value, m_operation)
};

// Teaches him a blueprint.
class LearnBlueprintQuestAction : public QuestRuntime::Action {
 public:
  void prepare(const QuestRuntime::Quest&, const QuestRuntime::Fault& fault) override;
  void run(QuestRuntime::Quest&) override;

  Ref<CraftingBlueprint> craftingBlueprint;

  FIELDS(craftingBlueprint)
};
