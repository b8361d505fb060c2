#pragma once

#include "quest_runtime/journal.h"
#include "tests/game/whole_game/random_player.h"

// A game that a random player plays, with books kept of some keepsakes: nothing in it gives or takes them, so there
// have to be as many as the test has given, wherever he has put them and whenever the game is killed.
// ASHMOOR_SEED gives other games, and ASHMOOR_TELL tells every deed.
class WholeGame : public RandomPlayer, public testing::WithParamInterface<int> {
 protected:
  explicit WholeGame(int level = 0);

  void play(int deeds);
  void audit();    // what would lie on the disk if the game were saved now
  void endGame();  // in one of several ways, and starts it again

  static QuestRuntime::Journal& journal() { return *QuestRuntime::Journal::find(QuestRuntime::kPlayer); }
  static bool mayBeRenewed(const std::string& key);  // a record of a place that does not wait for him

  bool keepsBooks = true;

 private:
  void keepKeepsakesOutOfTheWorld();
  void getKeepsakes();
  bool isDear(ItemName kind) const override;
  void onReceived(ItemName kind, int amount) override;
  void beforePlaceLoads() override { audit(); }
  void beforeTimePasses() override;

  static std::string belongings();  // all that he has on him or in the mail, and how far he has come

  std::map<std::string, int> lastFound_;  // by record
  std::set<std::string> leftLongAgo_;
  int onlyOnes_ = 0;  // of what a quest gives only once
  int lostSinceStart_ = 0;
  bool wasSearched_ = false;  // by the guards of the prison: what they keep
};
