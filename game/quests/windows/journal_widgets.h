#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"
#include "game/npcs/quest_deal_item_base.h"
#include "game/quests/quest_utilities.h"

// The parts that the journal is made of.

class Image;
class Label;
class QuestButtonTimer;

// One quest in the list.
class QuestNameButton : public Component {
 public:
  // `mark` is the icon of its kind.
  void show(const QuestRuntime::Quest& quest, const std::string& mark, bool isSelected);

  Ref<Label> title;
  Ref<Image> icon;
  Ref<Image> kind;
  Ref<QuestButtonTimer> timer;

  FIELDS(title, icon, kind, timer)
};

// A strip of things: those that a quest asks for, or those that it pays with.
class QuestItemsJournalController : public Component {
 public:
  // With "3/5" where a number is asked for.
  void ToDisplayQuestItems(const std::vector<QuestUtilities::JournalItem>& list);
  void DisplayQuestItems(const std::vector<QuestDealItemBase>& questItems);
  // What the quest is sure to give when it succeeds.
  void showRewardOf(const QuestRuntime::Quest& quest);
  bool isEmpty() const { return object().children().empty(); }

  Ref<Object> prefab;

  FIELDS(prefab)

 private:
  void addItem(uint32_t item, const std::string& count);
  Object& addCell(const std::string& icon, const std::string& count);
};

// Completes a quest for gold.
class ButtonSkipQuest : public Component {
 public:
  // It is seen only for a quest that has a price.
  void offer(const QuestRuntime::Quest& quest);
  void SkipQuest();

  Ref<Label> countCoinsText;

  FIELDS(countCoinsText)
  OPERATIONS(SkipQuest)

 private:
  std::string questID;
  int price = 0;
};

// A button of the journal that leads to the store.
class OpenShopFromQuestJournal : public Component {
 public:
  void OpenStore();

  OPERATIONS(OpenStore)
};
