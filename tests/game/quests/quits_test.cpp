// The player quits at the wrong moment: what the story gives him comes once, and what the quests wait for is told.

#include "game/characters/enemies/enemy_character_controller.h"
#include "game/characters/enemies/enemy_movement_controller.h"
#include "game/core/player/player_quests.h"
#include "game/core/windows/ui_window.h"
#include "game/inventory/windows/box_ui.h"
#include "game/quests/controller/quests_controller.h"
#include "game/world/interaction/quest_objects.h"
#include "quest_runtime/counter.h"
#include "quest_runtime/library.h"
#include "quest_runtime/quest.h"
#include "tests/game/world/world_test.h"
#include "tests/long_run.h"

namespace {

using Framework::General::UI::isOpen;

class QuitsTest : public WorldTest {
 protected:
  QuitsTest() {
    hasStory = true;
    content("templates/quests/Quests.json",
            R"({ "PlayerJournal": {}, "QuestsController": {}, "MrsGiverControl": {}, "QuestSettings": {} })");
  }

  // Clears what was stored, so each round of a loop starts as a new player. comeBackLater() is the
  // counterpart that keeps the saved game.
  void beginAnewWith(const std::string& objects) {
    restart([] { storedSettings().clear(); });
    beginWith(objects);
  }

  // Counts frames rather than seconds, so that a quit can fall between any two steps of the game.
  void frames(int count) {
    for (; count > 0; --count) frame();
  }

  // With the button, as long as there is something to take; the quest's step may end meanwhile.
  void searchCase() {
    Object* found = findObject("Case");
    auto* handle = found ? found->find<InteractionObject>() : nullptr;
    // A missing or used-up case is no failure here: after a quit it may rightly be gone, and the
    // counts at the end decide.
    if (!handle || !handle->canInteract) return;
    apply(*handle);
    happensWithin(0.5, [] { return isOpen<BoxUI>(); });
    EXPECT_FALSE(BoxUI::Instance->canPutItemsInCollection) << "it would go with the step";
  }

  static void takeAll() {
    // Asks whether the window is open before every slot, because taking something can end the step
    // and close the window halfway through.
    for (uint32_t slot = 0; isOpen<BoxUI>() && slot < BoxUI::Instance->collectionSize(); ++slot) {
      if (auto* item = BoxUI::Instance->itemAt(slot)) Inventory::AddItemAndRemove(item);
    }
  }
};

TEST_F(QuitsTest, WhatLiesInACaseOfTheStoryIsHisOnceWheneverHeQuits) {
  content("quests/Search.json", R"({ "nodes": [
    { "id": "Open", "conditions": [{ "Message": { "message": "Loot", "parameter": "Case" } }] }, { "id": "Rest", "next": [], "conditions": [{ "Manual": {} }] }] })");
  for (const bool takesAtOnce : {true, false}) {
    for (const char* during : {"Search/Open", "Search"}) {
      // In steps of 8 this tries 5 moments, 0 to 32; in steps of 1 it tries all 40. Each is played
      // for both kinds of gate, with and without taking the things before the quit.
      for (int framesUntilQuit = 0; framesUntilQuit < 40; framesUntilQuit += shortOrLong(8, 1)) {
        // With "Search/Open" the case goes when its step ends; with "Search" it stays for the
        // whole quest and can be searched again. The first could lose the things, the second could
        // give them twice.
        beginAnewWith(R"({ "StoryGate": { "during": [")" + std::string(during) + R"("] }, "children": [
          { "template": "story/Cache", "name": "Case", "position": [1, 0, 0], "ContainerObject": { "InteractionTime": 0.1, "ObjectName": "Case" },
            "BoxTrigger": { "contents": [{ "item": "Resources_Nails", "amount": 5 }, { "item": "Resources_Rope", "amount": 1 }] } }] })");
        giveQuest(QuestRuntime::findQuest("Search"));
        frame();
        searchCase();
        if (takesAtOnce) takeAll();
        frames(framesUntilQuit);
        // The first visit picks up whatever the quit left behind; the second must find nothing
        // more.
        for (int visit = 0; visit < 2; ++visit) {
          comeBackLater();
          searchCase();
          takeAll();
          advance(2);
        }
        const auto moment = fmt::format("{} {} {}", takesAtOnce, during, framesUntilQuit);
        // An exact count catches both errors: fewer than 5 would be lost, more would be given
        // again.
        EXPECT_EQ(carried(ItemName::Resources_Nails), 5u) << moment;
        EXPECT_EQ(carried(ItemName::Resources_Rope), 1u) << moment;
        EXPECT_TRUE(isNodeActive("Search", "Rest")) << moment;
      }
    }
  }
}

TEST_F(QuitsTest, WhatAStepNeedsIsInItsCaseAgainForWhoeverHasLostIt) {
  content("quests/Mend.json", R"({ "nodes": [{ "id": "Pipe", "next": [], "conditions": [{ "Manual": {} }] }] })");
  beginAnewWith(R"({ "StoryGate": { "during": ["Mend/Pipe"] }, "children": [
    { "template": "story/Cache", "name": "Case", "position": [1, 0, 0], "ContainerObject": { "InteractionTime": 0.1 },
      "BoxTrigger": { "contents": [{ "item": "Resources_Nails", "amount": 5 }] }, "StepSupplies": {} }] })");
  giveQuest(QuestRuntime::findQuest("Mend"));
  frame();
  // Traced: he takes 5, loses none, and the case is gone. The next round finds no case, he still
  // has 5 and loses 1, so the case returns. The last round brings him from 4 back to 5, not to 9,
  // and the case is gone again.
  for (const uint32_t lost : {0, 1, 0}) {
    searchCase();
    takeAll();
    EXPECT_EQ(carried(ItemName::Resources_Nails), 5u);
    Inventory::RemoveItem(ItemName::Resources_Nails, lost, false);
    comeBackLater();
    EXPECT_EQ(findObject("Case") != nullptr, lost > 0);
  }
  // Earlier versions did not count what he took.
  playerQuest("Mend")->setTag("Supplied_Resources_Nails", "");
  // With the tag empty, the five nails he carries must be enough to keep the case away.
  comeBackLater();
  EXPECT_EQ(findObject("Case"), nullptr);
}

TEST_F(QuitsTest, WhatHasHappenedIsToldOnceWheneverHeQuits) {
  struct Case {
    const char* message;  // and its parameter
    const char* parameter;
    const char* objects;
    std::function<void()> deed;
  };
  // Each deed goes through the part of the game that tells the news, so the quit can fall between
  // the deed and its telling.
  const Case cases[] = {
      {"KilledAll", kBareScene, "", [] { QuestRuntime::send(nullptr, "EnemyDead", kBareScene); }},
      {"QuestCageOpened", "Q",
       R"({ "template": "World/Cage_Jammed", "name": "Cage", "position": [0, 0, 6], "CageObject": { "questID": "Q" } })",
       [] { the<CageObject>("Cage").FinishInteraction(); }},
      {"Gang", "Won",
       R"({ "name": "Gang", "position": [0, 0, 5], "StoryFight": { "step": "Count/Wait", "QuestName": "Gang", "SpawnPoints": ["Gang"],
            "WaveSpawnSettings": [{ "EnemySettings": [{ "Enemy": "templates/Enemies/Walker", "Count": 1 }] }] } })",
       [this] {
         const auto walkers = [] { return findEvery<EnemyCharacterController>(); };
         // ASSERT_TRUE returns from the function it stands in, so it needs a lambda without a
         // result. It leaves only the deed; the count at the end then fails too.
         ASSERT_TRUE(happensWithin(5, [&] { return !walkers().empty(); }));
         advance(0.1);
         walkers().front()->Die();
       }},
      {"Begun", "Next", "", [] { QuestsController::Instance->LaunchQuest("Next", 1); }}};
  content("quests/databases.json", R"({ "Story": ["Next"] })");
  content("quests/Next.json", R"({ "actions": { "active": [{ "Message": { "message": "Begun:Next" } }] },
    "nodes": [{ "id": "Only", "next": [], "conditions": [{ "Manual": {} }] }] })");
  for (const auto& [message, parameter, objects, deed] : cases) {
    // The step ends as soon as it is heard, and the counter goes on.
    const std::string news = fmt::format(R"("message": "{}", "parameter": "{}")", message, parameter);
    // The same news feeds the step and the counter. The counter belongs to the quest, and its
    // maximum of 9 leaves room for a second telling to show as 2.
    content("quests/Count.json",
            R"({ "counters": [{ "name": "Heard", "max": 9, "messages": [{ )" + news + R"( }] }], "nodes": [
      { "id": "Wait", "conditions": [{ "Message": { )" +
                news + R"( } }] }, { "id": "Rest", "next": [], "conditions": [{ "Manual": {} }] }] })");
    // 0 quits right after the deed, before a delayed telling can come; the later moments fall
    // around or after it.
    for (const int framesUntilQuit : {0, 10, 40, 70}) {
      beginAnewWith(objects);
      giveQuest(QuestRuntime::findQuest("Count"));
      frame();
      deed();
      frames(framesUntilQuit);
      comeBackLater();
      // Leaves time for news that is told again, or only now, after the return.
      advance(4);
      EXPECT_EQ(playerQuest("Count")->counter("Heard")->value(), 1) << message << " " << framesUntilQuit;
    }
  }
}

TEST_F(QuitsTest, ThoseWhomHeWasFightingAsHeQuitComeForHimAgain) {
  content(
      "quests/Brawl.json",
      R"({ "nodes": [{ "id": "Fight", "next": [], "conditions": [{ "Message": { "message": "Gang", "parameter": "Won" } }] }] })");
  // He stands 22 away from the gang, within its reach of 30, so the fight starts without his
  // walking there.
  beginAnewWith(
      R"({ "name": "Gang", "position": [0, 0, 22], "StoryFight": { "step": "Brawl/Fight", "QuestName": "Gang", "reach": 30, "SpawnPoints": ["Gang"],
          "WaveSpawnSettings": [{ "EnemySettings": [{ "Enemy": "templates/Enemies/Walker", "Count": 1 }] }] } })");
  giveQuest(QuestRuntime::findQuest("Brawl"));
  const auto isHunted = [] {
    const auto* walker = findFirst<EnemyCharacterController>();
    // The walker may not have appeared yet; that counts as not hunting, so the wait simply looks
    // again.
    return walker && walker->movementController->isHuntingNow();
  };
  ASSERT_TRUE(happensWithin(5, isHunted));
  advance(1);  // and he is saved with the place
  comeBackLater();
  EXPECT_TRUE(happensWithin(5, isHunted));
}

}  // namespace
