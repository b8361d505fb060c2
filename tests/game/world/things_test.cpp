/*
 * Plays short scenes, written as JSON, in which a survivor gathers, opens, mends, blows up or
 * chooses between the things around him. A test builds its scene with beginWith or begin, acts
 * through apply or through the hero's own Interact and StopInteract, and lets time pass with frame
 * or advance. It then compares the bag, the screen, the open windows, the hero's target or the
 * messages that overhear collects. comeBackLater stands between two visits, and whatever is
 * checked after it has to outlast the absence; objects are looked up by name again from there on.
 */
#include "engine/localisation/localisation.h"
#include "engine/navigation/navigation_obstacle.h"
#include "engine/text/strings.h"
#include "game/characters/hero/ways_to_things.h"
#include "game/core/windows/ui_window.h"
#include "game/inventory/windows/box_ui.h"
#include "game/world/boxes/box_trigger.h"
#include "game/world/interaction/container_object.h"
#include "game/world/interaction/door_object.h"
#include "game/world/interaction/repair_object.h"
#include "tests/game/world/world_test.h"

REGISTER(MessageNotes)

namespace {

using Framework::General::UI::isOpen;
using enum RequiredInstrument;
using ThingsTest = WorldTest;

// A slot that has been emptied stays in the list as a null entry, so the size of the list would
// count too much.
size_t stacksIn(const BoxTrigger& box) {
  return std::ranges::count_if(box.items(), [](const auto& item) { return item.get() != nullptr; });
}

TEST_F(ThingsTest, WhatIsGatheredGivesItsYieldOnceAndStaysGone) {
  beginWith(
      R"({ "template": "World/Tree_T1", "position": [4, 0, 0] }, { "template": "World/Rock_Stone", "position": [-4, 0, 0] },
               { "template": "World/Bush_Berries", "position": [0, 0, 4] }, { "template": "World/PickUp_Canister", "position": [0, 0, -4] })");
  const struct {
    std::string name;
    RequiredInstrument tool;
    // Strokes that still bring nothing; the yield comes with one more, so Tree_T1 gives its wood
    // at the fourth and Bush_Berries at the second.
    int strokes;
    ItemName yield;
    uint32_t amount;
  } cases[] = {{"Tree_T1", StoneAxe, 3, ItemName::Resources_Wood, 3},
               {"Rock_Stone", IronVizudoz, 2, ItemName::Resources_Sandstone, 3},
               {"Bush_Berries", None, 1, ItemName::CollectiveFood_Berries, 3},
               {"PickUp_Canister", None, 1, ItemName::Resources_GasCanister, 1}};
  Texts& heard = overhear({"GetResourceID"});
  for (const auto& [name, tool, strokes, yield, amount] : cases) {
    SCOPED_TRACE(name);
    InteractionObject& thing = the(name);
    for (int stroke = 0; stroke < strokes; ++stroke) {
      EXPECT_EQ(carried(yield), 0u);
      EXPECT_EQ(apply(thing, tool), tool == None ? 0 : 1);
    }
    apply(thing, tool);
    EXPECT_EQ(carried(yield), amount);
    // Taking the texts out empties the list for the next case, while heard still refers to the
    // list being filled. Comparing the whole list also rules out a second message for the same
    // yield.
    EXPECT_EQ(std::exchange(heard, {}), Texts{fmt::format("GetResourceID:{}:{}", static_cast<int>(yield), amount)});
  }
  comeBackLater();
  for (const auto& gathered : cases) EXPECT_FALSE(findObject(gathered.name)) << gathered.name;
  EXPECT_EQ(carried(ItemName::Resources_Wood), 3u);
}

TEST_F(ThingsTest, WhatDoesNotFitIntoTheBagStaysWhereItIs) {
  beginWith(R"({ "template": "World/Tree_T1", "position": [4, 0, 0] },
    { "name": "Pair", "position": [0, 0, 4], "SendMessageOnApplyInteraction": { "sendMessages": ["Taken"] },
      "PickUpObject": { "PickUpItems": [{ "pickupItem": "Resources_Rope" }, { "pickupItem": "Resources_Nails", "Chance": 101 }] } })");
  Texts& heard = overhear({"Taken", "GetResource"});
  fillBag(1);
  // The two items come together or not at all: the rope must not be taken alone when the nails
  // find no place.
  apply(the("Pair"));
  EXPECT_EQ(carried(ItemName::Resources_Rope), 0u);
  fillBag();
  // An accepted stroke with a tool returns 1 in the gathering test. Here 0 means that the full bag
  // turns the stroke away, so five of them do not wear the tree down.
  for (int stroke = 0; stroke < 5; ++stroke) EXPECT_EQ(apply(the("Tree_T1"), TitanAxe), 0);
  EXPECT_TRUE(the("Tree_T1").canInteract);
  EXPECT_EQ(heard, Texts());

  // With room in the bag the same pair can still be taken, so the refused attempt has not used it
  // up.
  Inventory::RemoveAllItemsInventory(false);
  apply(the("Pair"));
  EXPECT_EQ(carried(ItemName::Resources_Rope) + carried(ItemName::Resources_Nails), 2u);
  // The list also receives the GetResource texts, and Taken has to be the last of them all.
  EXPECT_EQ(heard.back(), "Taken");
}

TEST_F(ThingsTest, TheButtonNamesWhatHeLacks) {
  beginWith(R"({ "template": "World/Tree_T5", "position": [1.2, 0, 0] })");
  // One whole press of the button, then a frame so that the answer is on the screen before it is
  // read.
  const auto says = [&](const std::string& words) {
    hero().Interact();
    hero().StopInteract();
    frame();
    return contains(screen(), words);
  };
  // Auto mode must do both within half a second: switch itself off and give the reason.
  const auto autoModeStopsWith = [&](const std::string& words) {
    hero().Auto();
    advance(0.5);
    return !hero().AutoFlag && contains(screen(), words);
  };
  // He does have an axe, but not one that is good enough for this tree; the message must name the
  // one he needs.
  give(ItemName::Weapons_BoneAx);
  frame();
  const std::string wantsTool =
      "You need a tool: " + ItemManager::database()->item(ItemName::Weapons_FireAxe)->nameLocalize();
  EXPECT_TRUE(says(wantsTool));
  // The message has to be gone before auto mode is tried, or the old text would satisfy the second
  // check as well. The assertion makes sure of it.
  advance(10);
  ASSERT_FALSE(contains(screen(), wantsTool));
  EXPECT_TRUE(autoModeStopsWith(wantsTool));

  give(ItemName::Weapons_FireAxe);
  // The right axe is in his hands now, so the full bag is the one obstacle left and must be the
  // reason given.
  fillBag();
  frame();
  const std::string bagIsFull = localisation().textOrTerm("Inventory/IsFull_Inventories");
  EXPECT_TRUE(says(bagIsFull));
  advance(10);
  ASSERT_FALSE(contains(screen(), bagIsFull));
  EXPECT_TRUE(autoModeStopsWith(bagIsFull));
}

TEST_F(ThingsTest, HeDoesNotRunOffFromWhatHeLacksAToolFor) {
  beginWith(R"({ "template": "World/Rock_Stone", "position": [1.4, 0, 0] },
    { "name": "Lever far off", "position": [-8, 0, 0], "SimpleInteractionObject": {} },
    { "name": "Lever nearby", "position": [-4, 0, 0], "SimpleInteractionObject": {} })");
  const Ref<Object> nearby = findObject("Lever nearby");
  nearby->setActive(false);
  // The rock lies at x 1.4 and the levers at -4 and -8, so he only gets below -1 by setting off
  // towards a lever.
  const auto walksAway = [&] {
    frame();
    hero().Interact();
    hero().StopInteract();
    advance(1);
    return hero().object().position().x < -1;
  };
  // With the nearer lever switched off, the other one is eight metres away: he stays at the rock
  // and is told what he lacks.
  EXPECT_FALSE(walksAway());
  EXPECT_TRUE(contains(screen(), "You need a tool"));
  advance(10);
  nearby->setActive(true);
  EXPECT_TRUE(walksAway());
  EXPECT_FALSE(contains(screen(), "You need a tool")) << "he has found something else to do";
  // Back at the start, with the rock and the nearer lever gone, he does walk to the far one. So it
  // was within his range all along, and it was the rock that held him in the first check.
  stepTo({0, 0, 0});
  destroyNow(nearby.get());
  destroyNow(&the("Rock_Stone").object());
  EXPECT_TRUE(walksAway());
}

TEST_F(ThingsTest, NobodyIsToldAtTheVeinThatHisIronPickIsMissing) {
  for (const auto& [tool, isMissing] :
       {std::pair{ItemName::Weapons_Spear, true}, {ItemName::Weapons_IronVizudoz, false}}) {
    // A fresh start for each tool keeps the second round from being judged by the spear or the
    // message of the first.
    restart();
    beginWith(
        R"({ "position": [0, 0, 6], "SphereCollider": { "isArea": true, "radius": 1 }, "TriggerNeedVizuDoz": {} })");
    give(tool);
    stepTo({0, 0, 6});
    EXPECT_EQ(contains(screen(), "You need a tool"), isMissing) << textOf(tool);
  }
}

TEST_F(ThingsTest, WorkLastsItsTimeAtEveryFrameRateAndBeginsAnewWhenBrokenOff) {
  beginWith(R"({ "name": "Dig", "QuestInteractionObject": { "InteractionTime": 2, "questName": "Q", "ObjectName": "Pit",
                                                            "requiredInstrument": "Resources_Rope" } })");
  Texts& heard = overhear({"StartQuestObjectIteraction", "FinishedQuestObjectIteraction"});
  InteractionObject& work = the("Dig");
  // Without the rope the work does not even begin, so not even the start message is sent.
  apply(work);
  EXPECT_EQ(heard, Texts());
  // One rope is enough for all six starts below, since the work asks for it but does not use it
  // up.
  carry(ItemName::Resources_Rope, 1);

  for (const double step : {1.0 / 12, 1.0 / 30, 1.0 / 144}) {
    // Finished work leaves canInteract false, which is also what ends the loop below, so it is
    // switched on again for the next frame rate.
    work.canInteract = true;
    apply(work);
    advance(1.5);
    // Broken off after 1.5 of its 2 seconds. The idle second that follows would carry a timer
    // still running past its end, and the next start must need the full 2 seconds, not the
    // remaining 0.5.
    work.BrakeInteraction();
    advance(1);
    heard.clear();
    apply(work);
    double worked = 0;
    // The limit of 5 seconds turns work that never ends into a failed check instead of an endless
    // loop.
    for (; work.canInteract && worked < 5; worked += step) run().frame(step);
    // The end can only be noticed at a frame, so the tolerance grows with the step: 0.125 seconds
    // at 12 frames a second, about 0.01 at 144.
    EXPECT_NEAR(worked, 2, 1.5 * step);
    EXPECT_EQ(heard, (Texts{"StartQuestObjectIteraction:Q:Pit", "FinishedQuestObjectIteraction:Q:Pit"}));
  }
}

TEST_F(ThingsTest, ABoxIsSearchedOnceAndKeepsWhatIsLeftUntilItIsEmpty) {
  // GenerateLoot is off so that the box holds just the two stacks listed here and the counts below
  // are exact.
  beginWith(R"({ "template": "World/Box_Crate", "position": [1, 0, 0], "ContainerObject": { "GenerateLoot": false },
    "BoxTrigger": { "uniqueName": "Stash", "contents": [{ "item": "Resources_Rope", "amount": 2 }, { "item": "Resources_Nails", "amount": 5 }] } })");
  Texts& heard = overhear({"Loot", "FirstLoot"});
  apply(the("Box_Crate"));
  // The first search takes time: the window is still shut after 1.4 seconds and open after 1.6.
  advance(1.4);
  EXPECT_FALSE(isOpen<BoxUI>());
  advance(0.2);
  ASSERT_TRUE(isOpen<BoxUI>());
  Inventory::AddItemAndRemove(BoxUI::Instance->itemAt(0));
  closeWindows();
  advance(0.6);
  // The first opening is reported under the unique name as well as the template, and the order of
  // the texts is compared too.
  EXPECT_EQ(heard, (Texts{"Loot:Cache", "FirstLoot:Stash", "FirstLoot:World/Box_Crate", "Loot:Stash",
                          "Loot:World/Box_Crate"}));

  comeBackLater();
  Texts& later = overhear({"FirstLoot"});
  EXPECT_EQ(stacksIn(the<BoxTrigger>("Box_Crate")), 1u);
  // The box has been searched before, so this time the window opens at once, without any advance.
  apply(the("Box_Crate"));
  ASSERT_TRUE(isOpen<BoxUI>());
  // The nails are still in slot 1: taking the rope left slot 0 empty and did not move them up.
  Inventory::AddItemAndRemove(BoxUI::Instance->itemAt(1));
  closeWindows();
  advance(0.6);
  EXPECT_EQ(later, Texts());
  EXPECT_FALSE(hero().interactionTarget) << "nobody looks into a robbed chest again";

  // Once emptied, the box is not there at the next visit, though it did outlast the first one with
  // the nails still inside.
  comeBackLater();
  EXPECT_FALSE(findObject("Box_Crate"));
  EXPECT_EQ(carried(ItemName::Resources_Rope), 2u);
  EXPECT_EQ(carried(ItemName::Resources_Nails), 5u);
}

TEST_F(ThingsTest, AnEmptiedCupboardShutsAtTheNextPressAndLeavesTheButtonToItsNeighbour) {
  beginWith(R"(
    { "template": "World/Cupboard_Kitchen", "name": "Emptied", "position": [2.5, 0, 0], "ContainerObject": { "GenerateLoot": false },
      "BoxTrigger": { "uniqueName": "Emptied", "contents": [{ "item": "Resources_Rope", "amount": 2 }] } },
    { "template": "World/Cupboard_Kitchen", "name": "Full", "position": [-3.5, 0, 0] })");
  apply(the("Emptied"));
  advance(2.5);
  ASSERT_TRUE(isOpen<BoxUI>());
  // The first press takes the rope and leaves the window open; the second finds nothing more to
  // take and shuts it.
  BoxUI::Instance->TakeAll();
  EXPECT_TRUE(isOpen<BoxUI>());
  BoxUI::Instance->TakeAll();
  EXPECT_FALSE(isOpen<BoxUI>());
  advance(0.6);
  // The emptied cupboard is nearer, at 2.5 metres against 3.5, and still gives way to the full
  // one.
  EXPECT_EQ(hero().interactionTarget, findObject("Full"));
}

TEST_F(ThingsTest, OfThingsAboutEquallyNearWhatAQuestMarksComesFirstAndWhatIsEmptiedLast) {
  beginWith(R"(
    { "template": "World/Cupboard_Kitchen", "name": "Emptied", "position": [1.2, 0, 0], "ContainerObject": { "GenerateLoot": false },
      "BoxTrigger": { "uniqueName": "Emptied", "contents": [{ "item": "Resources_Rope", "amount": 2 }] } },
    { "template": "World/Cupboard_Kitchen", "name": "Unsearched", "position": [0, 0, 1.6] },
    { "template": "story/Person", "name": "Rick", "position": [-1.9, 0, 0], "StoryPerson": { "npcName": "Rick" } },
    { "template": "story/Sign", "name": "Over Rick", "position": [-1.9, 0, 0] },
    { "template": "World/Bush_Bamboo", "position": [0, 0, -1.3] }, { "template": "World/Rock_Stone", "position": [1, 0, -1] })");
  // With the pick in his bag the rock is a real rival and is not passed over for want of a tool.
  give(ItemName::Weapons_IronVizudoz);
  const Ref<Object> mark = findObject("Over Rick");
  apply(the("Emptied"));
  advance(2.5);
  BoxUI::Instance->TakeAll();
  closeWindows();
  // Rick wins the first round from 1.9 metres, the farthest of all, because of the sign over him.
  // Once the sign is off, the cupboard at 1.6 beats the bamboo at 1.3, the rock at about 1.4 and
  // the emptied cupboard at 1.2.
  for (const char* wanted : {"Rick", "Unsearched"}) {
    advance(0.6);
    EXPECT_EQ(hero().interactionTarget, findObject(wanted));
    mark->setActive(false);
  }
}

TEST_F(ThingsTest, AfterACaseHeMeansTheOneWhoIsMarkedBesideItButWhatHeBreaksOpenHeFinishesFirst) {
  // A clue is done with after one use, so the marked Rick comes next. A sealed box needs more than
  // one stroke, so it stays the target until it is broken.
  for (const auto& [thing, meant] : {std::pair("story/Clue", "Rick"), {"World/Box_Sealed", "Thing"}}) {
    beginWith(fmt::format(R"(
      {{ "template": "{}", "name": "Thing", "position": [1, 0, 0] }},
      {{ "template": "story/Person", "name": "Rick", "position": [-2.2, 0, 0], "StoryPerson": {{ "npcName": "Rick" }} }},
      {{ "template": "story/Sign", "name": "Mark", "position": [-2.2, 0, 0] }})",
                          thing));
    give(ItemName::Weapons_IronVizudoz);
    advance(0.6);
    // At first the nearer thing wins over the mark, 1 metre against 2.2, so the change checked
    // below comes from having used it.
    ASSERT_EQ(hero().interactionTarget, findObject("Thing"));
    hero().Interact();
    advance(0.1);
    hero().StopInteract();
    advance(3);
    EXPECT_EQ(hero().interactionTarget, findObject(meant));
  }
}

TEST_F(ThingsTest, OfTwoThingsUnderOneMarkHeMeansTheOtherOnceHeHasUsedOne) {
  beginWith(R"(
    { "template": "story/Clue", "name": "Notice", "position": [1, 0, 0] },
    { "template": "story/Clue", "name": "Bucket", "position": [1.4, 0, 0] },
    { "template": "story/Sign", "name": "Mark", "position": [1.4, 0, 0] })");
  advance(0.6);
  // The mark covers both clues, so the nearer one comes first; using it is what hands the turn to
  // the other.
  ASSERT_EQ(hero().interactionTarget, findObject("Notice"));
  hero().Interact();
  advance(0.1);
  hero().StopInteract();
  advance(3);
  EXPECT_EQ(hero().interactionTarget, findObject("Bucket"));
}

// There he uses his benches again and again, but nobody tells him the same thing twice in a row.
TEST_F(ThingsTest, WhomHeHasHeardOutAtHomeHeLeavesForTheMarkedOneBesideHim) {
  // The scene is put in place before begin loads it by name, so Home holds just these people and a
  // bare floor.
  content("scenes/Home.json", R"([{ "template": "kit/BareFloor" },
    { "template": "story/Person", "name": "Guest", "position": [1, 0, 0], "StoryPerson": { "npcName": "Larson" } },
    { "template": "story/Person", "name": "Rick", "position": [-2.2, 0, 0], "StoryPerson": { "npcName": "Rick" } },
    { "template": "story/Sign", "name": "Mark", "position": [-2.2, 0, 0] }])");
  begin("Home");
  advance(0.6);
  ASSERT_EQ(hero().interactionTarget, findObject("Guest"));
  hero().Interact();
  advance(0.1);
  hero().StopInteract();
  advance(3);
  EXPECT_EQ(hero().interactionTarget, findObject("Rick"));
}

// Without his backpack on, what others carry would soon fill his hands.
TEST_F(ThingsTest, TheBagThatHeHasLostComesBeforeTheBoxesAroundIt) {
  beginWith(R"(
    { "template": "World/Cupboard_Kitchen", "name": "Cupboard", "position": [0, 0, 1.3] },
    { "template": "HeroLoot", "position": [-3, 0, 0], "BoxTrigger": { "contents": [{ "item": "Resources_Rope", "amount": 2 }] } })");
  advance(0.6);
  // A bag nobody has looked into wins from 3 metres against a cupboard at 1.3. Once FirstCheck is
  // false, distance decides again.
  EXPECT_EQ(hero().interactionTarget, findObject("HeroLoot"));
  the<BoxTrigger>("HeroLoot").FirstCheck = false;  // he has looked, and left something in it
  advance(0.6);
  EXPECT_EQ(hero().interactionTarget, findObject("Cupboard"));
}

TEST_F(ThingsTest, NobodyReachesThroughAShutDoor) {
  // The walls end at x -0.8 and 0.8, which leaves a gap of 1.6 metres for the door. They reach
  // beyond 31 metres on either side, so there is no short way round.
  beginWith(
      R"({ "name": "Left", "position": [-16, 0, 3], "NavigationObstacle": { "size": [30.4, 2, 0.3] }, "BoxCollider": { "size": [30.4, 4, 0.3] } },
               { "name": "Right", "position": [16, 0, 3], "NavigationObstacle": { "size": [30.4, 2, 0.3] }, "BoxCollider": { "size": [30.4, 4, 0.3] } },
               { "template": "World/Door_Key", "position": [0, 0, 3] }, { "template": "World/Box_Crate", "position": [0, 0, 3.8] })");
  stepTo({0, 0, 2});
  advance(0.5);
  // The box is only 1.8 metres from him; it is the shut door between them that leaves no place to
  // use it from.
  EXPECT_FALSE(placeToUse(the("Box_Crate"), place(), hero().navAgent->areas));
  the<DoorObject>("Door_Key").OpenDoor();
  advance(3);
  EXPECT_TRUE(placeToUse(the("Box_Crate"), place(), hero().navAgent->areas));
}

// Furniture stands close together there.
TEST_F(ThingsTest, AtHomeTheNearestIsMeantAlsoWhereItIsHisChest) {
  begin("Home");
  const auto put = [](const char* thing, Vector3 beside) -> Object& {
    return instantiate(*loadTemplate(thing), place() + beside, {});
  };
  const Object& chest = put("World/Box_Crate", {1, 0, 0});
  put("World/Bonfire", {0, 0, 1.5f});
  auto& things = *chest.find<BoxTrigger>();
  things.AddItem(static_cast<uint32_t>(ItemName::Resources_Wood), 5, 0);
  // The chest counts as looked into but still holds wood. In the test of the lost bag that state
  // lost to a nearer cupboard; here the chest is the nearest, 1 metre against 1.5 for the fire,
  // and must win.
  things.FirstCheck = false;
  advance(0.6);
  EXPECT_EQ(hero().interactionTarget, &chest);
}

TEST_F(ThingsTest, ASecondPressDoesNotBeginASearchAnew) {
  beginWith(R"({ "template": "World/Box_Crate", "position": [1, 0, 0] })");
  // The waits add up to 1.8 seconds, enough for a search of about 1.5. Had the second press begun
  // it anew, only 0.8 would have passed and the window would still be shut.
  for (const double wait : {1.0, 0.8}) {
    hero().Interact();
    frame();
    hero().StopInteract();
    advance(wait);
  }
  EXPECT_TRUE(isOpen<BoxUI>());
}

TEST_F(ThingsTest, ASealFillsItsChestOnceWhenItBreaks) {
  beginWith(R"({ "template": "World/Box_Sealed", "position": [3, 0, 0] })");
  for (int stroke = 0; stroke < 2; ++stroke) apply(the("Box_Sealed"), TitanVizudoz);
  // Two strokes are not enough: the chest inside stays out of reach until the third breaks the
  // seal.
  EXPECT_FALSE(the("Strongbox").canInteract);
  apply(the("Box_Sealed"), TitanVizudoz);
  ASSERT_TRUE(the("Strongbox").canInteract);

  BoxTrigger& chest = the<BoxTrigger>("Strongbox");
  // The added rope makes one stack for certain, so finding at least two means that the breaking
  // seal has put something in as well.
  chest.AddItem(static_cast<uint32_t>(ItemName::Resources_Rope), 1, 0);
  const size_t found = stacksIn(chest);
  ASSERT_GE(found, 2u);
  apply(the("Strongbox"));
  Inventory::AddItemAndRemove(BoxUI::Instance->itemAt(0));
  comeBackLater();
  EXPECT_FALSE(the("Box_Sealed").canInteract);
  EXPECT_TRUE(the("Strongbox").canInteract);
  // One stack fewer after the return: the chest is not filled a second time, and what was taken
  // stays taken.
  EXPECT_EQ(stacksIn(the<BoxTrigger>("Strongbox")), found - 1);
}

TEST_F(ThingsTest, APasswordBoxOnlyOpensForItsOwnConfirmation) {
  beginWith(
      R"({ "name": "Safe", "TriggerBase": {}, "BoxTrigger": {}, "PasswordContainerObject": { "questID": "Q", "dealID": 2 } })");
  // The first has the right quest but the wrong deal, the second the reverse; both parts must
  // match.
  for (const char* other : {"NpcPasswordConfirm:Q:1", "NpcPasswordConfirm:R:2"}) QuestRuntime::sendComposite({}, other);
  EXPECT_FALSE(isOpen<BoxUI>());
  QuestRuntime::sendComposite({}, "NpcPasswordConfirm:Q:2");
  EXPECT_TRUE(isOpen<BoxUI>());
}

TEST_F(ThingsTest, AGeneratorAsksForTheSameThingsAtEveryVisitAndItsDoorStaysOpen) {
  beginWith(R"({ "template": "World/Door_Powered", "position": [0, 0, 5] },
    { "template": "World/Generator", "position": [2, 0, 0], "CallsOnApplyInteraction": { "onApply": "Door_Powered.OpenDoor" } })");
  draws({0});
  apply(the("Generator"));
  EXPECT_FALSE(press("repairButton"));
  comeBackLater();

  carry(ItemName::Resources_ScrapMetal, 4);
  carry(ItemName::Resources_Rope, 1);
  // A different draw waits for the second visit. The price must still be the one fixed at the
  // first: 3 of the 4 pieces of scrap, which leaves 1.
  draws({0.5});
  apply(the("Generator"));
  ASSERT_TRUE(press("repairButton"));
  EXPECT_EQ(carried(ItemName::Resources_ScrapMetal), 1u);
  comeBackLater();
  EXPECT_FALSE(the("Generator").canInteract);
  EXPECT_TRUE(named("RepairedLook").active());
  EXPECT_FALSE(the<NavigationObstacle>("Door_Powered").isEnabled());
}

TEST_F(ThingsTest, AJammedDoorOpensOnceItIsMended) {
  beginWith(R"({ "template": "World/Door_Broken", "position": [0, 0, 3] })");
  apply(the("Door_Broken"));
  EXPECT_FALSE(press("repairButton"));
  // The repair window from the failed attempt is closed first, so that the next press is made in a
  // new one.
  closeWindows();
  carry(ItemName::Resources_ScrapMetal, 3);
  carry(ItemName::Resources_Rope, 1);
  apply(the("Door_Broken"));
  EXPECT_TRUE(press("repairButton"));
  EXPECT_EQ(carried(ItemName::Resources_ScrapMetal), 0u);
  comeBackLater();
  EXPECT_TRUE(the<DoorObject>("Door_Broken").IsOpen());
  EXPECT_FALSE(named("Boards").active());
}

TEST_F(ThingsTest, AKeypadOpensForTheWholeCodeOnly) {
  beginWith(R"({ "template": "World/Door_Code", "position": [0, 0, 2] })");
  apply(the("Keys"));
  advance(0.3);
  // Key14 confirms what has been entered. A refused entry must be dropped with it, or the 4, 7, 1
  // and 9 of the first two tries would stand before the right code.
  const auto opensFor = [&](const std::vector<int>& keys) {
    for (const int key : keys) press(fmt::format("Key{}", key));
    press("Key14");
    return the<DoorObject>("Door_Code").IsOpen();
  };
  EXPECT_FALSE(opensFor({4, 7, 1}));
  EXPECT_FALSE(opensFor({9}));
  // Typed digits and pressed keys go into one entry: the 4 comes from the keyboard, the other four
  // from the buttons, and the letter does not spoil it.
  input().typeText("e4");
  frame();
  EXPECT_TRUE(opensFor({7, 1, 9, 5}));
  advance(1.5);
  EXPECT_FALSE(MenuExit::isAnyOpen());
}

TEST_F(ThingsTest, HeStandsStillWhileTheStairsCarryHim) {
  beginWith(R"({ "position": [0, 0, 3], "SphereCollider": { "isArea": true, "radius": 1 },
                 "ShiftHeroPosition": { "appearPosition": "Upstairs", "picture": "Dark" }, "children": [{ "name": "Dark", "active": false }] },
               { "name": "Upstairs", "position": [-12, 0, -12] })");
  // The area begins at z 2, half a metre ahead, so holding the key takes him into it within the
  // first 0.3 seconds.
  stepTo({0, 0, 1.5f});
  const auto waitWithKeyHeld = [&](double seconds) {
    tilt(0.7f, 0.7f, seconds);
    return place();
  };
  const Vector3 foot = waitWithKeyHeld(0.3);
  EXPECT_TRUE(named("Dark").active());
  const int health = hero().Health;
  // While he is being carried he cannot be hurt, just as he cannot walk.
  hero().TakeDamage(10, DamageType::Hit, false, false, 0);
  EXPECT_EQ(hero().Health, health);
  EXPECT_LT(distance(waitWithKeyHeld(0.5), foot), 0.1f);
  EXPECT_LT(distance(waitWithKeyHeld(1), {-12, 0, -12}), 0.1f);

  advance(0.4);
  EXPECT_FALSE(named("Dark").active());
  // The same key that did nothing on the stairs moves him again, and the blow below hurts him
  // again.
  EXPECT_GT(distance(waitWithKeyHeld(0.6), {-12, 0, -12}), 1);
  hero().TakeDamage(10, DamageType::Hit, false, false, 0);
  EXPECT_LT(hero().Health, health);
}

TEST_F(ThingsTest, AFuseIsLitOnceAndItsBlastHurtsOnce) {
  // Set before the scene begins, so the flag already stands when the truck is created.
  PlayerPrefsExtend::SetInt("E_UM_LRM_PickupNotExploded", 1);
  beginWith(R"({ "name": "Truck", "CarExplodeObject": { "InteractionTime": 2, "explodeCollider": "Blast" },
                 "children": [{ "name": "Blast", "SphereCollider": { "isArea": true, "radius": 3 }, "CarExplodeDamage": {} }] })");
  Texts& heard = overhear({"PickupExploded"});
  const int health = hero().Health;
  apply(the("Truck"));
  advance(1);
  // Neither a second press nor breaking off may restart or put out the burning fuse: at 1.9
  // seconds nothing has happened yet, and the blast still comes on time.
  apply(the("Truck"));
  the("Truck").BrakeInteraction();
  advance(0.9);
  EXPECT_EQ(hero().Health, health);
  advance(4);
  // He stays inside the blast for seconds and still loses 30 only once.
  EXPECT_EQ(hero().Health, health - 30);
  EXPECT_EQ(heard, Texts{"PickupExploded:Truck"});
  comeBackLater();
  EXPECT_FALSE(the("Truck").canInteract);
}

TEST_F(ThingsTest, TheQuestsHearOfABlastAlsoWhenHeQuitsBeforeTheSmokeHasCleared) {
  PlayerPrefsExtend::SetInt("RoadBlockNotExploded", 1);
  beginWith(R"({ "name": "Lorry", "RoadblockExplodeObject": { "InteractionTime": 1 } })");
  apply(the("Lorry"));
  advance(1.5);
  comeBackLater();
  // Listening starts after the return, so the message only counts if it is sent then, although the
  // fuse burnt down before he left.
  const Texts& heard = overhear({"RoadBlockExploded"});
  advance(1.5);
  EXPECT_EQ(heard, Texts{"RoadBlockExploded"});
}

TEST_F(ThingsTest, ACageNeedsItsKeyAndKeepsItAndStaysOpen) {
  beginWith(R"({ "template": "World/Cage_Jammed", "name": "Cage", "position": [0, 0, 6],
                 "CageObject": { "InteractionTime": 1, "requiredInstrument": "CardAccess_Green", "doorObstacle": "Lock" } })");
  apply(the("Cage"));
  advance(1.2);
  EXPECT_TRUE(named("Lock").active());
  carry(ItemName::CardAccess_Green, 2);
  apply(the("Cage"));
  advance(1.2);
  EXPECT_FALSE(named("Lock").active());
  // One of the two cards stays in the cage. Without a card the same wait left the lock in place.
  EXPECT_EQ(carried(ItemName::CardAccess_Green), 1u);
  comeBackLater();
  EXPECT_FALSE(named("Lock").active() || the("Cage").canInteract);
}

}  // namespace
