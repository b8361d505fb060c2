/*
 * Tries single props of the story in small scenes or in the game's own: a prop is given a message,
 * a quest, a date or a stretch of time, and then its goal, its place or its very existence is
 * read. Where it goes through several states, the steps build on one another and cannot be
 * reordered.
 */
#include "engine/scenery/world_sprite.h"
#include "engine/widgets/image.h"
#include "game/core/player/player_quests.h"
#include "game/quest_scenes/cutscenes/shot_track.h"
#include "game/quest_scenes/cutscenes/timeline_loading_cover.h"
#include "game/tutorials/pointer_handler.h"
#include "quest_runtime/library.h"
#include "tests/game/characters/hero/hero_test.h"

namespace {

using StoryPropsTest = HeroTest;

TEST_F(StoryPropsTest, TheArrowLeadsFromGoalToGoal) {
  beginWith(
      R"({ "template": "story/Arrow", "PointerHandler": { "paths": { "pathToBox": ["A", "B"], "Shouted": ["B"] } } },
    { "template": "story/Goal", "name": "A", "position": [6, 9, 0] },
    { "template": "story/Goal", "name": "B", "position": [6, 0, 6] }, { "name": "Rick", "position": [0, 1, 3] })");
  PointerHandler& arrow = *findFirst<PointerHandler>();
  const auto goal = [&] { return arrow.sprite->isEnabled() ? arrow.goal->name() : ""; };
  EXPECT_EQ(goal(), "");
  // A message starts from what the last one left: MoveToPalm has no path here and leaves B
  // standing, the third takes the goal away, and the last begins pathToBox at A.
  const std::pair<const char*, const char*> heard[] = {
      {"Shouted", "B"}, {"MoveToPalm", "B"}, {"DC_WayToSingingCaves", ""}, {"ActivateBoxArrow", "A"}};
  for (const auto& [message, leadsTo] : heard) {
    tellQuests(nullptr, message);
    EXPECT_EQ(goal(), leadsTo) << message;
  }
  advance(1);
  // A hangs 9 high, and an arrow that pointed up at it from the origin would have only 6 / 10.8,
  // about 0.55, in x. It therefore has to lie level.
  EXPECT_GT(arrow.object().forward().x, 0.95f);
  for (const auto& [z, leadsTo] : {std::pair(0.f, "B"), std::pair(6.f, "")}) {
    legs().MoveTo({6, 0, z}, 0);
    advance(3);
    EXPECT_EQ(goal(), leadsTo);
  }
  arrow.ToSwitchPointer(findObject("Rick"));
  EXPECT_EQ(findObject("Rick")->position().y, 1);
}

TEST_F(StoryPropsTest, TheRobotsLiftsComeWithTheirStoryAndStillTakeHimUpAfterIt) {
  const std::pair<const char*, const char*> lifts[] = {{"Abandoned_mine", "Main_RobotBase1"},
                                                       {"Smugglers_Cove_cave", "Main_RobotBase2"},
                                                       {"Hospital", "Main_GeneralBattleRec"}};
  for (const auto& [scene, quest] : lifts) {
    restart();
    begin(scene);
    EXPECT_FALSE(findObject("Going down")) << scene;
    giveQuest(QuestRuntime::findQuest(quest));
    hearOut(1);
    // Going down is ridden before the quest is ended. It is then set to successful, so Going up is
    // the ride after the story.
    for (const auto& [cabin, landing] : {std::pair("Going down", "Lower landing"), {"Going up", "Upper landing"}}) {
      ASSERT_TRUE(findObject(cabin)) << scene;
      hero().movementController->TeleportTo(findObject(cabin)->position());
      advance(3);
      EXPECT_LT(distance(place(), findObject(landing)->position()), 1) << scene;
      playerQuest(quest)->setState(QuestRuntime::QuestState::Successful);
      hearOut(1);
    }
  }
}

TEST_F(GameTest, TheCoverGoesWithTheNextCutsceneOrByItself) {
  content("templates/Film.json", R"({ "TimelinePlayer": { "length": 60 } })");
  place<TimelinePlayer>("Film");
  auto* cover = place<TimelineLoadingCover>("story/Cover");
  cover->Show();
  // The film that was there before does not lift the cover; it goes by itself between 9.5 and 10.5
  // seconds. Further down, a film placed after Show lifts it within 1 second.
  advance(9.5);
  EXPECT_EQ(cover->cover->colour().a, 1);
  advance(1);
  EXPECT_FALSE(cover->object().active());

  cover->Show();
  place<TimelinePlayer>("Film");
  advance(1);
  EXPECT_FALSE(cover->object().active());
}

TEST_F(GameTest, ABinderGivesEachTrackWhatItsPathNames) {
  content("scenes/Stage.json", R"([{ "name": "House", "children": [{ "name": "Door", "Animator": {} }] },
    { "TimelinePlayer": {}, "SignalTrack": [{}, {}, {}], "TimelineSceneBinder": { "sceneBindings": [
      { "objectName": "House/Door", "componentType": "Animator" }, { "objectName": "Door" },
      { "objectName": "House", "componentType": "Animator" }, { "objectName": "House" }] } }])");
  scenes().load("Stage");
  advance(0.2);
  const auto tracks = findFirst<TimelinePlayer>()->tracks();
  EXPECT_EQ(tracks[0]->target.get(), findObject("Door")->findByName("Animator"));
  // Door lies below House, so its bare name leads nowhere and the track stays empty.
  EXPECT_FALSE(tracks[1]->target);
  // House has no Animator, and the track is expected to hold the object itself.
  EXPECT_EQ(tracks[2]->target.get(), findObject("House"));
}

TEST_F(GameTest, PumpkinsStandOnlyInTheirSeason) {
  using namespace std::chrono;
  content("templates/Pumpkins.json", R"({ "PumpkinsOFF": {} })");
  for (const auto& [day, stand] : {std::pair(October / 21, false), std::pair(October / 22, true),
                                   std::pair(November / 14, true), std::pair(November / 15, false)}) {
    ::time().setWall(sys_days(2026y / day) + 12h);
    // The Ref turns false when the component is gone, and one frame is all it gets to go. Both
    // ends of the season count: 22 October and 14 November still have pumpkins.
    const Ref<Component> pumpkins = place<Component>("Pumpkins");
    frame();
    EXPECT_EQ(bool(pumpkins), stand);
  }
}

}  // namespace
