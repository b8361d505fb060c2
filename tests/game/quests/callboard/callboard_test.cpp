/*
 * Plays the notice board from the drawing of its notices to the end of a quest taken from it. The
 * fixture writes three small quests and a board configuration, then starts the game anew at a
 * chosen level. The wall clock and the quest states outlast such a restart, so a test moves the
 * clock or sets a state first and comes home afterwards to see what the board makes of it. The
 * last test stands apart and checks the double click listener.
 */
#include "game/quests/callboard/callboard_controller.h"

#include <set>

#include "engine/widgets/controls/control.h"
#include "engine/widgets/controls/paged_list.h"
#include "engine/widgets/label.h"
#include "engine/widgets/translation.h"
#include "game/core/player/player_quests.h"
#include "game/core/saving/shared_values.h"
#include "game/quests/callboard/callboard_ui.h"
#include "game/services/player_rating_manager.h"
#include "game/ui/hud/status.h"
#include "quest_runtime/journal.h"
#include "quest_runtime/library.h"
#include "tests/location_test.h"

namespace {

using std::chrono::hours;

class CallboardTest : public LocationTest {
 protected:
  // Writes the quests before the board that names them, then comes home at level 12. Each quest
  // waits on a manual condition, so it stays open until a test sets its state.
  void hang(const std::string& notices) {
    for (const char* id : {"Well", "Roof", "Fence"}) {
      content(fmt::format("quests/{}.json", id),
              R"({ "title": "T", "labels": ["Callboard"], "nodes": [{ "id": "Do", "conditions": [{ "Manual": {} }], "ends": "successful" }] })");
    }
    content("board/Test.json", R"({ "class": "CallboardConfiguration", "announcementsList": [)" + notices + "] }");
    comeHome(12);
  }

  // Stores the level after the restart and before the scene is built, so the board meets it from
  // its first moment.
  void comeHome(float level) {
    restart();
    hasStory = true;
    Stored::kLevel.set(level);
    beginWith(R"({ "template": "World/NoticeBoard", "CallboardController": { "config": "board/Test" } })");
    advance(1);
  }

  static CallboardController& board() { return *CallboardController::Instance; }
  // Returns a set, so that two draws compare equal whatever order the notices hang in.
  static std::set<std::string> pinned() {
    std::set<std::string> ids;
    for (const Announcement* notice : board().pinned()) ids.insert(notice->questId);
    return ids;
  }
  // Gives an empty text when the list has no first page.
  static std::string shownText() {
    const Object* page = board().callboardUI->scrollSnap->page(0);
    return page ? page->find<AnnouncementPanel>()->DescriptionText->text() : "";
  }
};

constexpr const char* kThree =
    R"({ "questId": "Well", "descriptionLocKey": "A" }, { "questId": "Roof", "descriptionLocKey": "A" }, { "questId": "Fence", "descriptionLocKey": "A" })";

TEST_F(CallboardTest, TwoNoticesHangThereForADayAndOneIsDoneAtATime) {
  hang(kThree);
  const auto first = pinned();
  ASSERT_EQ(first.size(), 2u);
  // 23 of the 24 hours are gone, so the same two notices must hang and 3600 seconds remain. The
  // tolerance of 10 covers the time spent on coming home.
  time().setWall(time().wall() + hours(23));
  comeHome(12);
  EXPECT_EQ(pinned(), first);
  EXPECT_NEAR(board().NextTimeRefreshTasks(), 3600, 10);

  board().Show();
  EXPECT_EQ(board().callboardUI->scrollSnap->count(), 2);
  board().StartQuest();
  ASSERT_EQ(board().GetCountActiveQuests(), 1);
  EXPECT_FALSE(board().callboardUI->callboardCanvas->active());
  // While a quest from the board is active there is no countdown, and -1 says so.
  EXPECT_EQ(board().NextTimeRefreshTasks(), -1);
  EXPECT_FALSE(board().take(*pinned().begin())) << "one thing at a time";

  // The test does not know which of the two was started. The one that he has in his journal is the
  // one; with two ids in the set, the first and the last are all there are.
  const std::string done = playerQuest(*first.begin()) ? *first.begin() : *first.rbegin();
  playerQuest(done)->setState(QuestRuntime::QuestState::Successful);
  EXPECT_EQ(pinned().size(), 1u) << "what he has taken is off the board";
  EXPECT_FALSE(board().take(done));

  // 23 and 2 hours make 25, which is past the day, so the board is full again.
  time().setWall(time().wall() + hours(2));
  comeHome(12);
  EXPECT_EQ(pinned().size(), 2u);
}

TEST_F(CallboardTest, HeIsCalledBackForNewNoticesWhereverHeHasLeft) {
  constexpr int kNewNotices = 310;
  hang(kThree);
  _Game::Scripts::RatingSystem::PlayerRatingManager::CountClosed.set(1);
  go("MapScene");
  run().pause(true);
  ASSERT_TRUE(services().notifications->pending().contains(kNewNotices));
  // The notices were drawn a moment ago, so nearly the whole day is still to wait.
  EXPECT_NEAR(services().notifications->pending().at(kNewNotices).delay, 24 * 3600, 60);
}

TEST_F(CallboardTest, WhatHeHasTakenWithTheTrackerRolledUpIsWhatItTellsNext) {
  hang(kThree);
  Status::Instance->HideTrackQuestHUDPanel();
  frame();
  board().Show();
  board().callboardUI->StartQuest();
  frame();
  // The panel was hidden when the quest was taken and is shown only now, so the choice of the tab
  // must not get lost in between.
  Status::Instance->ShowTrackQuestHUDPanel();
  advance(0.1);
  EXPECT_TRUE(findObject("CallboardTab")->find<Toggle>()->isOn());
  EXPECT_TRUE(findObject("CallboardPages"));
}

TEST_F(CallboardTest, OnlyWhatHeMayDoIsDrawn) {
  // At level 12 none may hang: Well needs 13, Roof waits for Fence, and the second notice of Fence
  // asks for 99, which bars the first one as well.
  hang(R"({ "questId": "Well", "heroLVL": 13 }, { "questId": "Roof", "startAfterQuestSuccessful": "quests/Fence" },
          { "questId": "Fence", "runOnce": true }, { "questId": "Fence", "heroLVL": 99 })");
  EXPECT_TRUE(pinned().empty()) << "what forbids one notice of a quest forbids the other, too";
  board().Show();
  EXPECT_FALSE(board().callboardUI->ButtonAgree->isInteractive());

  giveQuest(QuestRuntime::findQuest("Fence"));
  playerQuest("Fence")->setState(QuestRuntime::QuestState::Successful);
  // The clock has not moved since the empty draw, yet the board must draw again. Level 13 opens
  // Well, and the finished Fence opens Roof.
  comeHome(13);
  EXPECT_EQ(pinned(), (std::set<std::string>{"Roof", "Well"})) << "the day before has found nothing";
  // A failed Fence no longer opens Roof, so a new draw can be told from the old one.
  playerQuest("Fence")->setState(QuestRuntime::QuestState::Failed);
  // 50 hours back and 24 forward end 26 hours before the last draw. Waiting for a day to pass
  // since that draw would not be over yet, so the board has to cope with a draw that lies in the
  // future.
  for (const int later : {-50, 24}) {
    time().setWall(time().wall() + hours(later));
    comeHome(13);
  }
  EXPECT_EQ(pinned(), std::set<std::string>{"Well"}) << "the clock was wrong before";

  // Below level 10 the page names that level, and starting the quest does nothing.
  comeHome(9);
  board().Show();
  EXPECT_NE(shownText().find("10"), std::string::npos);
  board().StartQuest();
  EXPECT_EQ(board().GetCountActiveQuests(), 0);
  EXPECT_EQ(board().NextTimeRefreshTasks(), -1);
}

TEST_F(CallboardTest, TwoQuickTapsAreOneDoubleTap) {
  // The double click changes the term of a label, which makes it visible to the test.
  content("templates/Page.json", R"json({ "button": "", "children": [{ "name": "Said", "label": "", "Translation": {} }],
           "ButtonDoubleClickListener": { "onDoubleClick": "Said.setTerm(Twice)" } })json");
  auto* listener = place<ButtonDoubleClickListener>("Page");
  auto* button = listener->object().find<Button>();
  const auto* said = listener->object().findBelow<Translation>();
  button->tap();
  // Half a second is too long for a pair, while 0.3 seconds is short enough. The second tap must
  // therefore count as the first of a new pair.
  advance(0.5f);
  button->tap();
  EXPECT_NE(said->term(), "Twice");
  advance(0.3f);
  button->tap();
  EXPECT_EQ(said->term(), "Twice");
}

}  // namespace
