/*
 * Checks which quest MiniQuestsController gives next, depending on stored progress and on the
 * quests already finished. arriveWithController sets up the controller with small quests of its
 * own, succeed finishes one by hand, and each further call of CheckRunQuest makes the controller
 * choose again.
 */
#include "game/quests/controller/mini_quests_controller.h"

#include <gtest/gtest.h>

#include "game/core/player/player_quests.h"
#include "game/locations/location_exit.h"
#include "tests/location_test.h"

namespace {

class MiniQuestsTest : public LocationTest {
 protected:
  // The quests wait on a Manual condition, so they stay active until succeed sets their state.
  // Their files are written before beginWith, whose controller refers to them.
  MiniQuestsController& arriveWithController() {
    for (const std::string id : {"Oldest", "NewMain_RepairCarpentry", "Second", "AtHome", "Story"})
      content("quests/" + id + ".json",
              R"({ "nodes": [{ "id": "Wait", "conditions": [{ "Manual": {} }], "next": [] }] })");
    beginWith(R"({ "name": "Older", "MiniQuestsController": { "questDatabase": "Story",
      "startingQuestsList": [{ "quest": "quests/Oldest" }],
      "startingQuestsNewList": [{ "quest": "quests/NewMain_RepairCarpentry" }, { "quest": "quests/Second" }],
      "startingQuestsNewHomeList": [{ "quest": "quests/AtHome" }], "mainQuestsList": [{ "quest": "quests/Story" }] } })");
    // A known start for the stored progress, so that a test sets only the value it is about.
    Stored::kTutorialVersion.set(0);
    Stored::kFlagTutorialHome.set(false);
    Stored::kNewTutorial.set(false);
    return *MiniQuestsController::Instance;
  }

  static void succeed(const std::string& id) { playerQuest(id)->setState(QuestRuntime::QuestState::Successful); }
};

TEST_F(MiniQuestsTest, TheOldestTutorialLeadsToTheStoryOnceHeHasBeenOut) {
  MiniQuestsController& older = arriveWithController();
  EXPECT_TRUE(older.CheckRunQuest(SceneName::Home));
  ASSERT_TRUE(isQuestActive("Oldest"));
  succeed("Oldest");
  // The finished tutorial alone does not bring the story: the flag of the first exit must be false
  // too, and the controller must be asked again.
  older.CheckRunQuest(SceneName::Home);
  EXPECT_FALSE(playerQuest("Story"));
  LocationExit::kIsHomeLocationFirstExit.set(false);
  older.CheckRunQuest(SceneName::Home);
  EXPECT_TRUE(isQuestActive("Story"));
}

TEST_F(MiniQuestsTest, TheSecondTutorialSkipsASoundBenchAndEndsWithItsEventOnce) {
  MiniQuestsController& older = arriveWithController();
  // This flag makes the controller take the second list instead of the oldest one.
  Stored::kNewTutorial.set(true);
  older.CheckRunQuest(SceneName::Home);
  // One call goes through two quests: the repair is closed as successful, since the bench needs
  // none, and the next in the list starts.
  EXPECT_TRUE(isQuestSuccessful("NewMain_RepairCarpentry"));
  ASSERT_TRUE(isQuestActive("Second"));
  succeed("Second");
  older.CheckRunQuest(SceneName::Home);
  ASSERT_TRUE(isQuestActive("New_Main_08_FallPoint"));
  succeed("New_Main_08_FallPoint");
  // Asked once more, the controller must leave the finished event as it is and not start it anew.
  older.CheckRunQuest(SceneName::Home);
  EXPECT_TRUE(isQuestSuccessful("New_Main_08_FallPoint"));
}

TEST_F(MiniQuestsTest, BeyondTheBridgeTheBadSignalComesBeforeAnyEvent) {
  MiniQuestsController& older = arriveWithController();
  // The same call on the same map gives nothing until the bridge is stored as repaired.
  EXPECT_FALSE(older.CheckRuntEventQuests(SceneName::MapScene));
  Stored::kBridgeRepaired.set(1);
  EXPECT_TRUE(older.CheckRuntEventQuests(SceneName::MapScene));
  EXPECT_TRUE(isQuestActive("BadSignal"));
}

}  // namespace
