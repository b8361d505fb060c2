#pragma once

#include "game/quests/journal_storage.h"
#include "quest_runtime/journal.h"

// The survivor's journal. It is part of every save, and knows the game's rules for quests that come, go or come back.
class PlayerJournal : public QuestRuntime::Journal {
 public:
  using Quest = QuestRuntime::Quest;

  Quest* add(const Quest* asset) override;
  void abandon(Quest* quest) override;
  Quest* RestartQuest(const Quest* quest);
  static bool mayAbandonYet(const Quest& quest);  // not in its first half hour

  void onCreate() override;

  std::string keyBase = JournalStorage::kUsualKeyBase;  // with the number of the slot, its key in the saved game

  FIELDS(keyBase)

 protected:
  bool accepts(const Quest& quest) const override;
  void onRestored() override;
};
