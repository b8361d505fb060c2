/*
 * Plays scenes from several story places: a disguise among guards, script commands, leaks and a
 * pump in the hold of a ship, loot that is given once, and doors that stay open. Most tests put
 * the journal into the needed state, send the messages that the story would send and then look at
 * active steps or objects in the scene. Leaving and returning, or a full restart, shows what was
 * saved. The last test plays two events from beginning to end.
 */
#include <gmock/gmock.h>

#include "game/core/player/player_quests.h"
#include "game/core/windows/ui_window.h"
#include "game/crafting/improving/repair_trigger.h"
#include "game/crafting/improving/repair_ui.h"
#include "game/inventory/windows/box_ui.h"
#include "game/quest_scenes/open_door_script.h"
#include "game/quests/story/chapter_start.h"
#include "game/quests/story/story_objects.h"
#include "game/world/boxes/box_trigger.h"
#include "game/world/interaction/container_object.h"
#include "quest_runtime/journal.h"
#include "quest_runtime/library.h"
#include "tests/game/characters/enemies/enemy_test.h"
#include "tests/game/quests/honest/story_player.h"
#include "tests/heard_messages.h"

// What the outpost, the freighter and the mast have of their own.

namespace {

using Corvane::Inventory::RepairTrigger;
using Corvane::Inventory::RepairUI;
using Framework::General::UI::isOpen;

TEST_F(EnemyTest, NobodyNoticesAShirtLikeHisOwnUntilItComesOff) {
  // Nothing here completes the manual condition, so the quest, and with it the disguise, stays in
  // force for the whole test.
  content("quests/Laundry.json", R"({ "nodes": [{ "id": "Go", "next": [], "conditions": [{ "Manual": {} }] }] })");
  beginWith(
      R"({ "GraChangeClothesController": { "fields": { "QuestID": ["Laundry"] }, "itemsBodyId": ["Clothes_TShirt"] } })");
  spareHero();
  giveQuest(QuestRuntime::findQuest("Laundry"));
  // The wait of just over a second gives the change of clothes time to be noticed by the game
  // before anything is checked.
  const auto dress = [this](ItemName shirt) {
    wear(shirt);
    advance(1.1);
  };
  dress(ItemName::Clothes_TShirt);
  Enemy& sentry = bring("Walker", {0, 0, 20});
  // Puts the sentry five units from the hero each time, so that distance plays no part, and gives
  // it that many seconds to begin hunting.
  const auto isNoticed = [&](double seconds) {
    sentry.object().setPosition(place() + Vector3{0, 0, 5});
    return happensWithin(seconds, [&] { return sentry.movementController->isHunting; });
  };
  advance(1.1);
  EXPECT_FALSE(isNoticed(3));

  dress(ItemName::Clothes_LeatherJacket);
  // Up to here the wrong shirt has been worn for about 4 seconds, which is still within the time
  // of doubt.
  EXPECT_FALSE(isNoticed(3)) << "they doubt their eyes for a while";
  dress(ItemName::Clothes_TShirt);
  // Eight seconds would be long enough to be noticed in the wrong shirt, so putting the right one
  // back on must have ended the doubt.
  EXPECT_FALSE(isNoticed(8)) << "he was quick enough";
  dress(ItemName::Clothes_LeatherJacket);
  // With the wait in dress this makes about 7 seconds, after which he must be noticed within one
  // more.
  advance(6);
  EXPECT_TRUE(isNoticed(1));
}

TEST_F(HeroTest, AScriptPutsAThingIntoOneBoxShowsOneOfSeveralAndAsksWhatHeWears) {
  content("scripts/Steward.json", R"({
    "on Serve": [{ "stow": { "Trash_Screwdriver": "Second" } }, { "showOneOf": ["Left", "Right"] }],
    "on Look": [{ "wears": "Clothes_TShirt", "send": "Told:guest", "stop": true }, { "send": "Told:stranger" }] })");
  beginWith(R"({ "name": "Bar", "Steward": {}, "children": [{ "name": "Left" }, { "name": "Right" }] },
    { "template": "World/Box_Crate", "name": "First", "position": [6, 0, 0] },
    { "template": "World/Box_Crate", "name": "Second", "position": [-6, 0, 0] })");
  tellQuests(nullptr, "Serve");
  const auto holds = [](const char* box) {
    return findObject(box)->findBelow<Framework::Inventory::BoxTrigger>()->ExistItem(
        static_cast<uint32_t>(ItemName::Trash_Screwdriver));
  };
  EXPECT_TRUE(!holds("First") && holds("Second"));
  // The search finds active objects only, so the hidden one gives null. The two results differ
  // exactly when one of them is shown and the other is not.
  EXPECT_NE(findObject("Left") != nullptr, findObject("Right") != nullptr);

  HeardMessages told("Told");
  tellQuests(nullptr, "Look");
  wear(ItemName::Clothes_TShirt);
  tellQuests(nullptr, "Look");
  // The second answer is "guest" alone, because the matching step stops the script before it can
  // send "stranger" as well.
  EXPECT_THAT(told.all, testing::ElementsAre("stranger", "guest"));
}

TEST_F(HeroTest, WhomTheSeaWashesAwayFromALeakMendsItOnlyOnceHeIsBack) {
  content("scripts/Sea.json", R"({ "on Flood": { "shiftHero": "Ashore" } })");
  beginWith(R"({ "name": "Ashore", "position": [6, 0, 0] }, { "name": "Leak", "Sea": {}, "RepairTrigger": {} })");
  give(ItemName::Resources_Wood).currentStackSize = 3;
  give(ItemName::Resources_Rope).currentStackSize = 2;
  HeardMessages repaired("Repaired");
  // Presses the button and returns how many repairs were reported since the last call; the
  // exchange empties the list, so nothing is counted twice.
  const auto mend = [&] {
    RepairUI::Instance->Repair();
    return std::exchange(repaired.all, {}).size();
  };
  findFirst<RepairTrigger>()->Show();
  // The flood moves him six units away while the repair window is open, and the button must then
  // do nothing.
  tellQuests(nullptr, "Flood");
  advance(0.1);
  EXPECT_EQ(mend(), 0u);
  findFirst<RepairTrigger>()->Show();
  advance(0.1);
  // No new wood or rope was given in between, so the refused attempt has not used up what the
  // repair needs.
  EXPECT_EQ(mend(), 1u);
}

// Below the freighter's deck.
class HoldTest : public HeroTest {
 protected:
  HoldTest() { beginWith(); }

  // Restarts the quest, hands over the key card and lets a second pass before it reports the deal,
  // so that the quest is already waiting for that message.
  void openDormitoryFor(const std::string& quest) {
    playerJournal()->restart(QuestRuntime::findQuest(quest));
    give(ItemName::Resources_KeyCard);
    advance(1);
    tellQuests(nullptr, "NpcDealComplete:" + quest);
  }
};

TEST_F(HoldTest, ThePumpAlsoStopsWhileHeIsAway) {
  // Enters the hold anew each time. The search skips inactive objects, so a hidden water surface
  // counts as dry.
  const auto isFlooded = [this] {
    go("Cargo_Ship_Inside");
    advance(1);
    return findObject("Water/Surface") != nullptr;
  };
  openDormitoryFor("Main_ToTheBottom");
  EXPECT_TRUE(isFlooded());
  tellQuests(nullptr, "ToTheBottom:StartPump");
  go(kBareScene);
  EXPECT_FALSE(isFlooded());
  go(kBareScene);
  // The pump's time runs out while he is in another scene, and the water has to be back when he
  // enters.
  advance(150);
  EXPECT_TRUE(isFlooded());
}

TEST_F(HoldTest, ALeakThatWasMendedAsThePumpStoppedIsDoneOnceItRunsAgain) {
  openDormitoryFor("Main_ToTheBottom");
  go("Cargo_Ship_Inside");
  advance(1);
  tellQuests(nullptr, "ToTheBottom:StartPump");
  // The pump stops again after about 150 seconds, and the quest falls back to the step of starting
  // it.
  advance(151);
  ASSERT_TRUE(isStepActive("Main_ToTheBottom/EnablePump"));
  // This report comes while the quest waits for the pump and not for the repair. It must be
  // remembered, so that the next start leads straight to the journal instead of to a leak that is
  // already mended.
  tellQuests(nullptr, "ToTheBottom:Done");
  advance(1);
  tellQuests(nullptr, "ToTheBottom:StartPump");
  advance(3);
  EXPECT_TRUE(isStepActive("Main_ToTheBottom/Journal"));
}

TEST_F(HoldTest, LeaksAnewForTheEventThoughTheStorysLeakIsMended) {
  // The story's quest is finished beforehand; its mended leak must not carry over to the event,
  // which uses the same hold and messages.
  countAsDone(*QuestRuntime::findQuest("Main_ToTheBottom"), *playerJournal());
  openDormitoryFor("Event_ToTheBottom");
  go("Cargo_Ship_Inside");
  advance(1);
  EXPECT_TRUE(findObject("Crack"));
  tellQuests(nullptr, "ToTheBottom:StartPump");
  advance(3);
  EXPECT_TRUE(isStepActive("Event_ToTheBottom/RepairCrack"));
}

TEST_F(HeroTest, WhatTheTelephonistLeavesIsHisOnceThoughHeQuitsAtTheLastWord) {
  beginWith("");
  countAsDone(*QuestRuntime::findQuest("Main_MementoMori"), *playerJournal());
  go("Cargo_Ship");
  tellQuests(nullptr, "LastWish:Heard");
  // Ends the game without an explicit save and looks for the loot again. Pointers from before the
  // restart are void, so the new one is returned, or null if the loot is gone.
  const auto comeBack = [this] {
    frame();
    restart();
    begin("Cargo_Ship");
    advance(0.5);
    return findObject("By the wreckage/Loot");
  };
  Object* left = comeBack();
  ASSERT_TRUE(left);
  left->find<ContainerObject>()->ApplyInteraction();
  // The box takes a moment to open, and its window has to be there before everything can be taken
  // from it.
  ASSERT_TRUE(happensWithin(3, [] { return isOpen<BoxUI>(); }));
  BoxUI::Instance->TakeAll();
  EXPECT_FALSE(comeBack());
}

TEST_F(HeroTest, ADoorThatTheStoryHasOpenedStaysOpen) {
  beginWith(R"({ "name": "Lid", "LocationSavingObject": {}, "OpenDoorScript": {} })");
  // The flag tells whether the door has been opened: it is false at first, and it must be true
  // again when the place is loaded anew.
  EXPECT_FALSE(findFirst<OpenDoorScript>()->CanInteract);
  findFirst<OpenDoorScript>()->DoorOpen();
  go("Flooded_Village");
  go(kBareScene);
  EXPECT_TRUE(findFirst<OpenDoorScript>()->CanInteract);
}

// The map brings him back to the freighter now and then.
TEST_F(StoryPlayer, TheFreighterLeaksAgainAndHasAGuest) {
  // Both sources of chance start from the same fixed seed, so a failure can be repeated.
  dice() = mood = Random(1);
  beginAt("10");
  for (const char* id : {"Event_ToTheBottom", "Event_MadScientist"}) {
    // The event is started directly instead of waiting for the map to offer it, and it then gets a
    // moment to appear before it is played.
    QuestsController::Instance->SpawnLocationEvent(id);
    live(1);
    playSideQuest(id, 30);
    EXPECT_TRUE(isQuestSuccessful(id)) << id;
  }
}

}  // namespace
