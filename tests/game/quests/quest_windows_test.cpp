/*
 * Plays quests through a running scene and checks what the player then sees: the tracker at the
 * edge of the screen, the journal, spoken alerts, reward popups and the notice board. A test
 * writes quest files as JSON, begins a scene, gives quests to the player's journal, lets simulated
 * time pass and reads the widgets. Content has to be written before the scene or template that
 * uses it is loaded. Widgets catch up with the journal as frames go by, so most checks follow a
 * frame or a few seconds of play. A restart followed by a new beginning shows what was kept in the
 * stored settings.
 */
#include <gmock/gmock.h>

#include <nlohmann/json.hpp>
#include <regex>
#include <set>

#include "engine/content/content.h"
#include "engine/content/content_files.h"
#include "engine/core/calendar.h"
#include "engine/faces/face.h"
#include "engine/widgets/controls/control.h"
#include "engine/widgets/controls/paged_list.h"
#include "engine/widgets/controls/scroll_view.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/core/event_manager.h"
#include "game/core/saving/game_saver.h"
#include "game/core/saving/utility_date_time.h"
#include "game/core/windows/input_manager.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/items/item_record.h"
#include "game/liveops/tasks/daily_tasks_ui.h"
#include "game/locations/save/hero_loot_manager.h"
#include "game/quest_scenes/dialogue_models_npc.h"
#include "game/quests/alert_controller.h"
#include "game/quests/quest_helpers.h"
#include "game/quests/tracker/active_quests_counter.h"
#include "game/quests/tracker/track_quest_group.h"
#include "game/quests/tracker/track_quest_hud_controller.h"
#include "game/quests/tracker/track_quest_panel.h"
#include "game/quests/tracker/track_quest_toggle.h"
#include "game/quests/windows/callboard_dynamic_content.h"
#include "game/quests/windows/journal_buttons.h"
#include "game/quests/windows/quest_alert_window.h"
#include "game/quests/windows/quest_countdown.h"
#include "game/quests/windows/quest_dialogue_window.h"
#include "game/quests/windows/quest_item_strips.h"
#include "game/quests/windows/quest_journal_window.h"
#include "game/quests/windows/reward_popups.h"
#include "game/quests/windows/speakers.h"
#include "game/store/item_cell.h"
#include "game/store/store_saver.h"
#include "game/ui/popups/exit_game.h"
#include "quest_runtime/library.h"
#include "quest_runtime/quest_series.h"
#include "quest_runtime/quest_settings.h"
#include "quest_runtime/windows/alert_window.h"
#include "quest_runtime/windows/journal_window.h"
#include "tests/location_test.h"

namespace {

using QuestRuntime::Quest;
using QuestRuntime::QuestState;

// Holds the shortcuts for tests that need a whole location with the journal and the tracker in it.
// They dereference what they look up, so a misspelt id or path crashes the test instead of failing
// an expectation.
class TrackerAndJournalTest : public LocationTest {
 protected:
  // A quest that waits for ever, with the members that the test gives it.
  void write(const std::string& id, const std::string& members) {
    // The single step has a manual condition, so the quest stays active until a test sets its
    // state. The step is called Success, which is why gates further down name it as
    // "Road/Success". The members are pasted in as raw JSON and must come without a trailing
    // comma.
    content("quests/" + id + ".json",
            R"({ "title": "T", )" + members +
                R"(, "nodes": [{ "id": "Success", "conditions": [{ "Manual": {} }], "ends": "successful" }] })");
  }
  static QuestRuntime::Journal& journal() { return *QuestsController::Instance->questJournal; }
  // Takes the bare id, even if the file lies in a subfolder, as with OperationDistiller. The frame
  // after adding lets the tracker and the actions of the first step react before the quest is
  // returned.
  Quest& give(const std::string& id) {
    QuestsController::Instance->AddQuest(QuestRuntime::findQuest(id));
    frame();
    return *journal().quest(id);
  }
  // Inactive objects are searched too, because many tests ask whether a tab or page is hidden, and
  // a plain search could miss just those.
  static Object& widget(const std::string& path) { return *findObject(path, Inactive::Include); }
  // Reads the page that is selected in the group, not the first one, so the answer changes when
  // the player or the tracker turns the page.
  static std::string tracked(const std::string& pages) {
    const auto& list = *widget(pages).find<TrackQuestGroup>()->dynamicContent->scrollSnap;
    return list.page(list.selected())->find<TrackQuestPanel>()->DescriptionText->text();
  }
  static float gold() { return GameManager::Instance->gold(); }
};

TEST_F(TrackerAndJournalTest, TheTrackerCountsAlongAndRemembersWhatWasSeen) {
  // The line break in the text comes out as a space in the tracker: with 2 pieces of wood in the
  // bag it reads "Wood 2/5".
  write("Road",
        R"("labels": ["Main"], "texts": { "active": { "hud": ["Wood\n{InventoryItemCount_Resources_Wood}/5"] } })");
  // There is no tracker text here, so the tracker falls back on the journal's texts and takes the
  // last of them, "Errand". The quest below has no texts at all, and its title stands in.
  write("Errand", R"("labels": ["Side", "Craft"], "texts": { "active": { "journal": ["First", "Errand"] } })");
  write("Other", R"("labels": ["Side"])");
  beginWith();
  give("Road");
  InventoryManager::AddItem(ItemRecord{.ID = static_cast<int>(ItemName::Resources_Wood), .amount = 2}.create());
  frame();
  EXPECT_EQ(tracked("MainPages"), "Wood 2/5");
  EXPECT_TRUE(widget("QuestButton/imageGlow").active());
  EXPECT_FALSE(widget("CallboardTab").active());

  give("Errand");
  give("Other");
  EXPECT_EQ(tracked("SidePages"), "Errand");
  EXPECT_EQ(widget("SideTab").find<TrackQuestToggle>()->counterText->text(), "2");
  // Neither side quest has been looked at yet, and the glow on their tab has to survive the
  // restart to tell him so.
  restart();
  beginWith();
  EXPECT_TRUE(widget("SideTab/questGlow").active());
  // Opening the tab shows Errand, and turning the page shows Other. Both have then been seen, so
  // after the next restart the glow is gone while the chosen tab and page are kept.
  widget("SideTab").find<Toggle>()->setOn(true);
  frame();
  widget("SidePages").find<TrackQuestGroup>()->dynamicContent->turnPage();

  restart();
  beginWith();
  EXPECT_FALSE(widget("SideTab/questGlow").active());
  EXPECT_TRUE(widget("SidePages").active());
  EXPECT_THAT(tracked("SidePages"), testing::HasSubstr(">T<"));
  // Road is still in the journal, so there is a main page to fall back on once the side tab has
  // run empty.
  for (const char* id : {"Errand", "Other"}) journal().remove(id);
  frame();
  EXPECT_TRUE(widget("MainPages").active()) << "an empty tab gives way";
}

TEST_F(TrackerAndJournalTest, TheTrackerTurnsToATaskOfThePlaceUnlessHisOwnHasAStepThere) {
  write("Road", R"("labels": ["Main"])");
  write("Errand", R"("labels": ["Side"])");
  write("Other", R"("labels": ["Side"])");
  // This quest names the place of its step itself, whereas the others get a place through a gated
  // object in the scene.
  content("quests/Far.json", R"({ "title": "T", "labels": ["Side"], "nodes": [
    { "id": "Go", "at": "LevelJungleEasy", "conditions": [{ "Manual": {} }], "ends": "successful" }] })");
  // An object whose gate names a step of a quest gives that quest something to do in the scene.
  // This is how the test moves a step into or out of the place without touching the quest files.
  const std::string stepOfRoad = R"({ "template": "story/Mark", "StoryGate": { "during": ["Road/Success"] } })";
  const std::string stepOfOther = R"({ "template": "story/Mark", "StoryGate": { "during": ["Other/Success"] } })";
  const auto shown = [] { return TrackQuestHUDController::Instance->openGroup()->shown(); };
  // Leaves the place and enters it again with other things in it. The four seconds give the
  // tracker time to turn by itself before it is read.
  const auto shownAmong = [&](const std::string& things) {
    restart();
    beginWith(things);
    advance(4);
    return shown();
  };
  beginWith();
  for (const char* id : {"Road", "Errand", "Other", "Far"}) give(id);
  advance(4);
  EXPECT_EQ(shown(), "Road");

  EXPECT_EQ(shownAmong(stepOfOther), "Other");
  std::map<std::string, std::string> saved;
  // The settings are copied while the tracker shows Other on account of the place. The copy has to
  // be made before the next visit, which turns the tracker back and may store that.
  for (const std::string& key : storedSettings().keysOf<std::string>()) saved[key] = storedSettings().getText(key);
  EXPECT_EQ(shownAmong(""), "Road") << "on his way he sees his own again";
  // Puts back the settings from the moment before that visit, as if he had quit while the tracker
  // was on Other. His own quest, Road, must still be known from them.
  restart([&] {
    for (const auto& [key, text] : saved) storedSettings().setText(key, text);
  });
  beginWith();
  advance(4);
  EXPECT_EQ(shown(), "Road") << "also when he has quit in that place";
  write("Favour", R"("labels": ["Side"])");
  restart();
  beginWith(R"({ "template": "story/Mark", "StoryGate": { "during": ["Favour/Success"] } })");
  // A new quest with a step in this very scene draws the tracker without a restart, and its end
  // releases it again.
  give("Favour");
  advance(4);
  EXPECT_EQ(shown(), "Favour");
  journal().quest("Favour")->setState(QuestState::Successful);
  advance(4);
  EXPECT_EQ(shown(), "Road") << "nothing is left to do here";

  // Turning by hand makes Errand his own choice. The tracker leaves it for Other while that has a
  // step in the scene and comes back to it afterwards, though neither is a main quest.
  TrackQuestHUDController::Instance->turnTo("Errand");
  EXPECT_EQ(shownAmong(stepOfOther), "Other");
  EXPECT_EQ(shownAmong(""), "Errand") << "also where both are side tasks";
  TrackQuestHUDController::Instance->turnTo("Other");
  // Road is a main quest with a step here as well, but his own choice wins as long as it too has
  // something to do in this place.
  EXPECT_EQ(shownAmong(stepOfRoad + "," + stepOfOther), "Other") << "it has a step here, too";

  TrackQuestHUDController::Instance->turnTo("Far");
  ASSERT_EQ(shown(), "Far");
  // The gate names the quest Far as a whole and none of its steps, so it does not count as a step
  // here. Other, whose step is named, takes the tracker.
  EXPECT_EQ(shownAmong(R"({ "name": "Farewell", "StoryGate": { "during": ["Far"] } },)" + stepOfOther), "Other")
      << "his own goes on elsewhere, though somebody here knows of it";

  // No gated object is placed this time. The step of Far names this level as its place, and that
  // is enough to draw the tracker away from Road.
  TrackQuestHUDController::Instance->turnTo("Road");
  restart();
  begin("LevelJungleEasy");
  advance(4);
  EXPECT_EQ(shown(), "Far") << "it goes on here";
}

// Road and Other both have a step in the scene, Errand has none. The test separates a turn away
// from a quest that he has not been shown yet from a turn away from one that he has.
TEST_F(TrackerAndJournalTest, AfterATaskOfThePlaceTheTrackerTurnsToTheNextOneThere) {
  write("Road", R"("labels": ["Main"])");
  write("Errand", R"("labels": ["Side"])");
  write("Other", R"("labels": ["Side"])");
  const auto shown = [] { return TrackQuestHUDController::Instance->openGroup()->shown(); };
  beginWith(R"({ "template": "story/Mark", "StoryGate": { "during": ["Road/Success"] } },
    { "template": "story/Mark", "StoryGate": { "during": ["Other/Success"] } })");
  for (const char* id : {"Errand", "Other", "Road"}) give(id);
  TrackQuestHUDController::Instance->turnTo("Other");
  advance(4);
  ASSERT_EQ(shown(), "Other");
  playerQuest("Other")->setState(QuestState::Successful);
  // Errand has no step here, and Road has not had its turn, so the tracker overrules this first
  // choice. Once Road has been shown, the same call a few lines on is respected.
  TrackQuestHUDController::Instance->turnTo("Errand");
  advance(4);
  EXPECT_EQ(shown(), "Road") << "he is done with the first, and has not seen this one yet";
  TrackQuestHUDController::Instance->turnTo("Errand");
  advance(4);
  EXPECT_EQ(shown(), "Errand") << "he has turned away from it";
}

TEST_F(TrackerAndJournalTest, AfterAChapterOfTheMainRoadTheTrackerShowsTheNextOne) {
  for (const char* chapter : {"Road", "Onwards"}) write(chapter, R"("labels": ["Main"])");
  write("Errand", R"("labels": ["Side"])");
  const auto shown = [] { return TrackQuestHUDController::Instance->openGroup()->shown(); };
  beginWith(R"({ "template": "story/Mark", "StoryGate": { "during": ["Road/Success"] } })");
  for (const char* id : {"Road", "Errand"}) give(id);
  // Errand becomes his own choice, yet Road is shown because of its step in the scene. When Road
  // ends, the tracker does not go back to Errand but follows on to the newly given main quest,
  // although that has no step here.
  TrackQuestHUDController::Instance->turnTo("Errand");
  advance(4);
  ASSERT_EQ(shown(), "Road");
  playerQuest("Road")->setState(QuestState::Successful);
  give("Onwards");
  advance(4);
  EXPECT_EQ(shown(), "Onwards");
}

TEST_F(TrackerAndJournalTest, WhoWakesUpAtHomeIsShownWhereHisBagLies) {
  content("quests/Road.json", R"({ "title": "T", "labels": ["Main"], "nodes": [
    { "id": "Go", "at": "Home", "conditions": [{ "Manual": {} }], "ends": "successful" }] })");
  write("Errand", R"("labels": ["Side"])");
  // The bag is noted before the scene begins, so that he wakes up with it already lost. Its end
  // lies 1200 seconds ahead, far beyond the seconds that the test plays.
  HeroLootManager::noteBag(SceneName::LevelJungleMedium, trustedUtcNow() + TimeSpan::ofSeconds(1200), "Bag");
  begin("Home");
  give("Road");
  give("Errand");
  advance(5);
  const auto shown = [] { return TrackQuestHUDController::Instance->openGroup()->shown(); };
  // Road has a step at Home, where he is, and still the errand for the bag comes first.
  EXPECT_EQ(shown(), "Event_ReturnItems");
  HeroLootManager::noteBag(SceneName::LevelJungleMedium, trustedUtcNow() + TimeSpan::ofSeconds(1200), "Other bag");
  go("LevelJungleMedium");
  // With two bags out, two quests share one id. Ending the first leaves the tracker on the same
  // id, now for the second bag; ending that one leads back to Road.
  for (const char* next : {"Event_ReturnItems", "Road"}) {
    advance(4);
    EXPECT_EQ(shown(), "Event_ReturnItems");
    for (Quest* quest : playerJournal()->quests()) {
      // The journal may hold a finished quest with this id next to an active one, so the search
      // goes by id and state. The break ends one quest per round, without which both bags would be
      // done at once.
      if (quest->id != "Event_ReturnItems" || quest->state() != QuestState::Active) continue;
      quest->setState(QuestState::Successful);
      break;
    }
    advance(4);
    EXPECT_EQ(shown(), next);
  }
}

TEST_F(TrackerAndJournalTest, SkippingTakesGoldOnlyForAQuestThatItEnds) {
  write("JohnnyBoat2WayAdditional1", R"("labels": ["Side"])");
  beginWith();
  Quest& quest = give("JohnnyBoat2WayAdditional1");
  journal().showWindow();
  auto& skip = *findFirst<ButtonSkipQuest>();
  // Nine is one short of the price of 10, which shows in the sum below: 25 before and 15 after.
  GameManager::Instance->SaveGold(9);
  skip.SkipQuest();
  EXPECT_EQ(quest.state(), QuestState::Active);
  GameManager::Instance->SaveGold(25);
  // The first call ends the quest and takes 10. The second finds it already over and must not take
  // another 10, which would leave 5.
  skip.SkipQuest();
  skip.SkipQuest();
  EXPECT_EQ(quest.state(), QuestState::Successful);
  EXPECT_EQ(gold(), 15);
}

TEST_F(TrackerAndJournalTest, WhoLacksGoldInTheJournalIsToldWhereItIsEarned) {
  write("JohnnyBoat2WayAdditional1", R"("labels": ["Side"])");
  beginWith();
  const Quest& quest = give("JohnnyBoat2WayAdditional1");
  GameManager::Instance->SaveGold(9);
  journal().showWindow();
  // The failed skip leaves the quest active, closes the journal and opens the page of coins in its
  // place.
  findFirst<ButtonSkipQuest>()->SkipQuest();
  EXPECT_EQ(quest.state(), QuestState::Active);
  EXPECT_TRUE(findObject("CoinsPage/NoPurses"));
  EXPECT_FALSE(QuestRuntime::QuestWindow::isAnyVisible());
}

TEST_F(TrackerAndJournalTest, TalkAndRewardWaitForTheirTurnAndEachBonusIsPaidOnce) {
  // Two actions follow the success, first the words and then the delivery. The popup for the
  // delivery has to wait until the words have been tapped away.
  write("Paid", R"("actions": { "successful": [{ "Alert": { "contents": ["<Owen>Thanks"] } },
    { "SendLootByMailQuestAction": { "lootTable": "LevelDependingSettings/Provisions" } }] })");
  beginWith();
  auto& talk = QuestRuntime::QuestSettings::current().alerts();
  // An open journal holds the talk back. It stays queued and appears one frame after the journal
  // is closed.
  journal().showWindow();
  give("Paid").setState(QuestState::Successful);
  advance(1);
  EXPECT_FALSE(talk.isVisible());
  journal().hideWindow();
  frame();
  EXPECT_EQ(talk.speaker() + ": " + talk.bodyText(), "Owen: Thanks");
  EXPECT_FALSE(findFirst<ShowQuestRewardsToMail_Popup>());
  talk.next();
  advance(1);

  auto* popup = findFirst<ShowQuestRewardsToMail_Popup>();
  ASSERT_TRUE(popup);
  EXPECT_EQ(popup->items.size(), 3u);
  // Empties the mail of what the quest itself sent, so that the two mails counted below are just
  // the two bonuses.
  GameSaver::storeSaver->ClearMails();
  GameManager::Instance->SaveGold(60);
  // Each bonus is asked for twice and granted once: the purchase takes 25 from 60 and leaves 35,
  // where a second one would leave 10, and two mails arrive instead of four.
  for (int twice = 0; twice < 2; ++twice) {
    popup->OnClickBuyItemForGold();
    EventManager::TriggerEvent("ReclamaQuestReward");
  }
  EXPECT_EQ(gold(), 35);
  ASSERT_EQ(GameSaver::storeSaver->mails.size(), 2u);
  const Object& claimed = popup->additionalItemForGold->itemIcon->object();
  advance(1);
  EXPECT_GT(claimed.localScale().x, 1.2f) << "it pulses, though the game waits";
  advance(1.5);
  EXPECT_EQ(claimed.localScale(), kOne);
  popup->ClosePopup();
  advance(1);
  EXPECT_FALSE(findFirst<ShowQuestItemsToMail_Popup>()) << "a delivery is shown once";
}

TEST_F(TrackerAndJournalTest, ATabOfTheNoticeBoardComesAndGoesWithItsQuests) {
  // Two labels put the quest into two tabs, with a panel of its own in each.
  write("Notice", R"("labels": ["Callboard", "Side"])");
  beginWith();
  // The second round shows that the notice tab can come back after it has been hidden. The other
  // tabs stay in place even without quests and merely lose their counters.
  for (int time = 0; time < 2; ++time) {
    give("Notice");
    EXPECT_EQ(tracked("SidePages"), tracked("CallboardPages")) << "one panel in each tab that it fits";
    EXPECT_TRUE(widget("CallboardTab/questGlow").activeInScene());
    EXPECT_TRUE(widget("SidePages").active()) << "the main road has nothing to say";
    widget("CallboardTab").find<Toggle>()->setOn(true);
    EXPECT_TRUE(widget("CallboardPages").active());
    journal().remove("Notice");
    frame();
    EXPECT_FALSE(widget("CallboardTab").active() || widget("CallboardPages").active());
    for (const char* other : {"MainTab", "EventTab", "SideTab", "DailyTab"}) {
      EXPECT_TRUE(widget(other).activeInScene()) << other;
      EXPECT_FALSE(widget(other + std::string("/counterGameObject")).active()) << other;
    }
  }
}

TEST_F(TrackerAndJournalTest, ADailyTaskCountsBehindItsTabAndLeadsToItsPage) {
  content("daily/tasks.json",
          R"([{ "id": "Ropes", "taskType": "CraftItems", "item": "Resources_Rope", "amount": 5 }])");
  // Must be set before the scene begins, along with the task list, for the daily task to be there.
  hasNewDays = true;
  write("Road", R"("labels": ["Main"], "texts": { "active": { "hud": ["{InventoryItemCount_Resources_Wood}/5"] } })");
  beginWith();
  give("Road");
  advance(1);
  frame();
  auto& panel = *widget("DailyPages").findBelow<TrackDailyTaskQuestPanel>(Inactive::Include);
  EXPECT_EQ(panel.DescriptionText->text(), "Make: Rope 0/5");
  // The total takes in the daily task as well as the quest: one and one.
  EXPECT_EQ(widget("QuestCounterAll").find<Label>()->text(), "2");

  // The message names the deed, the item and the number, so 0 of 5 becomes 3 of 5.
  QuestRuntime::sendComposite(nullptr, "Craft:Resources_Rope:3");
  widget("DailyTab").find<Toggle>()->setOn(true);
  frame();
  EXPECT_EQ(panel.DescriptionText->text(), "Make: Rope 3/5");
  panel.object().find<Button>()->tap();
  frame();
  const auto& page = *widget("DailyTasksWindow").find<DailyTasks::DailyTasksUI>();
  EXPECT_EQ(page.heading->text(), "Make: Rope");
  EXPECT_TRUE(page.isRunning());
  EXPECT_FALSE(widget("TasksWindow").active());

  widget("Header/TaskButton").find<Toggle>()->setOn(true);
  advance(0.1f);
  // Road's text counts wood, and that one item makes one cell. More cells would mean that the page
  // was filled without being emptied first.
  EXPECT_EQ(widget("Needed/cells").children().size(), 1u) << "the page of quests is filled again";
}

// The robbery and the quest both start at the same moment. The countdown runs for 72 hours, so 10
// minutes in, 71 hours and 50 minutes are left, shown as 2d 23h 50m.
TEST_F(TrackerAndJournalTest, AbandoningAndWinningBackGoByTheCalendar) {
  write("Story/errands/OperationDistiller", R"("labels": ["Side"], "mayAbandon": true)");
  beginWith();
  give("OperationDistiller");
  UtilityDateTime::SetDateTimeToPrefs("ReturnStolenTimeStartModule", utcNow());
  auto& window = dynamic_cast<QuestJournalWindow&>(journal().window());
  const auto robbed = time().wall();
  const struct {
    int minutes;
    bool mayAbandon;
    // Below a day the text changes to hours, minutes and seconds, and below an hour the hours are
    // dropped. After the end it is empty and its panel is hidden. Giving up is refused after 10
    // minutes and allowed after 31.
    const char* left;
  } cases[] = {{10, false, "2d 23h 50m "},
               {31, true, "2d 23h 29m "},
               {71 * 60, true, "01:00:00 "},
               {71 * 60 + 30, true, "30:00 "},
               {72 * 60 + 1, true, ""}};
  for (const auto& [minutes, mayAbandon, left] : cases) {
    // Each case counts from the stored start and not from the case before. The window is shown
    // anew each time, so that it reads the clock again.
    time().setWall(robbed + std::chrono::minutes(minutes));
    window.show();
    EXPECT_EQ(window.abandonButton->active(), mayAbandon) << minutes;
    EXPECT_EQ(window.toRobberyLeftPanel->timeLeftText->text(), left);
    EXPECT_EQ(window.toRobberyLeftPanel->object().active(), *left != 0);
    window.hide();
  }
}

TEST_F(TrackerAndJournalTest, AQuestThatIsGivenUpLetsGoOfItsScene) {
  // The step blocks a scene by a message when it becomes active. Giving the quest up must undo
  // this, or the scene would stay blocked by a quest that nobody can finish.
  content("quests/Watch.json", R"({ "title": "T", "labels": ["Side"], "mayAbandon": true, "nodes": [
    { "id": "Stay", "conditions": [{ "Manual": {} }], "ends": "successful", "actions": { "active": [{ "Message": { "message": "BlockScene:Cave1" } }] } }] })");
  write("Road", R"("labels": ["Side"])");
  beginWith();
  give("Road");
  Quest& watch = give("Watch");
  EXPECT_EQ(Stored::kBlockedSceneName.get(), "Cave1");
  // A quest cannot be given up right after it was taken; an hour is long enough for the button to
  // be offered.
  time().setWall(time().wall() + std::chrono::hours(1));
  journal().showWindow();
  auto& window = dynamic_cast<QuestJournalWindow&>(journal().window());
  // Road is in the list too, so the quest to be given up has to be picked. The last check makes
  // sure that Road was left alone.
  window.select(&watch);
  frame();
  window.abandonButton->find<Button>()->tap();
  EXPECT_EQ(watch.state(), QuestState::Abandoned);
  EXPECT_EQ(Stored::kBlockedSceneName.get(), "");
  EXPECT_EQ(journal().quest("Road")->state(), QuestState::Active);
}

TEST_F(TrackerAndJournalTest, TheMainRoadStandsAtTheTopOfTheJournal) {
  for (const std::string kind : {"Side", "Main"}) {
    content("quests/" + kind + ".json",
            R"({ "title": ")" + kind + R"(", "labels": [")" + kind +
                R"("], "nodes": [{ "id": "Walk", "next": [], "conditions": [{ "Manual": {} }] }] })");
  }
  beginWith();
  // The side quest is given first, so the order of giving alone would put it on top.
  give("Side");
  give("Main");
  journal().showWindow();
  frame();
  const auto& list = *dynamic_cast<QuestJournalWindow&>(journal().window()).questList;
  EXPECT_EQ(list.content->object().findBelow<QuestNameButton>()->title->text(), "Main");
}

TEST_F(TrackerAndJournalTest, TheTasksOfOnePlaceStandTogetherUnderItsName) {
  // One and Three share a place but are given with Two between them, so the list has to gather
  // them under one heading.
  for (const auto& [id, place] : {std::pair("One", "Wasteland"), {"Two", "HospitalTutorial"}, {"Three", "Wasteland"}}) {
    content(std::string("quests/") + id + ".json", fmt::format(R"({{ "title": "{}", "labels": ["Side"],
      "nodes": [{{ "id": "Go", "at": "{}", "next": [], "conditions": [{{ "Manual": {{}} }}] }}] }})",
                                                               id, place));
  }
  write("Any", R"("labels": ["Side"])");
  write("Old", R"("labels": ["Side"])");
  beginWith();
  give("Old").setState(QuestState::Successful);
  for (const char* id : {"One", "Two", "Three", "Any"}) give(id);
  journal().showWindow();
  frame();
  std::string listed;
  const auto& list = *dynamic_cast<QuestJournalWindow&>(journal().window()).questList;
  // Headings and quests are siblings in the list. An entry without a quest button is a heading,
  // and its own label is read instead.
  for (const Object* entry : list.content->object().children()) {
    const auto* button = entry->find<QuestNameButton>();
    listed += (button ? button->title.get() : entry->find<Label>())->text() + " ";
  }
  // The first T is Any, which has no place and stands above the headings. The places follow by
  // their displayed names, Clinic before Wasteland, although a quest for Wasteland was given
  // first. The last T is Old, which is finished.
  EXPECT_EQ(listed, "T Clinic Two Wasteland One Three Past tasks T ");
}

TEST_F(TrackerAndJournalTest, TheJournalHoldsTheSurvivorStillButDoesNotOutlastThePlace) {
  beginWith();
  journal().showWindow();
  EXPECT_FALSE(InputManager::CanReceivePlayerInput());
  MenuExit::closeAllWindows();
  EXPECT_FALSE(journal().window().isVisible());
  EXPECT_TRUE(InputManager::CanReceivePlayerInput());
}

TEST_F(TrackerAndJournalTest, ANewLevelHasItsMomentBeforeAnybodySpeaks) {
  // The experience is enough for a new level, and its banner holds the words back. It is still up
  // after 1.5 seconds; after 3 it has gone and the talk has begun.
  write("Chat",
        R"("actions": { "active": [{ "Experience": { "amount": 900 } }, { "Alert": { "contents": ["<Owen>1"] } }] })");
  beginWith();
  give("Chat");
  auto& talk = QuestRuntime::QuestSettings::current().alerts();
  advance(1.5);
  EXPECT_TRUE(widget("levelBanner").active());
  EXPECT_FALSE(talk.isVisible());
  advance(1.5);
  EXPECT_FALSE(widget("levelBanner").active());
  EXPECT_TRUE(talk.isVisible());
}

TEST_F(TrackerAndJournalTest, TheBlowDuringWhichSomebodyBeginsToSpeakDoesNotInterruptHim) {
  write("Chat", R"("actions": { "active": [{ "Alert": { "contents": ["<Owen>1", "<Owen>2"] } }] })");
  beginWith();
  give("Chat");
  auto& talk = QuestRuntime::QuestSettings::current().alerts();
  ASSERT_TRUE(happensWithin(3, [&] { return talk.isVisible(); }));
  // The first press comes half a second after the talk appears and is ignored, so the text is
  // still "1". The second press comes later and moves on to "2". The key is released in between so
  // that it counts as a new press.
  for (const char* text : {"1", "2"}) {
    advance(0.5);
    input().pressKey(Key::Space);
    advance(0.1);
    input().releaseKey(Key::Space);
    EXPECT_EQ(talk.bodyText(), text);
  }
}

TEST_F(TrackerAndJournalTest, NobodySpeaksWhileSomebodyIsUponHim) {
  write("Chat", R"("actions": { "active": [{ "Alert": { "contents": ["<Owen>1"] } }] })");
  beginWith(R"({ "template": "Enemies/Walker", "name": "Walker", "position": [1.5, 0, 0] })");
  auto* hero = PlayerMainCharacterController::Instance.get();
  // Without an enemy that is really after him, the silence checked below would prove nothing.
  ASSERT_TRUE(happensWithin(3, [&] { return hero->HuntingEnemiesCount > 0; }));
  hero->Attack(true, true);
  advance(0.2);
  hero->StopAttack();  // he steps out of the way
  give("Chat");
  const auto& talk = QuestRuntime::QuestSettings::current().alerts();
  advance(3);
  EXPECT_FALSE(talk.isVisible());
  // Nothing but the enemy's death is changed here, so the talk that follows must have been waiting
  // for it.
  findObject("Walker")->find<BaseCharacterController>()->Die();
  EXPECT_TRUE(happensWithin(3, [&] { return talk.isVisible(); }));
}

TEST_F(TrackerAndJournalTest, SpeakersTakeTurnsAtTheirSides) {
  write("Chat", R"("actions": { "active": [{ "Alert": { "contents": [
    "<Hero>1", "<Owen>2", { "Body": { "name": "<Ghost><Jill>", "text": "3" } }, "<Owen>4", "5"] } }] })");
  beginWith();
  give("Chat");
  auto& talk = dynamic_cast<QuestAlertWindow&>(QuestRuntime::QuestSettings::current().alerts());
  // Each row holds the name above the text, who stands on the left and on the right, and how solid
  // the right one is. Hero speaks from the right and Owen from the left; the silent side keeps its
  // last speaker. The ghost marker makes Jill half transparent, and she stays so while Owen
  // speaks. A line without a marker clears the name and the left side.
  const struct {
    const char *name, *left, *right;
    float opacityOnTheRight;
  } lines[] = {{"You", "", "Hero", 1},
               {"Owen", "Owen", "Hero", 1},
               {"Jill", "Owen", "Jill", 0.5f},
               {"Owen", "Owen", "Jill", 0.5f},
               {"", "", "Jill", 0.5f}};
  for (const auto& [name, left, right, opacity] : lines) {
    advance(0.5f);
    EXPECT_EQ(talk.line->headerText->text(), name);
    EXPECT_EQ(talk.leftSide->speaker() + "|" + talk.rightSide->speaker(), std::string(left) + "|" + right);
    EXPECT_EQ(talk.rightSide->colour().a, opacity);
    talk.next();
  }
  // After the last line the talk closes, and the right side, which had kept Jill until then, is
  // cleared too.
  advance(1);
  EXPECT_EQ(talk.rightSide->speaker(), "");
}

// Needs no location, since alerts can be queued without a scene around them.
class AlertsTest : public GameTest {
 protected:
  // Taps through all that waits.
  std::vector<std::string> hearOut() {
    std::vector<std::string> said;
    // Notes each line before tapping it away, then waits 0.6 seconds for the next to come up. If
    // nothing is queued, the result is empty.
    for (auto& talk = QuestRuntime::QuestSettings::current().alerts(); !talk.isIdle(); advance(0.6f)) {
      said.push_back(talk.speaker() + ":" + talk.bodyText());
      talk.next();
    }
    return said;
  }
};

TEST_F(AlertsTest, EmptyKeysAreLeftOutAndAMarkerNamesTheSpeaker) {
  QuestGraphHelper::ShowAllert(std::string());
  // Of four entries two are empty and vanish. The marker in front becomes the speaker and is cut
  // from the text, while the tag for bold type is no speaker and stays in the text.
  QuestGraphHelper::ShowAllert(std::vector<std::string>{"", "<Owen>Quests/Good", "<b>Bold</b>", ""});
  EXPECT_THAT(hearOut(), testing::ElementsAre("Owen:Good", ":<b>Bold</b>"));
}

TEST_F(AlertsTest, LarsonIntroducesHimselfOnceAndGreetsOnceAVisit) {
  content("templates/Larson.json",
          R"({ "AlertController": { "NameNPC": "Larson", "greetingMessageArray": ["First", "Again"] } })");
  // Each visit places a new controller. The second call within a visit stays silent, but that he
  // has introduced himself is remembered from one controller to the next. The alerts queue up and
  // are heard out at the end.
  for (int visit = 0; visit < 2; ++visit) {
    auto* larson = place<AlertController>("Larson");
    larson->LarsonAlert();
    larson->LarsonAlert();
  }
  EXPECT_THAT(hearOut(), testing::ElementsAre(":First", ":Again"));
}

// Whom the player sees speaking when there is nothing but small talk.
void findTalkers(const nlohmann::json& content, std::set<std::string>& names) {
  // Plain values end the recursion. For an object the loop below goes through its values, so
  // people nested at any depth are found.
  if (!content.is_structured()) return;
  if (content.is_object() && content.contains("StoryPerson")) {
    const nlohmann::json& person = content["StoryPerson"];
    // Both members are needed: without small talk he is not collected here, and the name is read
    // unconditionally below. A separate speaking name takes precedence over it.
    if (person.contains("smallTalk") && person.contains("npcName"))
      names.insert(person.value("speaksAs", person["npcName"].get<std::string>()));
  }
  for (const nlohmann::json& part : content) findTalkers(part, names);
}

TEST_F(GameTest, WhoeverSpeaksOrComesAlongInAQuestHasAModelAndAName) {
  std::set<std::string> speakers;
  const auto files = ContentFiles::ofTheGame();
  for (const std::string& file : files->all()) {
    // The last argument of the parser lets the files contain comments, which it would otherwise
    // reject.
    if (file.starts_with("templates/story/") || file.starts_with("scenes/"))
      findTalkers(nlohmann::json::parse(*files->read(file), nullptr, true, true), speakers);
  }
  // Finds a marker in angle brackets, or the name of a giver or companion. Only one of the two
  // groups takes part in a match and the other is empty, so joining them below gives the name
  // either way.
  const std::regex marker(R"re("<(\w+)>|"(?:giver|npc_LocalizationNameKey)": "(\w+)")re");
  for (const QuestRuntime::Quest* quest : loadAssets<QuestRuntime::Quest>("quests")) {
    const std::string text = loadText(quest->path() + ".json").value_or("");
    for (std::sregex_iterator found(text.begin(), text.end(), marker), end; found != end; ++found)
      speakers.insert(found->str(1) + found->str(2));
  }
  // These markers do not stand for persons and have to go before the check for a face and a name.
  for (const char* other : {"QuestStart", "QuestEnd", "Ghost"}) speakers.erase(other);
  // If the search above found nothing, the loop below would pass without checking anybody. These
  // known names guard against that.
  EXPECT_THAT(speakers, testing::IsSupersetOf({"Owen", "Deckhand", "Finch"}));
  for (const std::string& who : speakers) {
    EXPECT_TRUE(parseEnum<TypeCharacter>(who) && loadAsset<Face>("DialogueModels/" + who)) << who;
    EXPECT_NE(localisation().textOr(nameTermOf(who), ""), "") << who;
  }
}

TEST_F(TrackerAndJournalTest, EveryStepFitsTheTrackerAndEveryTitleTheList) {
  // This quest is only there so that the tracker has a panel and the journal an entry. Both serve
  // as measures into which the texts of the real quests are put one after another.
  write("Road", R"("labels": ["Main"])");
  beginWith();
  give("Road");
  journal().showWindow();
  const auto expectFits = [](Label& label, const QuestRuntime::Text& text) {
    // The names of placeholders are much longer than the numbers that replace them, so each is
    // measured as "20": "{InventoryItemCount_Resources_Wood}/5" becomes "20/5".
    label.setText(std::regex_replace(text.raw(), std::regex(R"(\{[^}]*\})"), "20"));
    EXPECT_FALSE(label.isCutOff()) << label.text();
  };
  for (const std::string language : {"English", "Русский"}) {
    localisation().setLanguage(language);
    frame();
    auto& panel = *widget("MainPages").findBelow<TrackQuestPanel>();
    auto& entry = *widget("questList").findBelow<QuestNameButton>();
    for (const Quest* quest : QuestRuntime::questsBelow("quests")) {
      // Quests of an event show a running timer beside their text, which may leave less room for
      // it. The timer is set before the frame, so that the layout has settled when the text is
      // measured.
      const double timeLeft = std::ranges::count(quest->labels, "Event") > 0 ? 1800 : 0;
      panel.SetTimer(timeLeft);
      entry.timer->StartTimer(timeLeft);
      frame();
      if (!quest->title.empty()) expectFits(*entry.title, quest->title);
      for (const QuestRuntime::Node& node : quest->nodes) {
        const auto* texts = node.texts.find(QuestRuntime::NodeState::Active);
        // A step may have no active text or nothing for the tracker; the pointer is then null and
        // the step is skipped.
        if (const auto* step = texts ? QuestRuntime::first<QuestRuntime::BodyContent>(texts->hud) : nullptr)
          expectFits(*panel.DescriptionText, step->text);
      }
    }
  }
}

TEST_F(TrackerAndJournalTest, AnOrderStandsInLargeCellsBelowTheRest) {
  beginWith();
  Object& sheet = createObject("Sheet");
  auto& room = createObject("Room", &sheet).add<LayoutHint>();
  createObject("Words", &sheet);
  auto& strip = createObject("Strip", &room.object()).add<QuestItemsJournalController>();
  strip.prefab = loadTemplate("quests/journal/Cell");
  // He has no wood, so the cell shows a coloured 0 of 5. Showing the order also moves its room
  // behind Words, though the room was created first.
  strip.DisplayQuestItems({{ItemManager::database()->item(ItemName::Resources_Wood), 5}}, "Order", room);
  EXPECT_THAT(strip.object().child("Order")->findBelow<Label>()->text(), testing::EndsWith(">0</color>/5"));
  EXPECT_EQ(sheet.children().back(), &room.object());
}

TEST_F(GameTest, ACountdownRunsOnWhileItIsHidden) {
  content("templates/Timer.json", R"({ "label": "", "QuestButtonTimer": { "timeLeftText": "Timer" } })");
  auto* timer = place<QuestButtonTimer>("Timer");
  // Of 70.5 seconds 11 pass while the label is hidden, which leaves 59.5, and the fraction is
  // dropped. Had the countdown paused, it would read more than a minute.
  timer->StartTimer(70.5);
  timer->object().setActive(false);
  advance(11);
  timer->object().setActive(true);
  frame();
  EXPECT_EQ(timer->timeLeftText->text(), "00:00:59");
}

TEST_F(GameTest, TheNoticeBoardHasAPageAndANumberForEachNotice) {
  content(
      "quests/First.json",
      R"({ "nodes": [{ "id": "Do", "ends": "successful", "conditions": [{ "Manual": {} }] }], "actions": { "successful": [{ "CoinsQuestAction": { "m_value": 12 } }] } })");
  auto* board = place<CallboardDynamicContent>("UI/Callboard/Notices");
  // Clears the notice that the template brings along, so that page 0 is the one added next.
  board->Remove(0);
  board->Add({AnnouncementType::Red, "", "Gone", "", "First"});
  // Looks page 0 up anew at each call, because another notice moves there when the first is
  // removed.
  const auto pays = [&] { return board->scrollSnap->page(0)->find<AnnouncementPanel>()->reward->object().active(); };
  EXPECT_TRUE(pays());
  board->Add({AnnouncementType::None, "", "From level {[level]}", "", "Second"});
  board->Add({AnnouncementType::White, "", "Last", "", "Third"});
  // The two remaining notices move up: the second is now on page 0, without a reward, and the one
  // added last is numbered 2.
  board->Remove(0);
  ASSERT_EQ(board->scrollSnap->count(), 2);
  EXPECT_EQ(board->scrollSnap->page(0)->find<AnnouncementPanel>()->DescriptionText->text(), "From level 10");
  EXPECT_FALSE(pays());
  const auto toggles = board->toggleGroup->toggles();
  ASSERT_EQ(toggles.size(), 2u);
  EXPECT_EQ(toggles.back()->object().findBelow<Label>()->text(), "2");
  toggles.back()->setOn(true);
  // The numbers on the buttons start at 1 and the pages at 0, so button 2 leads to page 1.
  EXPECT_EQ(board->scrollSnap->selected(), 1);
}

TEST_F(GameTest, WhatAQuestGivesInTwoPartsIsShownAsOneReward) {
  content("quests/First.json",
          R"({ "nodes": [{ "id": "Do", "ends": "successful", "conditions": [{ "Manual": {} }] }],
           "actions": { "successful": [{ "Item": { "item": "Heal_FirstAidKit", "amount": 2 } }, { "Item": { "item": "Heal_FirstAidKit", "amount": 3 } }] } })");
  auto* board = place<CallboardDynamicContent>("UI/Callboard/Notices");
  board->Remove(0);
  board->Add({AnnouncementType::Red, "", "Kits", "", "First"});
  // The two gifts of the same item, 2 and 3, are added up to 5 and share one cell.
  const Object& cells = *board->scrollSnap->page(0)->find<AnnouncementPanel>()->reward->cells;
  ASSERT_EQ(cells.children().size(), 1u);
  EXPECT_EQ(cells.findBelow<Label>()->text(), "5");
}

}  // namespace
