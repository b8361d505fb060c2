#pragma once

#include <functional>
#include <string>
#include <vector>

#include "game/quest_scenes/scripts/script_table.h"

class QuestScript;

namespace QuestScripts {

// The messages by which that word moves the story on: what it sends, and the quests that it gives.
std::vector<std::string> debtsOf(const QuestScript& script, const Word& word);

// Plays the rows of a script, each from left to right: a test that fails ends its row, and a wait puts off the rest of
// it while the next rows go on. Meanwhile the place owes the quests whatever that rest would tell them.
class RowPlayer {
 public:
  enum class Debts { None, Kept };
  enum class Outcome { Failed, Held, Stopped };

  RowPlayer(QuestScript& script, Debts debts) : script_(script), debts_(debts) {}

  Outcome playAll(const Rows& rows) const;
  Outcome playFirst(const Rows& rows) const;  // that holds

 private:
  using Rest = Row::const_iterator;

  // A run through the rest of a row in which nothing happens and nothing waits.
  struct Rehearsal {
    std::vector<std::string> debts;
    std::vector<const Rows*> operations;  // each once, for one may come round to itself
  };

  Outcome play(const Row& row, Rest from) const;
  Outcome playWord(const Word& word) const;
  Outcome playOperations(const Word& word) const;
  Outcome playOtherwise(const Row& row) const;
  int timesHeld(const Word& test) const;
  void putOff(const Row& row, Rest wait) const;
  std::function<void()> promise(const Row& row, Rest from) const;

  QuestScript& script_;
  Debts debts_;
  bool repeats_ = true;  // a row is played once for each active node that it names
  Rehearsal* rehearsal_ = nullptr;
};

}  // namespace QuestScripts
