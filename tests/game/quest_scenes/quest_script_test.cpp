/*
 * Tries the tables that script a scene: small scripts and quests are written as JSON, a scene is
 * begun with them, messages are told and time is advanced, and then the scene, the journal and the
 * messages heard are compared with what the rows ask for. Leaving and coming back has the start
 * rows read again while the journal stays. A listener hears only from the moment it is made, so
 * its place among the calls matters.
 */
#include "game/quest_scenes/scripts/quest_script.h"

#include <gmock/gmock.h>

#include "engine/audio/playing_sounds.h"
#include "engine/looks/model.h"
#include "game/characters/hero/player_audio_controller.h"
#include "game/core/player/player_quests.h"
#include "game/quest_scenes/cutscenes/cut_scene_manager.h"
#include "game/quest_scenes/cutscenes/shot_track.h"
#include "game/quests/windows/give_quest_items_popup.h"
#include "game/ui/hud/status.h"
#include "quest_runtime/journal.h"
#include "quest_runtime/library.h"
#include "tests/game/characters/hero/hero_test.h"
#include "tests/game/quests/emptied_boxes.h"
#include "tests/heard_messages.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

constexpr auto kKeyCard = static_cast<uint32_t>(ItemName::Resources_KeyCard);

class QuestScriptTest : public HeroTest {
 protected:
  QuestScriptTest() {
    // Find leads on to Free, which ends the quest. Watch waits for nothing that these tests send
    // and leads nowhere, so it stays active beside them.
    content("quests/Rescue.json",
            R"({ "start": ["Find", "Watch"], "counters": [{ "name": "Keys", "max": 3 }], "nodes": [
      { "id": "Find", "conditions": [{ "Message": { "message": "Found" } }] },
      { "id": "Free", "conditions": [{ "Message": { "message": "Freed" } }], "ends": "successful" },
      { "id": "Watch", "conditions": [{ "Manual": {} }], "next": [] }] })");
    content("quests/Sequel.json", R"({ "nodes": [{ "id": "Go", "next": [], "conditions": [{ "Manual": {} }] }] })");
  }

  // The script stands in an area at (10, 0), with a cage and a cutscene of four seconds below it.
  void beginWithScript(const std::string& table, const std::string& fields = "{}", const std::string& beside = "") {
    // The table is pasted in after the default fields, so it has to be bare members without braces
    // around them. The fields argument is a whole object and sets the scene's own values over the
    // defaults, and beside is a further object without a comma before it.
    content("scripts/Cage.json", R"({ "fields": { "QuestID": "Rescue", "QuestMessage": "Opened" }, )" + table + "}");
    // Spot lies 6 from Camp along z, so it is at (10, 0, 6) in the world and outside the area of
    // radius 2.
    place_ =
        R"({ "name": "Camp", "position": [10, 0, 0], "SphereCollider": { "isArea": true, "radius": 2 }, "Cage": )" +
        fields + R"(, "children": [{ "name": "Open", "active": false }, { "name": "Shut" },
      { "template": "story/Cutscene", "name": "Film", "ShotTrack": { "shots": [
        { "seconds": 2, "at": "Shut", "sound": "sounds/enemies/bell", "line": "<Owen>Story/Toll_Queue", "acts": [{ "who": "Him", "goesTo": "Spot" }] },
        { "seconds": 2, "sends": "Told:second shot" }] },
        "children": [{ "template": "story/HeroActor", "name": "Him" }, { "name": "Spot", "position": [0, 0, 6] }] }] })" +
        (beside.empty() ? "" : ", " + beside);
    beginWith(place_);
  }

  void comeBack() {
    go("Flooded_Village");
    go(kBareScene);
  }

  static void tell(const char* message) { tellQuests(nullptr, message); }
  // A hidden thing is not found, just like one that is destroyed, so this cannot tell the two
  // apart.
  static bool isShown(const char* name) { return findObject(name); }

  std::string place_;
};

TEST_F(QuestScriptTest, TheSceneIsSetByTheJournalAndLaterRowsWin) {
  beginWithScript(R"("start": [
    { "quest": "successful", "destroy": "self", "stop": true },
    { "quest": "missing", "hide": "Shut" },
    { "during": ["Find", "Watch", "NoSuchNode"], "send": "Told:active", "show": "Open" },
    { "past": "Find", "hide": "Open", "else": { "send": "Told:not yet" } },
    { "before": "NoSuchNode", "send": "Told:never" }])");
  EXPECT_FALSE(isShown("Shut"));

  giveQuest(QuestRuntime::findQuest("Rescue"));
  HeardMessages told("Told");
  comeBack();
  EXPECT_TRUE(isShown("Shut") && isShown("Open"));
  // The row names three nodes and is heard once for each of the two that are active, Find and
  // Watch. Find is not past yet, so the row after it takes its else.
  EXPECT_THAT(told.all, ElementsAre("active", "active", "not yet"));

  tell("Found");
  comeBack();
  // Watch is still active, so one row shows Open, and the later one hides it because Find is past.
  EXPECT_FALSE(isShown("Open"));
  tell("Freed");
  told.all.clear();
  comeBack();
  EXPECT_FALSE(isShown("Camp"));
  EXPECT_THAT(told.all, IsEmpty());
}

TEST_F(QuestScriptTest, WhoHasFinishedAQuestInOtherStepsIsPastAllOfThem) {
  beginWithScript(R"("start": [{ "past": "Find", "show": "Open" }, { "before": "Free", "hide": "Shut" }])");
  // The quest is ended from outside without its nodes being gone through. Past Find must hold all
  // the same and before Free must not, so Open is shown and Shut is left alone.
  playerJournal()
      ->add(QuestRuntime::findQuest("Rescue"))
      ->setState(QuestRuntime::QuestState::Successful, QuestRuntime::Inform::No);
  comeBack();
  EXPECT_TRUE(isShown("Open") && isShown("Shut"));
}

TEST_F(QuestScriptTest, WhatItLaysDownIsThereOnceWhateverHasBecomeOfTheBoxes) {
  const auto boxesWithIt = [] {
    std::vector<ContainerObject*> boxes = findEvery<ContainerObject>();
    std::erase_if(boxes, [](auto* box) { return !box->canInteract || !box->boxTrigger->ExistItem(kKeyCard); });
    return boxes;
  };
  for (const char* laysDown :
       {R"("stow": { "Resources_KeyCard": "Pack" })", R"("stash": { "Resources_KeyCard": 1 })"}) {
    SCOPED_TRACE(laysDown);
    restart([] { openStoredSettings({}); });
    beginWithScript(std::string(R"("start, change": { "during": "Find", "after": 0.2, )") + laysDown + "}", "{}",
                    R"({ "template": "World/Box_Bag", "name": "Pack", "position": [6, 0, 0] })");
    emptyAllBoxes();
    comeBack();
    EXPECT_THAT(findEvery<ContainerObject>(), IsEmpty());

    giveQuest(QuestRuntime::findQuest("Rescue"));
    // The wait of 0.2 is over by the half second. The first look is made before he has left at
    // all, the other two after a return, and the count has to stay 1 and not grow with the visits.
    for (int visits = 0; visits < 3; ++visits, comeBack())
      EXPECT_EQ((advance(0.5), boxesWithIt().size()), 1u) << visits;
    advance(0.5);
    // The card goes from the box and not into his bag, so he lacks it again when the change is
    // told. Further down he has it in the bag, and then no box holds one.
    emptyBox(*boxesWithIt().front());
    tell("Quest State Changed");
    advance(0.5);
    EXPECT_EQ(boxesWithIt().size(), 1u) << "he has thrown it away";

    emptyBox(*boxesWithIt().front());
    give(ItemName::Resources_KeyCard);
    comeBack();
    advance(0.5);
    EXPECT_THAT(boxesWithIt(), IsEmpty());
  }
}

TEST_F(QuestScriptTest, ABoxIsShownAndFilledInOneMomentWhateverIsRememberedOfIt) {
  beginWithScript(R"("start": [{ "show": "Pack" }, { "during": "Find", "stow": { "Resources_KeyCard": "Pack" } }])",
                  "{}", R"({ "template": "World/Box_Bag", "name": "Pack", "active": false, "position": [6, 0, 0] })");
  const auto cards = [this] {
    advance(0.5);
    int count = 0;
    for (const auto* box : findEvery<ContainerObject>()) {
      for (const auto& thing : box->boxTrigger->items()) count += thing && thing->ID() == kKeyCard;
    }
    return count;
  };
  EXPECT_EQ(cards(), 0);
  giveQuest(QuestRuntime::findQuest("Rescue"));
  for (int visits = 0; visits < 3; ++visits) {
    comeBack();
    EXPECT_EQ(cards(), 1) << visits;
  }
  emptyAllBoxes();
  comeBack();
  EXPECT_EQ(cards(), 1) << "he has thrown it away";
}

TEST_F(QuestScriptTest, ATalkAnswersWithTheFirstRowThatHolds) {
  // QuestID in a row stands for the field's value, here Rescue. The first talk gives the quest;
  // the second sends look and counts Keys up to 2, which shuts that row from then on.
  beginWithScript(R"("talk Jack:Speak": [
    { "missing": "QuestID", "give": "QuestID" },
    { "during": ["Find", "Watch"], "unless": { "counts": { "Keys": 2 } }, "send": "Told:look", "count": { "Keys": 2 } },
    { "during": "Find", "ask": { "Heal_Bandages": 1 }, "send": "Found" },
    { "send": "Told:thanks" }])");
  HeardMessages told("Told");
  tell("Jack:Wave");
  EXPECT_FALSE(playerQuest("Rescue"));
  for (int talks = 0; talks < 2; ++talks) tell("Jack:Speak");
  EXPECT_THAT(told.all, ElementsAre("look"));

  give(ItemName::Heal_Bandages);
  tell("Jack:Speak");
  advance(1);
  // Agreeing hands the bandage over and sends Found, which ends Find. The last talk passes the
  // look row, since Keys is 2 though Watch is active, and the ask row, since Find is over, and so
  // gets thanks.
  findFirst<GiveQuestItemsPopup>()->OnOk();
  tell("Jack:Speak");
  EXPECT_THAT(told.all, ElementsAre("look", "thanks"));
  EXPECT_FALSE(Inventory::FindItemInventory(ItemName::Heal_Bandages));
}

TEST_F(QuestScriptTest, OnlyTheOneWhoIsAwaitedEndsHisEscort) {
  const auto escort = [](const std::string& who) {
    return R"({ "nodes": [{ "id": "Way", "next": [], "conditions": [{ "Message": { "message": "Bring" } }], "actions": { "true": [
      { "InstantiateResourceNpcQuestAction": { "resourcePath": "followers/Deckhand", "m_locationTransform": "FollowerSpot", "follower": { "npc_ID": ")" +
           who + R"(", "npc_StartHealth": 90 } } }] } }] })";
  };
  // This takes the place of the Rescue from the constructor. The script is about Rescue, which
  // brings Pim, so Pam has to pass unheard.
  content("quests/Rescue.json", escort("Pim"));
  content("quests/Sequel.json", escort("Pam"));
  beginWithScript(R"("enter NPC_Assistant": { "send": "Told:came" }, "leave NPC_Assistant": { "send": "Told:left" })");
  for (const char* quest : {"Rescue", "Sequel"}) giveQuest(QuestRuntime::findQuest(quest));
  tell("Bring");
  frame();
  HeardMessages told("Told");
  const auto walk = [&](const char* who) {
    for (const char* goal : {"Camp", "Home"}) {
      QuestRuntime::send(nullptr, "TELEPORT_TO_POINT", who, goal);
      advance(0.3);
    }
  };
  createObject("Home");
  walk("Pam");
  EXPECT_THAT(told.all, IsEmpty());
  walk("Pim");
  EXPECT_THAT(told.all, ElementsAre("came", "left"));
}

TEST_F(QuestScriptTest, QuestsAreGivenWokenEndedAndDropped) {
  beginWithScript(R"("on Opened": { "give": "Rescue", "wake": ["Rescue", "Sequel"], "succeed": "Rescue" },
    "on Shut": { "drop": "Rescue", "wake": "NoSuchQuest" })");
  playerJournal()->add(QuestRuntime::findQuest("Sequel"));  // and does not begin by itself
  EXPECT_FALSE(isQuestActive("Sequel"));
  tell("Opened");
  EXPECT_TRUE(isQuestActive("Sequel") && isQuestSuccessful("Rescue"));
  tell("Shut");
  EXPECT_FALSE(playerQuest("Rescue"));
}

TEST_F(QuestScriptTest, WhatIsInHisHandHeCarriesToo) {
  beginWithScript(R"("on QuestMessage": { "carries": { "Weapons_Hatchet": 1 }, "show": "Open" })");
  tell("Opened");
  EXPECT_FALSE(isShown("Open"));
  wear(ItemName::Weapons_Hatchet);
  // The inventory lookup does not find what he wears, so the row's carries has to look at his hand
  // as well.
  EXPECT_FALSE(Inventory::FindItemInventory(ItemName::Weapons_Hatchet));
  tell("Opened");
  EXPECT_TRUE(isShown("Open"));
}

TEST_F(QuestScriptTest, AWaitPutsOffOnlyItsOwnRowAndASceneNamesTheMessage) {
  // The first row waits 2 seconds and the second hides Camp at once, so the wait has to go on
  // while the script's own object is hidden. Open lies below Camp and is seen again only because
  // Swap shows self too.
  beginWithScript(R"("on QuestMessage": [{ "after": 2, "do": "Swap" }, { "disable": "SphereCollider", "hide": "self" }],
    "Swap": { "hide": "Shut", "show": ["Open", "Nobody", "self"], "send": "Told:swapped" })",
                  R"({ "QuestMessage": "Unlocked" })");
  HeardMessages told("Told");
  tell("Opened");
  EXPECT_TRUE(isShown("Camp"));
  tell("Unlocked");
  advance(1.9);
  EXPECT_FALSE(isShown("Camp"));
  advance(0.2);
  EXPECT_TRUE(isShown("Open") && !isShown("Shut"));
  comeBack();
  EXPECT_THAT(told.all, ElementsAre("swapped"));
}

TEST_F(QuestScriptTest, WhatItOwesComesOnceHoweverTheSceneEnds) {
  beginWithScript(R"("start": { "past": "Find", "show": "Open" },
    "on QuestMessage": { "after": 20, "send": ["Found", "Told:late"], "do": "GoOn" },
    "GoOn": { "cutscene": "Film", "give": "Sequel" })");
  for (const bool isKilled : {true, false}) {
    playerJournal()->remove("Sequel");
    playerJournal()->restart(QuestRuntime::findQuest("Rescue"));
    tell("Opened");
    advance(1);
    if (isKilled) restart();
    HeardMessages told("Told");
    isKilled ? beginWith(place_) : comeBack();
    // Open needs Find to be past, so Found has been sent before the start rows are read, only 1
    // second into a wait of 20.
    EXPECT_TRUE(isShown("Open")) << isKilled;
    // Time enough for the 20 seconds and the film of 4, so a second late would be heard.
    advance(25);
    EXPECT_TRUE(isQuestActive("Sequel")) << isKilled;
    EXPECT_THAT(told.all, ElementsAre("late")) << isKilled;
  }
}

TEST_F(QuestScriptTest, ACutsceneHoldsHimAndEndsTheSameWhenItIsSkipped) {
  beginWithScript(R"("enter Player": { "once": true, "cutscene": "Film", "send": "Told:over" })");
  for (const bool skips : {false, true}) {
    const auto* sign = instantiate(*loadTemplate("story/Sign")).findBelow<Model>();
    HeardMessages told("Told");
    tilt(0, 0, 0.1);
    legs().MoveTo({10, 0, 0}, 0);
    ASSERT_TRUE(happensWithin(8, &CutSceneManager::isShowing));
    advance(0.2);
    EXPECT_TRUE(std::ranges::any_of(
        playingSounds(), [](const auto& heard) { return heard->sound->name() == "bell" && heard->gain > 0.5f; }));
    const SoundSource& ownSounds = *hero().playerAudioController->PlayerAudioSource;
    EXPECT_TRUE(ownSounds.muted);
    const Vector3 held = place();
    tilt(1, 0, 1);
    EXPECT_LT(distance(held, place()), 0.01f);
    EXPECT_FALSE(Status::Instance->objectUI->active() || Status::Instance->lines->active());
    EXPECT_TRUE(CutSceneManager::Instance->subtitle->activeInScene() && !sign->isEnabled());

    if (skips) CutSceneManager::Instance->OnClick();
    // Left alone, the film needs the 3 seconds to run out. A skip gets a tenth of one, and must
    // still send what the second shot sends, before the row's own message, and put him where Him
    // would have ended.
    advance(skips ? 0.1 : 3);
    EXPECT_THAT(told.all, ElementsAre("second shot", "over"));
    EXPECT_LT(distance(place(), {10, 0, 6}), 0.3f);
    EXPECT_TRUE(Status::Instance->objectUI->active() && Status::Instance->lines->active());
    EXPECT_TRUE(sign->isEnabled() && !isShown("Film"));
    EXPECT_FALSE(ownSounds.muted);

    // From Spot he is brought into the area again, and once keeps the film from a second start. It
    // holds for this visit only: after comeBack the next pass sees the film again.
    legs().MoveTo({10, 0, 0}, 0);
    EXPECT_FALSE(happensWithin(4, &CutSceneManager::isShowing));
    EXPECT_LT(distance(place(), {10, 0, 0}), 1);
    comeBack();
  }
}

TEST_F(QuestScriptTest, ACutsceneBeginsOnceTheLoadingScreenHasGone) {
  beginWithScript(R"("start": { "cutscene": "Film" })");
  go("Flooded_Village");
  GameManager::Instance->LoadScene(kBareScene);
  advance(0.1);
  ASSERT_TRUE(happensWithin(9, [] { return !LocationLoader::isChangingScene(); }));
  while (LocationLoader::isCovering()) {
    // The film may have been started behind the cover, but its clock has to stand at 0 until the
    // cover has gone.
    EXPECT_TRUE(!CutSceneManager::isShowing() || CutSceneManager::playingScene->seconds() == 0);
    frame();
  }
  EXPECT_TRUE(CutSceneManager::isShowing());
  EXPECT_TRUE(happensWithin(5, [] { return !CutSceneManager::isShowing(); }));
}

// Music is silent meanwhile.
TEST_F(QuestScriptTest, EveryCutsceneHasASoundOfItsOwn) {
  for (Referable* stored : storedBelow("templates/story")) {
    const auto* part = dynamic_cast<const Object*>(stored);
    if (!part) continue;
    for (const ShotTrack* film : part->findAllBelow<ShotTrack>(Inactive::Include)) {
      EXPECT_TRUE(film->shots.empty() || std::ranges::any_of(film->shots, &Shot::sound)) << part->name();
    }
  }
}

TEST_F(QuestScriptTest, ASlipIsToldWithItsLineAndItsRowIsLeftOut) {
  // A misspelt condition must take its whole row with it: were only the word ignored, the row
  // would hold every time and always would be heard.
  content("scripts/Slips.json", R"({ "on Go": [
    { "durring": "Find", "send": "Told:always" },
    { "ask": { "Bandage": 1 } }, { "after": "soon" }, { "send": "Told:sound" }],
    "strat": {} })");
  beginWith(R"({ "Slips": { "QuestID": "Rescue" } })");
  HeardMessages told("Told");
  tell("Go");
  EXPECT_THAT(told.all, ElementsAre("sound"));
  using testing::ContainsRegex;
  EXPECT_THAT(std::exchange(contentFaults(), {}),
              ElementsAre(ContainsRegex("Slips.json.*2.*durring"), ContainsRegex("Bandage"), ContainsRegex("after"),
                          ContainsRegex("strat"), ContainsRegex("no field \"QuestID\"")));
}

// The game's own scripts, for whatever else wants to go by them.
TEST_F(QuestScriptTest, CagesASentryAndTheBridgeTellOfEachStage) {
  beginWith(
      R"({ "name": "Cage", "CageQuestController": {} }, { "name": "Post", "AgrDavaZivOruraruSecondController": {} })");
  const std::tuple<const char*, double, const char*> stages[] = {{"FirstCageOpened", 2, "FirstRunningActivated"},
                                                                 {"FirstCageOpened", 3.5, "ReplacingActivated"},
                                                                 {"CageSentryDies", 3.8, "ActivateAgrLoot"}};
  // The news must be silent until 0.1 before its time and heard once by 0.1 after it. The 2
  // seconds at the end matter: FirstCageOpened also brings news at 3.5, and 1.9 + 0.2 + 2 = 4.1
  // sees that out before the cause is told again.
  for (const auto& [cause, seconds, news] : stages) {
    HeardMessages heard(news);
    tell(cause);
    advance(seconds - 0.1);
    EXPECT_THAT(heard.all, IsEmpty()) << news;
    advance(0.2);
    EXPECT_EQ(heard.all.size(), 1u) << news;
    advance(2);
  }
  HeardMessages works("OpenBridgeWorks");
  giveQuest(QuestRuntime::findQuest("Main_RepairBridge"));
  EXPECT_EQ(works.all.size(), 1u);
}

TEST_F(QuestScriptTest, ACutsceneCanBeginWithItsScene) {
  // Listens before the scene is there, since the cutscene starts with it, and through both visits,
  // so a showing on the second would make the count 2.
  HeardMessages shown("HallShown");
  beginWith(
      R"({ "name": "Hall", "TimelineActivator": { "PPKey": "HallSeen", "Message": "HallShown", "ActivateOnEnable": "StartTimeLine" },
    "children": [{ "template": "story/Cutscene", "name": "Timeline", "ShotTrack": { "shots": [{ "seconds": 1, "at": "Hall" }] } }] })");
  advance(3);
  comeBack();
  advance(3);
  EXPECT_EQ(shown.all.size(), 1u) << "once in a game";
}

}  // namespace
