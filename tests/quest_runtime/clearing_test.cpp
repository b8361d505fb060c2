/*
 * Plays three quests of the scene "Clearing" through by warping the survivor from place to place
 * and tapping through the dialogue. The constructor enters the scene, and after restart() the test
 * has to call enter() again before it looks for objects or the journal. Progress is read from the
 * journal of "Player" and from what the scene shows.
 */
#include "engine/looks/model.h"
#include "engine/navigation/agent.h"
#include "engine/navigation/navigation.h"
#include "quest_runtime/journal.h"
#include "quest_runtime/quest_giver.h"
#include "quest_runtime/quest_settings.h"
#include "quest_runtime/windows/alert_window.h"
#include "tests/game_test.h"

namespace {

using namespace QuestRuntime;

class ClearingTest : public GameTest {
 protected:
  ClearingTest() { enter(); }

  void enter() {
    const SceneLoading loading = scenes().load("Clearing");
    advance(0.5);
    ASSERT_TRUE(loading.done() && !loading.failed());
  }

  void visit(const char* place) {
    const Vector3 there = navigation().nearest(findObject(place)->position(), 3).value();
    // The detour over (0, 0, -9) makes a second visit to the same place a new arrival, which the
    // two visits in a row to the carpenter rely on.
    for (const Vector3 stop : {Vector3(0, 0, -9), there}) {
      findObject("Survivor")->find<Agent>()->warp(stop);
      advance(0.2);
    }
  }

  // Listens until nobody has anything more to say.
  void hearOut() {
    // At most five taps, so a dialogue that stays open can't hang the test.
    for (int taps = 0; taps < 5 && dialogue().isVisible(); ++taps) dialogue().next();
  }

  DialogueWindow& dialogue() { return *findObject("Carpenter")->find<QuestGiver>()->dialogue; }
  static QuestState stateOf(const char* quest) {
    const Quest* found = Journal::find("Player")->quest(quest);
    return found ? found->state() : QuestState::WaitingToStart;
  }
};

TEST_F(ClearingTest, ThreeFavoursArePlayedThroughWithARestartHalfway) {
  visit("Carpenter");
  hearOut();
  visit("Wreck");
  EXPECT_EQ(stateOf("Clearing_Wreck"), QuestState::Successful);
  EXPECT_FALSE(QuestSettings::current().alerts().bodyText().empty());
  visit("Carpenter");
  hearOut();
  visit("Log 1");
  visit("Log 2");
  restart();
  enter();
  const Quest* logs = Journal::find("Player")->quest("Clearing_Logs");
  ASSERT_TRUE(logs);
  // Two logs were gathered before the restart, so the 2 has to come from what was saved.
  EXPECT_EQ(logs->counter("Logs")->value(), 2);
  visit("Log 3");
  EXPECT_EQ(stateOf("Clearing_Logs"), QuestState::Successful);
  visit("Carpenter");
  hearOut();
  visit("Carpenter");
  ASSERT_EQ(dialogue().buttons().size(), 1u);
  dialogue().press(0);
  EXPECT_EQ(stateOf("Clearing_Axe"), QuestState::Successful);
  EXPECT_EQ(findObject("Survivor")->find<Model>()->worn.at("hand_r"), "axe");
}

}  // namespace
