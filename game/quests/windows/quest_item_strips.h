#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"
#include "game/inventory/items/quest_deal_item_base.h"
#include "game/quests/quest_utilities.h"

class LayoutHint;

// The things that a quest asks for, each in a cell with "3/5". A strip is filled after it is shown, and is empty while
// it is hidden.
class QuestItemsJournalController : public Component {
 public:
  void ToDisplayQuestItems(const std::vector<QuestUtilities::JournalItem>& list);
  // In larger cells, for the order of somebody who deals. `parentLE` is the room that holds the strip.
  void DisplayQuestItems(const std::vector<QuestDealItemBase>& questItems, const std::string& parentName,
                         LayoutHint& parentLE);

  void onDisable() override;

  Ref<Object> prefab;

  FIELDS(prefab)

 private:
  Object& AddParent(const std::string& parentName);
  static void FillDataQuestItem(const QuestDealItemBase& questItem, Object& cell);
};

// What a quest is sure to give when it succeeds. Without anything to show, it is hidden with its caption.
class QuestRewardStrip : public Component {
 public:
  void showRewardOf(const QuestRuntime::Quest* quest);

  Ref<Object> prefab;
  Ref<Object> cells;

  FIELDS(prefab, cells)
};
