/*
 * Plays short stories through the quest controller and checks which quests run afterwards and in
 * what order. The fixture writes quests and settings as content first, since a scene reads them
 * once it begins. A test then begins a scene, sends messages or calls the controller directly, and
 * reads the result from the journal. Progress passes through the stored settings, so a restart
 * followed by a new scene shows what survives a saved game. Two clocks matter: advancing plays the
 * game on, while waiting only moves the wall clock.
 */
#include "game/quests/controller/quests_controller.h"

#include <gmock/gmock.h>

#include "engine/core/calendar.h"
#include "game/global_map/timed/dynamic_locations_save.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/items/item_record.h"
#include "game/liveops/daily_rewards/daily_reward_controller.h"
#include "game/liveops/daily_rewards/daily_reward_popup.h"
#include "game/liveops/season/season_windows.h"
#include "game/liveops/subscriptions/subscription_controller.h"
#include "game/locations/location_manager.h"
#include "game/quests/controller/timed_events.h"
#include "game/quests/player_journal.h"
#include "game/quests/quest_helpers.h"
#include "game/quests/quest_utilities.h"
#include "game/quests/quest_values.h"
#include "game/store/offers/offers_condition.h"
#include "game/store/store.h"
#include "quest_runtime/library.h"
#include "tests/game/quests/story_so_far.h"
#include "tests/heard_messages.h"
#include "tests/location_test.h"
#include "tests/played_on.h"

namespace {

using namespace std::chrono_literals;
using QuestRuntime::Quest;
using QuestRuntime::QuestState;
using testing::ElementsAre;

// A story of the test's own, in which every quest waits for the message "Done" with its name.
class QuestsControllerTest : public LocationTest {
 protected:
  QuestsControllerTest() {
    hasStory = true;
    for (const char* id : {"First", "Lesson", "Main1", "Main2", "Side", "Crash", "Gift"}) write(id);
    // Events find their quest through this database, so only "Crash" and "Gift" can come as
    // events. The lists below name their quests by path and do not need it.
    content("quests/databases.json", R"({ "Story": ["Crash", "Gift"] })");
    // The tests lean on these numbers: "Main2" needs level 3 and a finished "Main1", "Gift" needs
    // level 50, and "Crash" has no level of its own, so a new player can draw only "Crash".
    content("templates/quests/Quests.json", R"({ "PlayerJournal": {}, "MrsGiverControl": {}, "TimeScaleForMessage": {},
      "QuestsController": { "questDatabase": "Story",
        "startingQuestsNewHomeList": [{ "quest": "quests/First" }, { "quest": "quests/Lesson", "trainingOnly": true }],
        "mainQuestsList": [{ "quest": "quests/Main1", "flagNotSpawnBoss": true }, { "quest": "quests/Main2", "heroLVL": 3, "startAfterQuest": "quests/Main1" }],
        "sideQuestsOnHomeList": [{ "quest": "quests/Side", "stopAfterQuest": "quests/Main2" }],
        "scenesNameEventList": [
          { "questID": "Crash", "nameScene": "Event_DroneHunt", "mapKey": "HumanitarianAidEvent", "weight": 10, "addTimeForSpawnBoss": 90 },
          { "questID": "Gift", "nameScene": "Event_SeaGifts", "mapKey": "None", "weight": 10, "heroLVL": 50 }] } })");
    for (const char* scene : {"Home", "LevelJungleEasy"})
      content(std::string("scenes/") + scene + ".json", R"([{ "template": "kit/BareFloor" }])");
  }

  // The actions are pasted into the JSON array as they are, so several must be separated by
  // commas. The id is also the parameter of the awaited message, which is why finish() ends this
  // quest and leaves the others running.
  void write(const std::string& id, const std::string& actions = "") {
    content("quests/" + id + ".json",
            R"({ "nodes": [{ "id": "Wait", "ends": "successful", "actions": { "active": [)" + actions +
                R"(] }, "conditions": [{ "Message": { "message": "Done", "parameter": ")" + id + R"(" } }] }] })");
  }
  static QuestsController& quests() { return *QuestsController::Instance; }
  static void finish(const char* id) { QuestRuntime::send(nullptr, "Done", id); }
  // Keeps the order of the journal, so ElementsAre also checks which quest was added first. Quests
  // that have ended or not yet started are passed over.
  static std::vector<std::string> active() {
    std::vector<std::string> ids;
    for (const Quest* quest : quests().questJournal->quests()) {
      if (quest->state() == QuestState::Active) ids.push_back(quest->id);
    }
    return ids;
  }
  // Plays no frames: a quest whose time has run out stays active until something looks, such as
  // CheckScenesActivity(). A negative span sets the clock back.
  static void wait(std::chrono::minutes away) { time().setWall(time().wall() + away); }
};

TEST_F(QuestsControllerTest, TheStoryGoesOnAtHomeOneQuestAtATime) {
  begin("Home");
  EXPECT_THAT(active(), ElementsAre("First"));
  // "First" is still running, so nothing new may start.
  EXPECT_FALSE(quests().CheckRunQuest(SceneName::Home));
  finish("First");
  // "NO" declines the training, so "Lesson", marked trainingOnly, is passed over and the first
  // main quest follows.
  QuestRuntime::send(nullptr, "TrainingNeed", "NO");
  advance(2.1);
  EXPECT_THAT(active(), ElementsAre("Main1"));
  // "Main1" carries flagNotSpawnBoss, which is reported as -1; an event such as "Crash" reports
  // its own number of seconds instead.
  EXPECT_EQ(quests().GetTimeNotSpawnBoss(), -1);

  restart();
  begin("Home");
  EXPECT_THAT(active(), ElementsAre("Main1", "Side"));
  finish("Main1");
  quests().CheckRunQuest();
  EXPECT_THAT(active(), ElementsAre("Side")) << "he is too young for the next";
  GameManager::Instance->SetLVL(3);
  // The level now suffices, but the story goes on only at home, so asking for another scene starts
  // nothing.
  EXPECT_FALSE(quests().CheckRunQuest(SceneName::LevelJungleEasy));
  quests().CheckRunQuest();
  EXPECT_THAT(active(), ElementsAre("Side", "Main2"));

  // What has failed comes again.
  quests().GetActualQuest("Main2")->setState(QuestState::Failed);
  // "Main2" is taken up again although it was started before: only a success counts as done.
  quests().CheckRunQuest();
  EXPECT_THAT(active(), ElementsAre("Side", "Main2"));
  EXPECT_FALSE(PlayerJournal::mayAbandonYet(*quests().GetActualQuest("Main2")));
  // Giving up is refused right after the start and allowed after 31 minutes, so the limit lies
  // between the two.
  wait(31min);
  EXPECT_TRUE(PlayerJournal::mayAbandonYet(*quests().GetActualQuest("Main2")));
}

TEST_F(QuestsControllerTest, TheTrainingIsAskedForOnceAndItsAnswerChoosesTheFirstQuests) {
  for (const auto& [button, next] : {std::pair(0, "Lesson"), std::pair(1, "Main1")}) {
    // The answer is remembered in the stored settings. Without clearing them the second round
    // would never see the question.
    restart([] { storedSettings().clear(); });
    begin("Home");
    finish("First");
    auto& question = createObject("Teacher").add<QuestionNeedsTraining>();
    question.AskNeedsTraining();
    talkWindow().press(button);
    advance(3);
    EXPECT_THAT(active(), ElementsAre(next));
    // Asking again must leave the window idle, because the answer is already known.
    question.AskNeedsTraining();
    EXPECT_TRUE(talkWindow().isIdle());
  }
}

TEST_F(QuestsControllerTest, AMainQuestAndAnEventDoNotShareAScene) {
  // Beginning away from home keeps the starting quests out of the journal, so only what the test
  // starts appears in it.
  begin("LevelJungleEasy");
  QuestStartOption& main = quests().mainQuestsList.front();
  main.scenesStoppingEventsList = {SceneName::Event_DroneHunt};
  ASSERT_TRUE(quests().CheckRuntEventQuests(SceneName::MapScene));
  // "Main1" now names the scene of the running "Crash" among those it cannot share, so the message
  // starts nothing. Sent again once "Crash" has ended, the same message starts it.
  QuestRuntime::send(nullptr, "StartNewMainQuest");
  EXPECT_THAT(active(), ElementsAre("Crash"));
  finish("Crash");
  QuestRuntime::send(nullptr, "StartNewMainQuest");

  // Puts the four hours between two visits of an event behind us, so that from here on only
  // "Main1" can hold "Crash" back.
  wait(241min);
  // Two looks are needed: with every weight spent, the first may only restore the weights, and the
  // second would be the one to draw.
  for (int looks = 0; looks < 2; ++looks) quests().CheckRuntEventQuests(SceneName::MapScene);
  main.scenesStoppingEventsList.clear();
  // The same ban by the other route: the flag stops events of any scene, where the list stops
  // those it names.
  main.flagNotStartEvents = true;
  quests().CheckRuntEventQuests(SceneName::MapScene);
  EXPECT_THAT(active(), ElementsAre("Main1"));
  finish("Main1");
  // The event comes at once when "Main1" ends, which shows that the main quest and not the clock
  // had stopped it.
  quests().CheckRuntEventQuests(SceneName::MapScene);
  EXPECT_THAT(active(), ElementsAre("Crash"));
}

TEST_F(QuestsControllerTest, EventsTakeTurnsAndRunOut) {
  begin("LevelJungleEasy");
  const auto comes = [] { return quests().CheckRuntEventQuests(SceneName::MapScene); };
  ASSERT_TRUE(comes());
  EXPECT_THAT(active(), ElementsAre("Crash"));
  EXPECT_EQ(quests().GetActualQuest("Crash")->tag("Tier"), "T1");
  EXPECT_EQ(quests().GetTimeNotSpawnBoss(), 90);
  EXPECT_TRUE(quests().CheckQuestLockLocation(SceneName::Event_DroneHunt));

  restart();
  wait(29min);
  begin("LevelJungleEasy");
  // An event lasts 30 minutes. After 29 of them at most 60 seconds are left, and the tolerance
  // accepts 30 to 60 to allow for the time spent loading.
  EXPECT_NEAR(quests().GetTimeLeft("Crash"), 45, 15);
  EXPECT_FALSE(comes());
  // Makes 31 minutes in all, one more than the event lasts, so the next check ends it.
  wait(2min);
  quests().CheckScenesActivity();
  EXPECT_THAT(active(), ElementsAre());

  // Nothing is left to draw, so the weights come back; the same event still waits for its four hours.
  wait(10min);
  EXPECT_FALSE(comes());
  EXPECT_FALSE(comes());
  // With the 29, 2 and 10 minutes before, this makes 241 since the event came, just over its 240.
  wait(200min);
  EXPECT_TRUE(comes());
  // The expired copy must be gone from the journal, not merely inactive beside the new one.
  EXPECT_EQ(quests().questJournal->quests().size(), 1u);

  // The start of the event now lies in the future. It is ended rather than kept for two more days,
  // and its last visit no longer delays the next: one look restores the weights and the second
  // draws.
  wait(-48h);
  quests().CheckScenesActivity();
  EXPECT_THAT(active(), ElementsAre()) << "the clock was wrong before";
  EXPECT_FALSE(comes());
  EXPECT_TRUE(comes());
}

TEST_F(QuestsControllerTest, AnEventNeedsItsQuestAndAQuestWithoutAnEventGetsNoPlace) {
  content("quests/databases.json", R"({ "Story": ["Side"] })");
  begin("LevelJungleEasy");
  // "Crash" is in the list of events but not in this database. The attempt must cost nothing: no
  // time of a last visit is stored and the weight stays 10.
  quests().SpawnLocationEvent("Crash");
  EXPECT_FALSE(PlayerPrefsExtend::HasKey("MiniQuestsLastSpawn"));
  EXPECT_EQ(quests().scenesNameEventList[0].weight, 10);
  // The opposite case: the quest is found and starts, but no entry in the list of events gives it
  // a scene, so the map gets no new place.
  quests().SpawnLocationEvent("Side");
  EXPECT_THAT(active(), ElementsAre("Side"));
  EXPECT_TRUE(DynamicLocationsSpawnList::GetLocationsForSpawn().locationsList.empty());
}

TEST_F(QuestsControllerTest, EventsAreDrawnByWeightAndGrowHarderWithHisLevel) {
  begin("LevelJungleEasy");
  // The draws lie close to each border. At level 16 the first tier ends between 0.89 and 0.91, at
  // level 30 the second ends between 0.66 and 0.67, and at 15 even a draw of 1 stays in T1.
  const std::tuple<int, double, const char*> cases[] = {{15, 1, "T1"},   {16, 0.89, "T1"}, {16, 0.91, "T2"},
                                                        {25, 0.1, "T2"}, {30, 0.66, "T2"}, {30, 0.67, "T3"},
                                                        {41, 0, "T3"}};
  for (const auto& [level, draw, tier] : cases) {
    GameManager::Instance->SetLVL(level);
    draws({draw});
    // Naming the event passes by both the choice by weight and the four hours, so it can be
    // started anew for each case.
    quests().SpawnLocationEvent("Crash");
    EXPECT_EQ(quests().GetActualQuest("Crash")->tag("Tier"), tier) << level << " " << draw;
  }

  draws({});
  // Level 50 admits "Gift". The weight of "Crash" is spent, so "Gift" is the only one left to
  // draw.
  GameManager::Instance->SetLVL(50);
  wait(241min);
  EXPECT_TRUE(quests().CheckRuntEventQuests(SceneName::MapScene)) << "the other one has not had its turn";
  EXPECT_TRUE(QuestUtilities::IsQuestActive("Gift"));
}

TEST_F(QuestsControllerTest, OfSeveralWithOneIdEachHasItsOwnTimeLeft) {
  begin("LevelJungleEasy");
  for (const int seconds : {60, 600}) {
    // Both bags come from one quest and share its id, so a search by id could not tell them apart;
    // the time is therefore read from the copy itself.
    Quest& bag = *quests().questJournal->add(QuestRuntime::findQuest("Side"));
    bag.setState(QuestState::Active);
    bag.setTag("TimeExpiredDelete", toText(utcNow() + TimeSpan::ofSeconds(seconds)));
    EXPECT_NEAR(timeLeftOf(bag), seconds, 1);
  }
}

TEST_F(QuestsControllerTest, ADateInATagIsReadInEitherFormAndAnUnreadableOneIsNone) {
  begin("LevelJungleEasy");
  const DateTime soon = utcNow() + TimeSpan::ofSeconds(120);
  // The last two hold the same moment, once as text and once as the number from toBinary().
  const std::pair<const char*, std::string> tags[] = {
      {"First", "some day"}, {"Main1", toText(soon)}, {"Side", toText(soon.toBinary())}};
  quests().questJournal->add(QuestRuntime::findQuest("Side"));  // a second copy, which does not run
  for (const auto& [id, date] : tags) {
    Quest& quest = *quests().questJournal->add(QuestRuntime::findQuest(id));
    quest.setState(QuestState::Active);
    quest.setTag("TimeExpired", date);
    EXPECT_NEAR(quests().GetTimeLeft(id), date == "some day" ? 0 : 120, 1) << id;
  }
  // Passes the 120 seconds of the two readable dates. "First" showed zero time left as well, but
  // an unreadable date sets no limit, so it alone goes on.
  wait(3min);
  quests().CheckScenesActivity();
  EXPECT_THAT(active(), ElementsAre("First"));
}

TEST_F(QuestsControllerTest, QuestsOfOlderSavedGamesAreMended) {
  for (const char* file : {"Arena/ArenaMain", "Arena2/Arena2Clearing", "Main_adv_OperationSteelBrackets"}) write(file);
  // Begins with a comma because it continues the object opened with the counters below. The Manual
  // condition keeps the quest from ending by a message.
  const std::string waits =
      R"(, "nodes": [{ "id": "Wait", "ends": "successful", "conditions": [{ "Manual": {} }] }] })";
  content("quests/Story/bridge/Side_OperationSteelBrackets_repair2.json",
          R"({ "counters": [{ "name": "fix", "max": 1 }])" + waits);
  content("quests/databases.json", R"({ "Story": ["Crash"] })");
  begin("LevelJungleEasy");
  for (const char* id : {"ArenaMain", "Arena2Clearing", "Main_adv_OperationSteelBrackets"})
    quests().AddQuest(QuestRuntime::findQuest(id));
  // Must be stored before the restart, because the saved quests are mended on the way into the
  // next scene. There "Main_adv_OperationSteelBrackets" gives way to the repair quest, whose
  // counter already stands at 1, its maximum.
  PlayerPrefsExtend::SetInt("ArenaState", 3);
  restart();
  begin("MapScene");
  EXPECT_THAT(active(), ElementsAre("Arena2Clearing", "Side_OperationSteelBrackets_repair2")) << "it takes the turn";
  EXPECT_EQ(quests().GetActualQuest(active().back())->counter("fix")->value(), 1);
  quests().CheckRunQuest();
  EXPECT_THAT(active(), ElementsAre("Side_OperationSteelBrackets_repair2", "Crash"));
}

TEST_F(QuestsControllerTest, TheMapShowsOnePieceOfNewsAtATimeAndBeginsQuestsWhenThereIsNone) {
  hasNewDays = true;
  begin("Home");
  SubscriptionSystem::SubscriptionController::GrantGiftOrQueue("subscription_weekly");
  std::vector<std::string> met;
  for (int visit = 0; visit < 4; ++visit) {
    playOnInPeace();
    go("MapScene");
    // The reference holds only until the next visit, when the vector may grow and move its
    // strings.
    std::string& all = met.emplace_back();
    if (findFirst<SeasonNewsPopup>()) all += "season ";
    if (Store::Instance->isOpen()) all += "subscription ";
    if (DailyRewardSystem::DailyRewardPopup::Activate) {
      all += "reward ";
      // The reward has to be taken, or it would still be waiting on the fourth visit.
      DailyRewardSystem::DailyRewardController::Instance->model.take();
    }
    if (std::ranges::count(active(), "Crash")) all += "quest ";
    go("Home");
  }
  EXPECT_THAT(met, ElementsAre("season ", "subscription ", "reward quest ", "quest "))
      << "once he has closed the store, nothing more comes before the quest";
  // Every arrival on the map counts, including those on which news was shown.
  EXPECT_EQ(OffersCondition::CountEnterOnGlobalMap(), 4);
}

TEST_F(QuestsControllerTest, ALocationQuestComesInAFreshPlaceThatAllowsItAndEndsWithTheVisit) {
  begin("Home");
  GameManager::Instance->SetLVL(7);
  const auto errands = {QuestRuntime::findQuest("Lesson"), QuestRuntime::findQuest("Side")};
  quests().locationQuestsList.assign(errands.begin(), errands.end());
  // "Lesson" may be offered only once it is also in the completed list, so until then "Side" is
  // the only candidate.
  quests().locationQuestsWithConditionForStart = {QuestRuntime::findQuest("Lesson")};
  const auto offeredAt = [&](double draw) {
    quests().DeactiveteLocationQuests();
    // The first number decides whether anybody asks at all: 0.4 brings a quest and 0.6 brings
    // none. The 0 serves the draw that follows. Both must be set before the scene is reported as
    // loaded.
    draws({draw, 0});
    quests().OnSceneLoaded(SceneName::LevelJungleEasy);
    advance(0.1);
    const auto offered = quests().GetLocationQuests();
    return offered.empty() ? "" : offered[0]->id + " " + offered[0]->tag("Tier");
  };
  go("LevelJungleEasy");
  EXPECT_EQ(offeredAt(0.4), "Side T1");
  EXPECT_TRUE(quests().wasGaveLocationQuest);
  quests().locationQuestsCompletedConditionForStart = {QuestRuntime::findQuest("Lesson")};
  EXPECT_EQ(offeredAt(0.4), "Lesson T1");
  EXPECT_EQ(offeredAt(0.4), "Side T1") << "nobody asks the same twice running";
  EXPECT_EQ(offeredAt(0.4), "Lesson T1") << "for as long as he is there";
  LocationManager::Instance->isNew = false;
  EXPECT_EQ(offeredAt(0.4), "");
  // Made fresh again so that the empty answer to 0.6 can come only from the draw.
  LocationManager::Instance->isNew = true;
  EXPECT_EQ(offeredAt(0.6), "");
}

TEST_F(QuestsControllerTest, AClearedPlaceIsToldOnceAndOnlyARunningQuestBlocksAScene) {
  // The second name matches no scene and must not replace "Cave1" in the stored value.
  write("Side", R"({ "Message": { "message": "BlockScene:Cave1" } }, { "Message": { "message": "BlockScene:999" } })");
  beginWith(R"({ "template": "Arena/ExplodingBarrel", "position": [0, 0, 9] })");  // is no enemy, used or not
  HeardMessages cleared("KilledAll");
  // The dead of another place are heard of here when the game has ended too soon there.
  for (const char* news : {"EnemyDead:Walker:Clean_scene", "QuestEnemyDead:Clean_scene", "EnemyAdded",
                           "EnemyDead:Clean_scene", "EnemyAdded", "EnemyDead:Walker:Cave1", "EnemyDead:Cave1"}) {
    tellQuests(nullptr, news);
    advance(1.1);
  }
  // Seven pieces of news make two tellings. The first two deaths count as one clearing, EnemyAdded
  // makes another possible, and the deaths in Cave1 do not clear this place.
  EXPECT_THAT(cleared.all, ElementsAre(kBareScene, kBareScene));

  quests().AddQuest(QuestRuntime::findQuest("Side"));
  // In the first round "Side" is running and blocks the cave again after the restart. It is then
  // finished, so the second restart finds nothing blocked.
  for (const char* blocked : {"Cave1", ""}) {
    restart();
    beginWith();
    EXPECT_EQ(Stored::kBlockedSceneName.get(), blocked);
    finish("Side");
  }
}

TEST_F(QuestsControllerTest, AQuestHoldsItsScenesUntilItEndsEvenIfTheListIsDamaged) {
  write("First", R"({ "BlockClearSaveSceneQuestAction": { "scenes": ["LevelJungleEasy"] } })");
  begin("Home");
  EXPECT_THAT(PlayerPrefsExtend::GetString("BlockedSaveSeneQuestList"),
              testing::HasSubstr("<Data_DictionaryOfSceneNameListOfString"));
  for (const bool damages : {false, true}) {
    restart([&] {
      // Damages the text between the two runs, so that the next start is the first to read it.
      if (damages) storedSettings().setText("BlockedSaveSeneQuestList", "<Data_Dict");
    });
    begin("Home");
    // Holds in both rounds: with the list unreadable, the block can still be had from "First",
    // which is running.
    EXPECT_TRUE(LocationManager::CheckSceneUncleared(SceneName::LevelJungleEasy)) << damages;
  }
  // The damaged text is kept under a name of its own instead of being overwritten.
  EXPECT_EQ(storedSettings().getText("BlockedSaveSeneQuestList.unreadable1"), "<Data_Dict");
  finish("First");
  EXPECT_FALSE(LocationManager::CheckSceneUncleared(SceneName::LevelJungleEasy));
}

TEST_F(QuestsControllerTest, TextsCountWhatHeCarries) {
  begin("Home");
  InventoryManager::AddItem(ItemRecord{.ID = 48, .amount = 3}.create());
  const std::string wood = textOf(ItemName(48));
  const std::string text = "{InventoryItemHomeCount_" + wood + "}/5, {InventoryItemCount_48} InventoryItemIcon_" + wood;
  Quest& quest = *quests().GetActualQuest("First");
  QuestUtilities::UpdateTagItemInventory(quest, text);
  // Only the count that names the item by its text is filled in, with the 3 he has; the one with
  // the number 48 stays as written.
  EXPECT_EQ(filled(text, quest), "3/5, {InventoryItemCount_48} InventoryItemIcon_" + wood);
  const auto shown = QuestUtilities::GetQuestItemsListToDisplayInJournal(text);
  ASSERT_EQ(shown.size(), 2u);
  // The first entry comes from "3/5". The second has no amount to compare, which an owned of -1
  // says.
  EXPECT_EQ(std::tuple(shown[0].owned, shown[0].needed, shown[1].owned, shown[1].item), std::tuple(3, 5, -1, 48u));
}

TEST_F(QuestsControllerTest, TheWorldWaitsForAllWhoPauseItAndForNobodyWhoIsGone) {
  begin("Home");
  Object &first = createObject("First"), &second = createObject("Second");
  // "First" pauses twice, yet its one "Unpause Player" releases it entirely. The world stays slow
  // only because "Second" still holds it, and destroying "Second" without an unpause must let go
  // too.
  for (Object* holder : {&first, &first, &second}) QuestRuntime::send(holder, "Pause Player");
  QuestRuntime::send(&first, "Unpause Player");
  EXPECT_EQ(time().scale(), 0.01f);
  destroy(&second);
  advance(3.1);
  EXPECT_EQ(time().scale(), 1);
}

TEST_F(QuestsControllerTest, AQuestBringsSomebodyAndSendsHimOnHisRound) {
  content("templates/Guard.json",
          R"({ "template": "Enemies/QuestNpc", "Quest_NpcController": { "questID": "Side", "npcName": "Guard" } })");
  write("Side", R"({ "InstantiateResourceNpcQuestAction": { "resourcePath": "Guard", "m_locationTransform": "Gate" } },
    { "SetNpcPatrolPointsQuestAction": { "npc": "Guard", "startPatrolling": true, "points": ["Well"] } })");
  beginWith(R"({ "name": "Gate", "position": [5, 0, 0] }, { "name": "Well", "position": [5, 0, 6] })");
  quests().AddQuest(QuestRuntime::findQuest("Side"));
  // Gate and Well differ only in z, 0 and 6, so a guard near 6 has been placed, found by his name
  // and sent walking.
  advance(15);
  EXPECT_NEAR(findObject("Guard(Clone)")->position().z, 6, 1.5);
}

}  // namespace
