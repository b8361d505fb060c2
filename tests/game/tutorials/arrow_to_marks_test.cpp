/*
 * Places marks, walls and exits in small scenes written as JSON and checks where the arrow leads
 * the hero. Quests are added with content() before the scene begins, then given; a StoryGate names
 * the steps, as "Quest/Step", during which its mark counts. ArrowToMarks chooses a goal for its
 * arrow from these marks, while an arrow with paths follows named goals once a message starts it.
 * Both need some time to react, so the tests advance before they look at the goal, the direction
 * or the sprite.
 */
#include <fmt/format.h>

#include "engine/core/calendar.h"
#include "engine/scenery/world_sprite.h"
#include "game/core/player/player_quests.h"
#include "game/locations/save/backpack_marks.h"
#include "game/locations/save/hero_loot_manager.h"
#include "game/quests/story/step_marks.h"
#include "game/quests/tracker/track_quest_hud_controller.h"
#include "game/tutorials/pointer_handler.h"
#include "quest_runtime/journal.h"
#include "quest_runtime/library.h"
#include "tests/game/characters/hero/hero_test.h"

namespace {

using ArrowToMarksTest = HeroTest;

// Walks through a whole quest: no arrow for a task without the label "WithArrow", then round the
// wall to the first mark, on to the second, and to the exit when nothing is left to do here.
TEST_F(ArrowToMarksTest, HeIsLedRoundAWallToTheMarkOfEachStepAndThenOut) {
  content("quests/Rescue.json", R"({ "labels": ["WithArrow"], "nodes": [
    { "id": "Find", "conditions": [{ "Message": { "message": "Found" } }] },
    { "id": "Free", "conditions": [{ "Message": { "message": "Freed" } }], "ends": "successful" }] })");
  content("quests/Aside.json", R"({ "nodes": [{ "id": "Go", "next": [], "conditions": [{ "Manual": {} }] }] })");
  beginWith(R"(
    { "ArrowToMarks": {}, "children": [{ "template": "story/Arrow", "name": "Arrow" }] },
    { "name": "Wall", "position": [5, 0, 0], "NavigationObstacle": { "size": [1, 2, 10], "centre": [0, 1, 0] } },
    { "template": "story/Mark", "position": [10, 0, 0], "StoryGate": { "during": ["Rescue/Find"] } },
    { "template": "story/Mark", "position": [10, 0, 8], "StoryGate": { "during": ["Rescue/Free"] } },
    { "template": "story/Mark", "position": [-4, 0, 0], "StoryGate": { "during": ["Aside/Go"] } },
    { "name": "Out", "position": [-14, 0, 0], "LocationExit": {} })");
  const Object& arrow = *findObject("Arrow");
  // The goal is empty whenever the arrow has nothing to point to.
  const auto isPointing = [&] { return bool(arrow.find<PointerHandler>()->goal); };
  giveQuest(QuestRuntime::findQuest("Aside"));
  advance(1);
  EXPECT_FALSE(isPointing());

  giveQuest(QuestRuntime::findQuest("Rescue"));
  advance(1.5);
  EXPECT_TRUE(isPointing());
  // The wall covers z from -5 to 5 at x = 5, so the way to the mark behind it bends past one end.
  // Either end will do, hence the absolute value of z.
  EXPECT_GT(arrow.forward().x, 0.3f);
  EXPECT_GT(std::abs(arrow.forward().z), 0.5f);

  // He stops 1 short of the mark, which is near enough for the arrow to go out even though the
  // step is not yet done.
  legs().MoveTo({9, 0, 0}, 0);
  advance(12);
  EXPECT_FALSE(isPointing());
  tellQuests(nullptr, "Found");
  advance(1.5);
  EXPECT_TRUE(isPointing());
  // From (9, 0, 0) to the mark at (10, 0, 8) the direction is (1, 8) over a length of 8.06, so z
  // is about 0.99.
  EXPECT_GT(arrow.forward().z, 0.9f);

  // Not before he is done with all that he has to do here.
  tellQuests(nullptr, "Freed");
  advance(1.5);
  EXPECT_FALSE(isPointing());
  // This task never had an arrow of its own, but its open mark at x = -4 kept the one to the exit
  // from showing.
  playerJournal()->remove("Aside");
  advance(3);
  EXPECT_TRUE(isPointing());
  // The exit is at x = -14, but the wall stands between again and the first stretch leads
  // sideways, so only a small share of x is asked for.
  EXPECT_LT(arrow.forward().x, -0.2f);
}

TEST_F(ArrowToMarksTest, WhoHasBeenLedHereIsLedOutWhenTheNextStepIsElsewhere) {
  // The second step has its "at" in another location, so after "Talked" nothing is left to do
  // here.
  content("quests/Trip.json", R"({ "title": "T", "labels": ["Main", "WithArrow"], "nodes": [
    { "id": "Talk", "conditions": [{ "Message": { "message": "Talked" } }] },
    { "id": "Walk", "at": "LevelJungleEasy", "conditions": [{ "Manual": {} }], "ends": "successful" }] })");
  // Runs the same quest with and without a mark for its first step. Only whoever had a mark here
  // is shown the exit afterwards, so the second run must end without a goal.
  for (const bool hasStepHere : {true, false}) {
    restart();
    beginWith(
        std::string(
            R"({ "ArrowToMarks": {}, "children": [{ "template": "story/Arrow", "name": "Arrow" }] },
      { "name": "Out", "position": [-14, 0, 0], "LocationExit": {} })") +
        (hasStepHere
             ? R"(, { "template": "story/Mark", "position": [4, 0, 0], "StoryGate": { "during": ["Trip/Talk"] } })"
             : ""));
    giveQuest(QuestRuntime::findQuest("Trip"));
    advance(1.5);
    tellQuests(nullptr, "Talked");
    advance(2);
    EXPECT_EQ(bool(findObject("Arrow")->find<PointerHandler>()->goal), hasStepHere)
        << "whoever only gathers here stays";
  }
}

TEST_F(ArrowToMarksTest, WhoHasLostAThingAgainIsLedToItAndNotToWhoeverWantsIt) {
  // A step that "lapses" opens again when its counter falls back. Spare stays open all the time,
  // since its counter is never filled, but no gate here belongs to it, so it must add no mark.
  content("quests/Errand.json", R"({
  "counters": [{ "name": "Things", "max": 1 }, { "name": "Spares", "max": 1 }], "start": ["Spare", "Fetch"], "nodes": [
    { "id": "Spare", "lapses": true, "next": [], "conditions": [{ "Counter": { "counter": "Spares" } }] },
    { "id": "Fetch", "lapses": true, "conditions": [{ "Counter": { "counter": "Things" } }] },
    { "id": "Bring", "conditions": [{ "Manual": {} }], "ends": "successful" }] })");
  beginWith(R"(
    { "template": "story/Mark", "position": [10, 0, 0], "StoryGate": { "during": ["Errand/Fetch"] } },
    { "template": "story/Mark", "position": [4, 0, 0], "StoryGate": { "during": ["Errand/Bring"] } })");
  giveQuest(QuestRuntime::findQuest("Errand"));
  // The order matters: he first has the thing and is sent to Bring, then loses it. Fetch opens
  // again and must replace the mark of Bring, not join it.
  for (const int things : {1, 0}) {
    playerQuest("Errand")->counter("Things")->setValue(things);
    const std::vector<StepMark> marks = stepMarksHere();
    ASSERT_EQ(marks.size(), 1u);
    EXPECT_EQ(marks[0].step, things ? "Errand/Bring" : "Errand/Fetch");
  }
}

TEST_F(ArrowToMarksTest, WhoHasReachedAMarkAndWanderedOffIsLedBack) {
  content(
      "quests/Rescue.json",
      R"({ "labels": ["WithArrow"], "nodes": [{ "id": "Find", "conditions": [{ "Manual": {} }], "ends": "successful" }] })");
  beginWith(R"(
    { "ArrowToMarks": {}, "children": [{ "template": "story/Arrow", "name": "Arrow" }] },
    { "template": "story/Mark", "position": [1, 0, 0], "StoryGate": { "during": ["Rescue/Find"] } })");
  giveQuest(QuestRuntime::findQuest("Rescue"));
  // A reference, so that each later check sees the present goal and not the one of this moment.
  const Ref<Object>& goal = findObject("Arrow")->find<PointerHandler>()->goal;
  // The mark is only 1 away, so it counts as reached from the start.
  advance(1);
  EXPECT_FALSE(goal);
  // At x = -14 he is 15 from the mark. The arrow stays away for the first 8 seconds and must be
  // back after 20 more.
  legs().MoveTo({-14, 0, 0}, 0);
  advance(8);
  EXPECT_FALSE(goal) << "he may just be looking round";
  advance(20);
  EXPECT_TRUE(goal);
}

TEST_F(ArrowToMarksTest, WhoWalksPastAPointOfAPathIsNotSentBackToIt) {
  // Here the arrow has a path of its own: the message "Onwards" starts it, and its goals are found
  // by their names, one after the other.
  beginWith(R"(
    { "template": "story/Arrow", "name": "Arrow", "PointerHandler": { "paths": { "Onwards": ["Near", "Far"] } } },
    { "template": "story/Goal", "name": "Near", "position": [4, 0, 0], "SphereCollider": { "radius": 0.3 } },
    { "template": "story/Goal", "name": "Far", "position": [12, 0, 0] })");
  tellQuests(nullptr, "Onwards");
  advance(1);
  const Ref<Object>& goal = findObject("Arrow")->find<PointerHandler>()->goal;
  ASSERT_TRUE(goal);
  EXPECT_EQ(goal->name(), "Near");
  // He ends about 4.2 from Near, far outside its collider of radius 0.3, and yet the path must go
  // on to Far, since he is already past the first point.
  legs().MoveTo({7, 0, 3}, 0);
  advance(5);
  ASSERT_TRUE(goal);
  EXPECT_EQ(goal->name(), "Far");
}

// The arrow follows a path to a goal in front of the chest, while the chest itself is marked by a
// gate 1 further on.
TEST_F(ArrowToMarksTest, APathLeadsRoundAWallAndEndsOnAnySideOfWhatIsMarked) {
  content("quests/Chest.json",
          R"({ "nodes": [{ "id": "Open", "conditions": [{ "Manual": {} }], "ends": "successful" }] })");
  beginWith(R"(
    { "template": "story/Arrow", "name": "Arrow", "PointerHandler": { "paths": { "Onwards": ["Before the chest"] } } },
    { "name": "Wall", "position": [5, 0, 0], "NavigationObstacle": { "size": [1, 2, 10], "centre": [0, 1, 0] } },
    { "template": "story/Goal", "name": "Before the chest", "position": [10, 0, 0], "SphereCollider": { "radius": 0.3 } },
    { "template": "story/Mark", "position": [11, 0, 0], "StoryGate": { "during": ["Chest/Open"] } })");
  giveQuest(QuestRuntime::findQuest("Chest"));
  tellQuests(nullptr, "Onwards");
  advance(1.5);
  const Object& arrow = *findObject("Arrow");
  EXPECT_GT(std::abs(arrow.forward().z), 0.5f);
  // He stands 1.4 beside the chest's mark and about 1.7 from the goal, whose radius is 0.3. The
  // path must end all the same, because he has reached what the goal stands for.
  legs().MoveTo({11, 0, 1.4f}, 0);
  advance(12);
  EXPECT_FALSE(arrow.find<PointerHandler>()->goal);
}

TEST_F(ArrowToMarksTest, APathLeadsThroughHisOwnShutDoor) {
  // The two front pieces run from 0.9 to 4.9 on either side of the middle, which leaves a gap of
  // 1.8 for the door. The other three sides are closed, so the door is the only way in to the goal
  // at x = 13.
  beginWith(R"(
    { "template": "story/Arrow", "name": "Arrow", "PointerHandler": { "paths": { "Indoors": ["By the far wall"] } } },
    { "name": "Room", "position": [6, 0, 0], "children": [
      { "template": "building/Door", "rotation": 90 },
      { "NavigationObstacle": { "size": [0.3, 2, 4], "centre": [0, 1, 2.9] } },
      { "NavigationObstacle": { "size": [0.3, 2, 4], "centre": [0, 1, -2.9] } },
      { "NavigationObstacle": { "size": [8, 2, 0.3], "centre": [4, 1, 4.8] } },
      { "NavigationObstacle": { "size": [8, 2, 0.3], "centre": [4, 1, -4.8] } },
      { "NavigationObstacle": { "size": [0.3, 2, 9.6], "centre": [8, 1, 0] } }] },
    { "template": "story/Goal", "name": "By the far wall", "position": [13, 0, 0] })");
  tellQuests(nullptr, "Indoors");
  advance(1.5);
  // Nearly straight ahead: the shut door must not count as an obstacle that bends or ends the way.
  EXPECT_GT(findObject("Arrow")->forward().x, 0.95f);
}

TEST_F(ArrowToMarksTest, ANewcomerIsLedInASideTaskAndFirstInTheOneThatTheTrackerShows) {
  // None of the three has the label "WithArrow"; what brings the arrow here is newcomerUntil, set
  // on ArrowToMarks below.
  for (const char* id : {"Near", "Far"})
    content(
        fmt::format("quests/{}.json", id),
        R"({ "labels": ["Side"], "nodes": [{ "id": "Do", "conditions": [{ "Manual": {} }], "ends": "successful" }] })");
  content("quests/Elsewhere.json", R"({ "labels": ["Side"], "nodes": [
    { "id": "Do", "at": "LevelJungleEasy", "conditions": [{ "Manual": {} }], "ends": "successful" }] })");
  beginWith(R"(
    { "ArrowToMarks": { "newcomerUntil": 10 }, "children": [{ "template": "story/Arrow", "name": "Arrow" }] },
    { "template": "story/Mark", "position": [6, 0, 0], "StoryGate": { "during": ["Near/Do"] } },
    { "template": "story/Mark", "position": [-12, 0, 0], "StoryGate": { "during": ["Far/Do"] } })");
  for (const char* id : {"Near", "Far", "Elsewhere"}) giveQuest(QuestRuntime::findQuest(id));
  advance(1.5);
  const Object& arrow = *findObject("Arrow");
  EXPECT_GT(arrow.forward().x, 0.9f);
  // Far lies on the opposite side, at x = -12, so the change of task shows in the sign of x.
  TrackQuestHUDController::Instance->turnTo("Far");
  advance(2);
  EXPECT_LT(arrow.forward().x, -0.9f);
  // The marks of Near and Far are still open, but the arrow follows the task that the tracker
  // shows, which has no mark here.
  TrackQuestHUDController::Instance->turnTo("Elsewhere");
  advance(2);
  EXPECT_FALSE(arrow.find<PointerHandler>()->goal) << "that way lies another task";
}

// He had died behind the hut, woke up at the gate, and nothing showed him where.
TEST_F(ArrowToMarksTest, WhoIsAfterHisBagIsLedToItAndThenGoesOnWithTheStory) {
  beginWith(R"(
    { "ArrowToMarks": {}, "children": [{ "template": "story/Arrow", "name": "Arrow" }] },
    { "template": "story/Arrow", "name": "Arrow of the place", "PointerHandler": { "paths": { "Onwards": ["Far"] } } },
    { "template": "story/Goal", "name": "Far", "position": [12, 0, 0] },
    { "template": "HeroLoot", "name": "Bag", "position": [-9, 0, 0], "BoxTrigger": { "contents": [{ "item": "Resources_Rope", "amount": 2 }] } })");
  // Asks for the sprite and not for the goal, because the arrow of the place is merely hidden
  // while another one leads. It is expected back later without a second "Onwards".
  const auto isSeen = [](const char* arrow) { return findObject(arrow)->find<PointerHandler>()->sprite->isEnabled(); };
  tellQuests(nullptr, "Onwards");
  // The note comes first: GenerateQuest makes the task of fetching the bag from it. The bag is
  // noted for 1200 seconds, 20 minutes, far longer than the test takes.
  HeroLootManager::noteBag(SceneName::Home, trustedUtcNow() + TimeSpan::ofSeconds(1200), "Bag");
  HeroLootManager::Instance->GenerateQuest();
  frame();
  const std::string task = HeroLootManager::Instance->questHeroLoot->id;
  TrackQuestHUDController::Instance->turnTo(task);
  advance(1.5);
  EXPECT_TRUE(isSeen("Arrow"));
  EXPECT_FALSE(isSeen("Arrow of the place"));
  // The bag lies at x = -9, opposite to Far at x = 12, so the direction tells which of the two he
  // is led to.
  EXPECT_LT(findObject("Arrow")->forward().x, -0.9f);
  // Fetching the bag is played by hand: the object goes first, then the task is set to successful.
  destroyNow(findObject("Bag"));
  playerQuest(task)->setState(QuestRuntime::QuestState::Successful);
  advance(1);
  EXPECT_FALSE(isSeen("Arrow"));
  EXPECT_TRUE(isSeen("Arrow of the place"));
}

// The tracker showed the main task, and the arrow led to a medicine chest for whoever had just taken that on, too.
TEST_F(ArrowToMarksTest, UntilHeHasTurnedToATaskHeIsLedAlongTheMainRoad) {
  // The JSON passes through fmt::format, so its own braces are doubled; the only single pair takes
  // the id, which serves as the label too.
  for (const char* id : {"Main", "Side"})
    content(fmt::format("quests/{}.json", id), fmt::format(R"({{ "labels": ["{}", "WithArrow"], "nodes": [
      {{ "id": "Do", "conditions": [{{ "Manual": {{}} }}], "ends": "successful" }}] }})",
                                                           id));
  beginWith(R"(
    { "ArrowToMarks": {}, "children": [{ "template": "story/Arrow", "name": "Arrow" }] },
    { "template": "story/Mark", "position": [12, 0, 0], "StoryGate": { "during": ["Main/Do"] } },
    { "template": "story/Mark", "position": [-6, 0, 0], "StoryGate": { "during": ["Side/Do"] } })");
  // The side task is taken last and its mark is nearer, 6 against 12. Neither may win, as the
  // tracker has not been turned by hand.
  for (const char* id : {"Main", "Side"}) giveQuest(QuestRuntime::findQuest(id));
  advance(1.5);
  EXPECT_GT(findObject("Arrow")->forward().x, 0.9f);
}

TEST_F(ArrowToMarksTest, WhileHeIsAfterHisBagNoArrowLeadsHimAwayFromIt) {
  content("quests/Hunt.json", R"({ "labels": ["WithArrow"], "nodes": [
    { "id": "Do", "conditions": [{ "Message": { "message": "Hunted" } }], "ends": "successful" }] })");
  // Replaces the scene of a place away from home. The quest Hunt has the label for an arrow but no
  // mark here, so at first the arrow of the place is the one to follow.
  content("scenes/LevelJungleEasy.json", R"([{ "template": "kit/BareFloor" },
    { "ArrowToMarks": {}, "children": [{ "template": "story/Arrow", "name": "Arrow" }] },
    { "template": "story/Arrow", "name": "Arrow of the place", "PointerHandler": { "paths": { "Onwards": ["Far"] } } },
    { "template": "story/Goal", "name": "Far", "position": [12, 0, 0] }, { "name": "Out", "position": [-14, 0, 0], "LocationExit": {} }])");
  begin("LevelJungleEasy");
  const auto isSeen = [](const char* arrow) { return findObject(arrow)->find<PointerHandler>()->sprite->isEnabled(); };
  giveQuest(QuestRuntime::findQuest("Hunt"));
  tellQuests(nullptr, "Onwards");
  advance(1);
  EXPECT_TRUE(isSeen("Arrow of the place"));

  // Stands for a death in this place: the bag is noted, its task made, and the tracker turned to
  // it. No object called "Bag" is written into the scene, so these checks ask only that the other
  // arrows keep still.
  const auto dropBag = [&] {
    BackpackMarks::set(SceneName::LevelJungleEasy, SceneName::LevelJungleEasy);
    HeroLootManager::noteBag(SceneName::LevelJungleEasy, trustedUtcNow() + TimeSpan::ofSeconds(1200), "Bag");
    HeroLootManager::Instance->GenerateQuest();
    HeroLootManager::Instance->CheckQuestExpiryDates();
    advance(1);
    TrackQuestHUDController::Instance->turnTo("Event_ReturnItems");
    advance(1);
  };
  const auto fetchBag = [&] {
    playerQuest("Event_ReturnItems")->setState(QuestRuntime::QuestState::Successful);
    advance(1);
  };
  dropBag();
  EXPECT_FALSE(isSeen("Arrow of the place"));
  fetchBag();
  EXPECT_TRUE(isSeen("Arrow of the place")) << "the story goes on";

  // The second bag comes while Hunt is still open. "Hunted" then ends that quest, which would call
  // up the arrow to the exit if the bag were not waiting.
  dropBag();
  tellQuests(nullptr, "Hunted");
  advance(1);
  EXPECT_FALSE(isSeen("Arrow")) << "he is done with his task, but not with this place";
  fetchBag();
  EXPECT_TRUE(isSeen("Arrow"));
}

// A quest in the rocks wanted stone, and the arrow led him to the exit.
TEST_F(ArrowToMarksTest, HeIsLedFromRockToRockUntilHeHasEnoughOfThem) {
  content(
      "quests/Quarry.json",
      R"({ "labels": ["WithArrow"], "nodes": [{ "id": "Dig", "conditions": [{ "Manual": {} }], "ends": "successful" }] })");
  // The gate's mark does not stand in a place of its own: MarkOverResource puts it over a thing
  // whose template begins with one of the kinds, until he owns 3 of the stone.
  beginWith(R"(
    { "ArrowToMarks": {}, "children": [{ "template": "story/Arrow", "name": "Arrow" }] },
    { "name": "Loose", "template": "World/PickUp_Stone", "position": [9, 0, 0] },
    { "name": "Near", "template": "World/Rock_Stone", "position": [7, 0, 0] },
    { "name": "Far", "template": "World/Rock_Stone", "position": [-12, 0, 0] },
    { "position": [4, 0, 0], "StoryGate": { "during": ["Quarry/Dig"] }, "children": [
      { "template": "story/MarkOver", "MarkOverResource": { "kinds": ["World/PickUp", "World/Rock"], "enough": { "Resources_Sandstone": 3 } } }] })");
  // Gives the x of the first mark, or 0 if there is none; none of the stones lies at 0.
  const auto markAt = [] { return stepMarksHere().empty() ? 0 : stepMarksHere().front().place.x; };
  giveQuest(QuestRuntime::findQuest("Quarry"));
  advance(1.5);
  // The loose stone at 9 is preferred to the rock at 7, although that is nearer.
  EXPECT_EQ(markAt(), 9) << "it takes no hammer";
  destroyNow(findObject("Loose"));
  advance(1);
  // Of the two rocks the nearer one is taken, 7 against 12.
  EXPECT_EQ(markAt(), 7);
  EXPECT_GT(findObject("Arrow")->forward().x, 0.9f);

  // Also when he has stood before the first.
  hero().movementController->TeleportTo({5.8f, 0, 0});
  // At x = 5.8 he is 1.2 from the rock, so the goal counts as reached and goes out.
  advance(1);
  EXPECT_FALSE(findObject("Arrow")->find<PointerHandler>()->goal);
  // The mark moves on to the other rock, and that must bring the arrow back within 2 seconds. Only
  // an unmoved mark that he has already reached stays quiet for longer.
  destroyNow(findObject("Near"));
  advance(2);
  EXPECT_EQ(markAt(), -12);
  EXPECT_TRUE(findObject("Arrow")->find<PointerHandler>()->goal);
  EXPECT_LT(findObject("Arrow")->forward().x, -0.9f);

  // The third stone makes up the amount under "enough", and the mark disappears although the step
  // itself is still open.
  for (int stone = 0; stone < 3; ++stone) give(ItemName::Resources_Sandstone);
  advance(1);
  EXPECT_TRUE(stepMarksHere().empty());
}

TEST_F(ArrowToMarksTest, HisOwnBenchIsMarkedOnceHeHasWhatTheStepTakes) {
  content("quests/Cook.json",
          R"({ "nodes": [{ "id": "Fry", "conditions": [{ "Manual": {} }], "ends": "successful" }] })");
  // Here "Bonfire_" fits the beginning of the object's name, not of its template, which is
  // "story/Clue". With "takes", the mark also waits until he carries what is listed.
  beginWith(R"(
    { "name": "Bonfire_3,4_Left", "template": "story/Clue", "position": [7, 0, 0] },
    { "position": [4, 0, 0], "StoryGate": { "during": ["Cook/Fry"] }, "children": [
      { "template": "story/MarkOver", "MarkOverResource": { "kinds": ["Bonfire_"], "takes": { "Food_RawMeat": 1 } } }] })");
  giveQuest(QuestRuntime::findQuest("Cook"));
  advance(1.5);
  // Without the meat there is no mark at all, neither over the bench nor where the gate stands.
  EXPECT_TRUE(stepMarksHere().empty());
  give(ItemName::Food_RawMeat);
  advance(1);
  ASSERT_EQ(stepMarksHere().size(), 1u);
  // The mark is over the bench at x = 7, not at the gate's own position of 4.
  EXPECT_EQ(stepMarksHere().front().place.x, 7);
}

}  // namespace
