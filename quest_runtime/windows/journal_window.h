#pragma once

#include "quest_runtime/journal.h"
#include "quest_runtime/windows/quest_window.h"

class ScrollView;

namespace QuestRuntime {

// The player's quests in a list, and what the selected one has to say.
class JournalWindow : public QuestWindow, public MessageListener {
 public:
  // Those that have a title: active ones first, then successful, failed and abandoned ones.
  virtual std::vector<Quest*> quests() const;
  Quest* selected() const { return selected_; }
  void select(Quest* quest);

  // What stands beside the list: the title, then the journal's texts of the selected quest.
  Contents details() const;
  // Whether there is a button to give up the selected quest.
  virtual bool offersAbandon() const;
  void abandon();
  void press(int button);  // of the details

  void show() override;
  void refresh() override;
  void onEnable() override;
  void onDisable() override;

  Ref<Journal> journal;   // the player's, unless another one shows itself here
  Ref<Quest> firstQuest;  // selected when the window opens
  Ref<ScrollView> questList;
  Ref<ScrollView> detailList;
  FIELDS(journal, questList, detailList)
  OPERATIONS(abandon, press)

 protected:
  // For the game to show more of a quest than the quest itself says.
  virtual void showList();
  virtual void showDetails();
  void OnMessage(const Message&) override { refreshSoon(); }
  void refreshSoon();

 private:
  Ref<Quest> selected_;
  bool refreshes_ = false;
};

}  // namespace QuestRuntime
