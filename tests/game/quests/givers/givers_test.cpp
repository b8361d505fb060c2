/*
 * Plays the people who hand out quests: the regulars at the bar, Jill, Larson, the boatman and a
 * line of quests told by an NPC. The shared helpers walk a whole conversation, collect the words
 * that were on the screen and move the wall clock. Most tests speak to a person, read the
 * resulting quest from the journal, travel or let time pass, and then speak again. Moving the
 * clock alone changes nothing, so it is followed by a check or another visit. Faults gathered on
 * the way fail the test at its end.
 */
#include <gmock/gmock.h>

#include "engine/localisation/localisation.h"
#include "game/core/player/player_quests.h"
#include "game/npcs/exchanges/barter.h"
#include "game/quests/givers/bar_quests.h"
#include "game/quests/givers/ferry_stops.h"
#include "game/quests/givers/npc_quest_controller.h"
#include "game/quests/givers/trader_quests_givers.h"
#include "game/quests/quest_utilities.h"
#include "game/world/boxes/box_trigger.h"
#include "quest_runtime/journal.h"
#include "quest_runtime/quest_settings.h"
#include "quest_runtime/windows/alert_window.h"
#include "tests/game/world/visitor_test.h"

namespace {

using QuestRuntime::findQuest;
using QuestRuntime::Quest;
using QuestRuntime::QuestState;

class GiversTest : public VisitorTest {
 protected:
  // Compares in the destructor, so that faults noted anywhere in a test count, however it ended.
  ~GiversTest() override { EXPECT_EQ(faults, Texts{}); }

  static QuestRuntime::AlertWindow& talk() { return QuestRuntime::QuestSettings::current().alerts(); }
  static AdventurerGiverController& jill() { return *AdventurerGiverController::Instance; }

  // Answers all that could be read meanwhile.
  std::string wordsHeard() {
    std::string words;
    // Stops after 100 steps of 0.2 seconds, so a talk that never ends cannot hang the test.
    for (int moment = 0; moment < 100 && !talk().isIdle(); ++moment) {
      // Reads the screen before it goes on to the next line, or the line would be lost.
      if (talk().isVisible()) words += screen();
      talk().next();
      pass(0.2);
    }
    return words;
  }

  // Waits up to two seconds until the person can be spoken to, then gives the talk 0.7 seconds to
  // begin. An empty result means that nothing was said, and several tests count on that.
  std::string speakTo(const std::string& person) {
    for (int moment = 0; moment < 10 && !the(person).canInteract; ++moment) pass(0.2);
    EXPECT_TRUE(the(person).canInteract) << person;
    apply(the(person));
    pass(0.7);
    return wordsHeard();
  }

  // Takes negative minutes too, which stand for a clock that was set back.
  void later(int minutes) { run().clock.setWall(run().clock.wall() + std::chrono::minutes(minutes)); }

  // Counts boxes and not pieces, and includes the boxes that are switched off.
  static int boxesWith(int item) {
    return static_cast<int>(std::ranges::count_if(findEvery<BoxTrigger>(Inactive::Include), [&](const BoxTrigger* box) {
      return box->ExistItem(static_cast<uint32_t>(item));
    }));
  }
};

// What is expected of one chain: how many orders and gates it holds, and the task that comes first
// when it is played again.
struct Regular {
  const char* name;
  int orders, gates;
  const char* firstTask;
};

class BarTest : public GiversTest, public testing::WithParamInterface<Regular> {
 protected:
  static std::string person() { return GetParam().name; }

  // While the gate is shut, speaking to him must neither start the quest behind it nor raise his
  // mark. The counter runs down, so setting it to 1 lets 1.1 seconds do for the whole wait.
  void waitOut(const Quest& gate, const Quest& behind) {
    ASSERT_TRUE(isQuestActive(gate.id));
    speakTo(person());
    EXPECT_FALSE(playerQuest(behind.id));
    EXPECT_FALSE(the<BarQuestChain>(person()).exclamationNote->active());
    playerQuest(gate.id)->counter("Seconds")->setValue(1);
    pass(1.1);
  }

  // Plays one order from the mark over his head to his thanks. The first talk starts the quest,
  // the second opens the window in which the goods are handed over.
  void serve(const Quest& order) {
    EXPECT_TRUE(the<BarQuestChain>(person()).exclamationNote->active());
    EXPECT_THAT(speakTo(person()), testing::HasSubstr(localisation().textOr("Bar/" + order.id + "_Ask", "no words")));
    ASSERT_TRUE(isQuestActive(order.id));
    // Asks for the list while the order is active, because it is needed again after the quest has
    // ended.
    const auto things = QuestUtilities::thingsNeededFor(*playerQuest(order.id));
    EXPECT_EQ(things.size(), 2u);
    // Starts from an empty bag and carries exactly what is asked for, so nothing may remain once
    // the order is paid.
    Inventory::RemoveAllItemsInventory(false);
    for (const auto& thing : things) carry(static_cast<ItemName>(thing.item), static_cast<uint32_t>(thing.needed));
    speakTo(person());
    ASSERT_TRUE(press("okButton"));
    EXPECT_THAT(wordsHeard(), testing::HasSubstr(localisation().textOr("Bar/" + order.id + "_Thanks", "no words")));
    EXPECT_TRUE(isQuestSuccessful(order.id));
    for (const auto& thing : things) EXPECT_EQ(carried(static_cast<ItemName>(thing.item)), 0u);
  }
};

TEST_P(BarTest, TheChainIsPlayedToItsEndAndItsTasksComeRoundAgain) {
  begin("Town_of_Masters");
  settleIn();
  EXPECT_TRUE(stepUpTo(the(person())));
  const auto& chain = the<BarQuestChain>(person()).chain->quests();
  int orders = 0, gates = 0;
  // Stops at the first failure, since each step needs the one before it.
  for (auto step = chain.begin(); step != chain.end() && !HasFailure(); ++step) {
    const Quest& quest = **step;
    SCOPED_TRACE(quest.id);
    if (quest.id.ends_with("_Gate")) {
      // Looks at the quest behind the gate, so a gate must not be the last of its chain.
      waitOut(quest, *step[1]);
      ++gates;
    } else if (quest.id.ends_with("_Opening")) {
      // An opening is only talk. It must say something, and it counts neither as an order nor as a
      // gate.
      EXPECT_NE(speakTo(person()), "");
    } else {
      serve(quest);
      ++orders;
    }
  }
  EXPECT_EQ(orders, GetParam().orders);
  EXPECT_EQ(gates, GetParam().gates);
  // With the chain at its end, he has nothing to say until the next visit.
  EXPECT_EQ(speakTo(person()), "");

  comeBackLater();
  noteErrors();
  serve(*findQuest(GetParam().firstTask));
  // The Barman has no gates, so he speaks of his next order at once. Harry has 24, so after his
  // first task the gate is shut and he stays silent.
  EXPECT_EQ(speakTo(person()).empty(), gates > 0) << "the gates shut again";
}

// The chains do not all start again at their beginning: Harry goes on from task 7 and Jean from
// task 8.
INSTANTIATE_TEST_SUITE_P(Regulars, BarTest,
                         testing::Values(Regular{"Barman's slate", 25, 0, "Barmen_task0_1"},
                                         Regular{"Harry", 26, 24, "Harry_task7_1"},
                                         Regular{"Jean", 25, 23, "Jean_task8_1"},
                                         Regular{"Jim", 24, 24, "Jim_task0_1"}));

TEST_F(GiversTest, JillsThingIsHiddenOnceAndPaidForAtHerSlate) {
  begin("Adventurer");
  wordsHeard();
  // Leaves one errand and one thing to choose from, so the draw cannot fall on anything else.
  jill().questsList.resize(1);
  jill().questsList[0].itemNameArray = {ItemName::Resources_BankerPicture};
  const int picture = static_cast<int>(ItemName::Resources_BankerPicture);
  EXPECT_THAT(speakTo("Jill's slate"),
              testing::HasSubstr(localisation().textOrTerm("Items_Name/Item_" + std::to_string(picture))));
  ASSERT_TRUE(jill().QuestExist());
  const std::string id = jill().GetCurrentTraderQuest()->id;

  go(playerQuest(id)->tag("location"));
  hero().IsTutorial = true;
  // The second visit to the place must find the picture where it was, and not hide another.
  for (int visit = 0; visit < 2; ++visit) {
    if (visit > 0) comeBackLater();
    pass(4);
    EXPECT_EQ(boxesWith(picture), 1) << visit;
  }
  carry(ItemName::Resources_BankerPicture, 1);
  // Having the thing in his bag ends the search, wherever he got it.
  EXPECT_FALSE(isNodeActive(id, "Find"));

  go("Adventurer");
  wordsHeard();
  // Notes his money before the trade, because the reward is measured as a difference.
  const int caps = GameManager::Instance->Cap();
  speakTo("Jill's slate");
  ASSERT_TRUE(press("tradeButton"));
  EXPECT_TRUE(isQuestSuccessful(id));
  EXPECT_GT(GameManager::Instance->Cap(), caps);
}

TEST_F(GiversTest, ErrandsRunOutAndAfterSixJillWantsAPause) {
  begin("Adventurer");
  wordsHeard();
  for (int errand = 0; errand < 6; ++errand) {
    speakTo("Jill's slate");
    ASSERT_TRUE(jill().QuestExist()) << errand;
    // Goes one minute past the life of the errand. The check of the scenes then has to close it,
    // so that the next talk can bring a new one.
    later(60 * jill().questLifeHours + 1);
    QuestsController::Instance->CheckScenesActivity();
  }
  EXPECT_THAT(speakTo("Jill's slate"), testing::HasSubstr("tomorrow"));
  EXPECT_FALSE(jill().QuestExist());
  // Sets the clock back by more than three days. The pause began in what is now the future, and
  // she still sends him away.
  later(-5000);
  EXPECT_THAT(speakTo("Jill's slate"), testing::HasSubstr("tomorrow"));
  // Twelve hours are enough, although the clock is still 4280 minutes behind the time when the
  // pause began. The pause must therefore have been counted anew from the clock that was set back.
  later(12 * 60);
  speakTo("Jill's slate");
  EXPECT_TRUE(jill().QuestExist());
}

TEST_F(GiversTest, StartingErrandsComeInTurnAndTheSteelBracketsBeforeAll) {
  // Replaces the quest with one that waits on a manual condition, so it stays at its first node as
  // long as the test needs it.
  content("quests/Story/bridge/Side_OperationSteelBrackets_repair2.json",
          R"({ "nodes": [{ "id": "FindBlueprint2", "next": [], "conditions": [{ "Manual": {} }] }] })");
  beginWith();
  jill().idQuestHelpStarted = "Side_Bait";
  giveQuest(findQuest("Side_Bait"));
  // Three errands take turns, and the fourth request comes round to the first.
  for (const char* expected : {"Jill_Overboard", "Jill_Birthday", "Jill_Customer", "Jill_Overboard"}) {
    jill().OpenTaskWnd();
    ASSERT_TRUE(isQuestActive(expected));
    // Closes the errand, since the next one is asked for only after it.
    QuestRuntime::send({}, "CloseScavengerQuest", expected);
    wordsHeard();
  }
  giveQuest(findQuest("Side_OperationSteelBrackets_repair2"));
  jill().OpenTaskWnd();
  // After Overboard it would be Birthday's turn, but the search for the plan goes before it.
  EXPECT_FALSE(isQuestActive("Jill_Birthday"));
  EXPECT_TRUE(LarsonGiverController::Instance->IsFoundQuestItem(static_cast<uint32_t>(ItemName::Heal_FirstAidKit)));
}

TEST_F(GiversTest, WhoLooksForTheBracketsPlanLosesNoErrandByIt) {
  // The node waits for the closing message with its own name as the parameter, so the closing of
  // Jill's errand must not end it.
  content("quests/Story/bridge/Side_OperationSteelBrackets_repair2.json", R"({ "nodes": [
    { "id": "FindBlueprint2", "next": [], "conditions": [{ "Message": { "message": "CloseScavengerQuest", "parameter": "Side_OperationSteelBrackets_repair2" } }] }] })");
  begin("Adventurer");
  wordsHeard();
  jill().questsList.resize(1);
  jill().questsList[0].itemNameArray = {ItemName::Resources_BankerPicture};
  const int picture = static_cast<int>(ItemName::Resources_BankerPicture);
  const int kit = static_cast<int>(ItemName::Heal_FirstAidKit);
  speakTo("Jill's slate");
  // Keeps the id, because the errand is over by the time it is looked up again.
  const std::string errand = jill().errand()->id;
  giveQuest(findQuest("Side_OperationSteelBrackets_repair2"));

  go(playerQuest(errand)->tag("location"));
  hero().IsTutorial = true;
  pass(4);
  EXPECT_EQ(boxesWith(picture), 1);
  // The picture belongs to the errand and the kit to the plan, and both must be known as wanted at
  // the same time.
  for (const int thing : {picture, kit}) EXPECT_TRUE(jill().IsFoundQuestItem(static_cast<uint32_t>(thing))) << thing;
  carry(ItemName::Resources_BankerPicture, 1);

  // The plan goes first, for whoever can pay for it.
  go("Adventurer");
  wordsHeard();
  carry(ItemName::Heal_FirstAidKit, 1);
  // With both things in his bag, the kit is the one asked for.
  EXPECT_EQ(jill().GetCurrentItemID(), kit);
  // Without the kit he cannot pay for the plan, so the trade falls back on the picture and
  // finishes the errand.
  Inventory::RemoveItem(ItemName::Heal_FirstAidKit, 1, false);
  speakTo("Jill's slate");
  ASSERT_TRUE(press("tradeButton"));
  EXPECT_TRUE(isQuestSuccessful(errand));
  // The errand is done and the plan still open, so the kit is asked for again even though he has
  // none.
  EXPECT_EQ(jill().GetCurrentItemID(), kit);
}

TEST_F(GiversTest, NobodyIsSentAcrossABridgeThatHeHasNotMended) {
  begin("Home");
  GameManager::Instance->SetLVL(20);
  auto& larson = *LarsonGiverController::Instance;
  for (const bool isMended : {false, true}) {
    Stored::kBridgeRepaired.set(isMended);
    std::set<std::string> places;
    // The place is drawn by chance. Forty draws make it very unlikely that one which is allowed
    // never turns up.
    for (int errands = 0; errands < 40; ++errands) {
      larson.GenerateQuest();
      ASSERT_TRUE(larson.errand());
      places.insert(larson.errand()->tag("location"));
      // Closes the errand under its own id before the next is drawn.
      QuestRuntime::send({}, "CloseLarsonQuest", larson.errand()->id);
      wordsHeard();
    }
    EXPECT_EQ(places.contains("Stone_Quarry"), isMended);
    // This place needs no bridge and must turn up in both rounds, which shows that the draws do
    // reach places.
    EXPECT_TRUE(places.contains("AbandonedMinersVillage"));
  }
}

TEST_F(GiversTest, WhateverATraderCanAskForHasAQuestAPriceAndAPlaceToLie) {
  beginWith();
  std::set<SceneName> places;
  for (const auto* trader : findEvery<TraderQuestsGiverBaseController>()) {
    for (const TraderQuestConfig& errand : trader->questsList) {
      EXPECT_TRUE(trader->questDatabase->quest(errand.questID)) << errand.questID;
      // Gathers the places of all traders into one set, so that each is visited once below.
      places.insert(errand.nameSceneArray.begin(), errand.nameSceneArray.end());
      for (const ItemName thing : errand.itemNameArray)
        EXPECT_TRUE(trader != &jill() || Corvane::Inventory::Barter::ofAdventurer(static_cast<int>(thing)))
            << textOf(thing);
    }
  }
  EXPECT_THAT(places, testing::Contains(SceneName::Wasteland));

  // Each quest has its own mark, whatever else is hidden in the same place.
  const Texts errands = {"Larson_Collateral", "JohnnyBoat2WayAdditional01", "JohnnyBoat2WayAdditional04"};
  for (const SceneName place : places) {
    EXPECT_NE(localisation().textOr(GameManager::GetSceneNameLocalizationKey(place), ""), "") << textOf(place);
    // Starts all three errands again in each place, with the same place and the same thing, so
    // that they compete for somewhere to hide it.
    for (const std::string& id : errands) {
      Quest& errand = *playerJournal()->restart(findQuest(id));
      errand.setTag("location", textOf(place));
      errand.setTag("itemID", std::to_string(static_cast<int>(ItemName::Resources_Lipstick)));
    }
    wordsHeard();
    go(textOf(place));
    hero().IsTutorial = true;
    pass(4);
    // A quest that has hidden its thing has left this node. One still standing there has found no
    // room for it.
    for (const std::string& id : errands) EXPECT_FALSE(isNodeActive(id, "SpawnItem")) << id << " " << textOf(place);
  }
  EXPECT_TRUE(JohnnyForkBoat2WayController::IsQuestItem(static_cast<uint32_t>(ItemName::Resources_Lipstick)));
  EXPECT_FALSE(JohnnyForkBoat2WayController::IsQuestItem(static_cast<uint32_t>(ItemName::Resources_Mirror)));
}

TEST_F(GiversTest, ALineBeginsWithATalkAndGoesOnAtTheFirstVisitAfterItsDelay) {
  // The four quests differ only in their names. Each ends when Vavo is spoken to about it, and its
  // success asks the line for the next one.
  for (const std::string id : {"First", "VavoVizudozQuest_ReliableWharf", "Third", "Fourth"}) {
    content("quests/Story/hunters/" + id + ".json", R"({
      "actions": { "successful": [{ "Message": { "message": "LaunchQuestEssance:Line" } }] },
      "nodes": [{ "id": "Talk", "ends": "successful",
        "conditions": [{ "Message": { "message": "PostStartInteraction", "parameter": ")" +
                                                        id + R"(", "value": "Vavo" } }] }] })");
  }
  // The delays are in seconds: 600 is ten minutes. The third quest has none of its own, and the
  // fourth names only the least.
  content("templates/errands/Givers.json",
          R"({ "NPC_QuestController": { "questDatabases": [{ "questLineName": "Line", "questList": [
    { "quest": "quests/Story/hunters/First" },
    { "quest": "quests/Story/hunters/VavoVizudozQuest_ReliableWharf", "launchDelayMin": 600, "launchDelayMax": 601 },
    { "quest": "quests/Story/hunters/Third" }, { "quest": "quests/Story/hunters/Fourth", "launchDelayMin": 600 }] }] } })");
  // The pier already stands, so the second quest has no purpose and must be passed over.
  Stored::kPierRepaired.set(1);
  beginWith(R"({ "name": "Vavo", "NPC_InteractionObject": {},
      "NPC_QuestObject": { "questLineName": "Line", "npcName": "Vavo", "noTasksDialogueItems": ["Later"] } },
    { "name": "Bystander", "NPC_InteractionObject": {}, "NPC_QuestObject": {}, "NPC_BarObject": {} })");
  EXPECT_FALSE(playerQuest("First"));
  speakTo("Vavo");
  EXPECT_TRUE(isQuestSuccessful("First"));
  // A bystander without a line can still be spoken to.
  EXPECT_TRUE(the("Bystander").canInteract);
  EXPECT_THAT(speakTo("Vavo"), testing::HasSubstr("Later"));

  // After 8 minutes it is too early, after 8 and 3 the 601 seconds are over. The delay of the
  // skipped quest still holds, though Third has none.
  for (const int minutes : {8, 3}) {
    EXPECT_FALSE(playerQuest("Third"));
    later(minutes);
    comeBackLater();
  }
  EXPECT_TRUE(isQuestActive("Third"));
  EXPECT_FALSE(playerQuest("VavoVizudozQuest_ReliableWharf")) << "the pier stands";

  speakTo("Vavo");
  // The clock ends 3560 minutes before the time of the last talk, so a delay counted from that
  // talk would not be over. Fourth must start all the same.
  for (const int minutes : {-5000, 24 * 60}) {
    later(minutes);
    comeBackLater();
  }
  EXPECT_TRUE(isQuestActive("Fourth")) << "the clock was wrong before";
}

TEST_F(GiversTest, TheNoticeByJillsShipFindsTakersFromLevel10On) {
  begin("Adventurer");
  // Asks twice at the same notice; level 9 gets nothing, and level 10 gets the quest.
  for (const int level : {9, 10}) {
    GameManager::Instance->SetLVL(level);
    speakTo("Free board and lodging");
    EXPECT_EQ(isQuestActive("Optional_Captive"), level == 10);
  }
}

}  // namespace
