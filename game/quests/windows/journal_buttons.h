#pragma once

#include <string>

#include "engine/core/component.h"

class Image;
class Label;
class QuestButtonTimer;
class QuestJournalWindow;
namespace QuestRuntime {
class Quest;
}

// One quest in the journal's list.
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

// Completes a quest for gold.
class ButtonSkipQuest : public Component {
 public:
  // It is seen only for a quest that has a price.
  void offer(const QuestRuntime::Quest& quest);
  void SkipQuest();

  void onCreate() override;

  Ref<Label> countCoinsText;
  std::string questID;
  int price = 0;
  Ref<QuestJournalWindow> journalUI;  // the one that it stands in

  FIELDS(countCoinsText)
  OPERATIONS(SkipQuest)
};

// A button of the journal that leads to the store, where that sells anything.
class OpenShopFromQuestJournal : public Component {
 public:
  void OpenStore();

  OPERATIONS(OpenStore)
};
