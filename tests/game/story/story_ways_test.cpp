// Wherever the story sends the survivor, he can get there and back.

#include <gmock/gmock.h>

#include <ranges>
#include <set>

#include "engine/navigation/navigation.h"
#include "engine/text/strings.h"
#include "game/core/player/player_quests.h"
#include "game/core/player/the_hero.h"
#include "game/locations/global_settings_locations.h"
#include "game/locations/location_exit.h"
#include "game/quests/story/chapters.h"
#include "game/quests/story/story_objects.h"
#include "quest_runtime/library.h"
#include "tests/game/global_map/map_test.h"
#include "tests/game/quests/story_so_far.h"

namespace {

using QuestRuntime::QuestState;

// Adds to the map fixture a check of the ground between the hero and a goal, and a trip through an
// exit of the present location.
class StoryWaysTest : public MapTest {
 protected:
  // The path is sought to the nearest walkable point within reach of the goal, or to the goal
  // itself if there is none. Its last corner must then lie less than reach from the goal. Heights
  // are left out of that distance, so a goal above the floor still counts.
  static bool canWalkTo(Vector3 goal, float reach) {
    NavigationPath way;
    return navigation().findPath(heroObject()->position(), navigation().nearest(goal, reach).value_or(goal), way) &&
           distance(way.corners.back().atHeight(0), goal.atHeight(0)) < reach;
  }

  void leaveFor(SceneName scene) {
    // Exits that are switched off are searched as well.
    const auto exits = findEvery<LocationExit>(Inactive::Include);
    const auto exit = std::ranges::find(exits, GameManager::Scenes().at(scene), &LocationExit::SceneNameTo);
    // A failed ASSERT leaves this helper before the missing exit is dereferenced, but the calling
    // test goes on.
    ASSERT_NE(exit, exits.end()) << "no way to " << textOf(scene);
    // He does not walk there: the way is only measured, then the exit is triggered directly. A
    // blocked way is therefore reported without ending the trip.
    EXPECT_TRUE(canWalkTo((*exit)->object().position(), 2)) << "to " << textOf(scene);
    (*exit)->ExitFromLocation();
    arrive();
    ASSERT_EQ(game().CurrentSceneName, scene);
  }
};

TEST_F(StoryWaysTest, WhatLiesInsideAPlaceIsEnteredFromItAndLeftWhereHeWentIn) {
  beginWith();
  game().SetLVL(50);
  for (const auto* place : loadAssets<GlobalMap::BaseMapLocationConfiguration>("map/locations")) {
    if (!place->nestedLocation) continue;
    SCOPED_TRACE(place->name());
    go(textOf(place->sceneToLoad));
    const std::string inner = textOf(place->nestedLocation->sceneToLoad);
    const auto exits = findEvery<LocationExit>(Inactive::Include);
    // The position is copied now, since this exit belongs to the scene that he is about to leave.
    const Vector3 wayIn = (*std::ranges::find(exits, inner, &LocationExit::SceneNameTo))->object().position();
    leaveFor(place->nestedLocation->sceneToLoad);
    leaveFor(place->sceneToLoad);
    // On his return he must stand beside the entrance that he took, less than 4 away, and not at
    // some other arrival point of the place.
    EXPECT_LT(distance(heroObject()->position(), wayIn), 4);
    leaveFor(SceneName::MapScene);
  }
}

TEST_F(StoryWaysTest, EveryLeadCanBeWalkedTo) {
  beginWith();
  // Many steps may share a place; the set lets each be visited once.
  std::set<SceneName> places;
  for (const Chapter& chapter : chapters()) {
    for (const StoryStep& step : chapter.quests) places.insert(step.place);
  }
  for (const SceneName place : places) {
    go(textOf(place));
    for (const auto* gate : findEvery<StoryGate>()) {
      // A gate without a child called "Lead" has nothing to walk to and passes.
      const Object* lead = gate->object().child("Lead");
      EXPECT_TRUE(!lead || canWalkTo(lead->position(), 1)) << gate->during.front();
    }
  }
}

TEST_F(StoryWaysTest, TheMapShowsThePlaceOfEachMainQuestAndHisLevelLetsHimIn) {
  hasStory = true;
  openMap();
  for (const Chapter& chapter : chapters()) {
    for (const StoryStep& step : chapter.quests) {
      SCOPED_TRACE(step.quest);
      skipStoryTo(step.quest);
      // Looks at the map afresh on each call, because the locations may change when the scene is
      // entered again below.
      const auto isShown = [&] {
        return std::ranges::any_of(map().AllLocations,
                                   [&](const auto& spot) { return spot->GetConfiguration()->leadsTo(step.place); });
      };
      if (!isShown()) go("MapScene");
      EXPECT_TRUE(isShown());
      // The level is compared before this step's own experience is added, so a step cannot pay for
      // its own admission.
      EXPECT_GE(game().LVL(), GlobalSettingsLocations::settingOf(step.place)->minLVL);
      game().AddExperience(step.experience);
    }
  }
}

// The whole story of the version before, with the experience that each quest paid there.
constexpr std::pair<const char*, int> kShortStory[] = {{"Bunker_Tutorial", 350},
                                                       {"Start_Wall", 250},         {"Start_Bench", 300},
                                                       {"Main_FirstTrip", 400},     {"Main_MeetJill", 600},
                                                       {"Main_Camp", 600},          {"Main_adv_DavaZivOruraru_1", 900},
                                                       {"Main_Smelter", 1200},      {"Main_Brackets", 1100},
                                                       {"Main_Tollman", 1200},      {"Main_RepairBridge", 2800},
                                                       {"Main_adv_Crossing", 1500}, {"Main_SecondIsland", 1950},
                                                       {"Main_Sergeant", 2250},     {"Main_Cove", 2650},
                                                       {"Main_Hospital", 3000}};

// The parameter is the number of those quests that he has done.
class OlderStoryTest : public MapTest, public testing::WithParamInterface<int> {
 protected:
  // Builds the journal of the short story up to the parameter, rewrites the save during a restart
  // and opens the map again. With 3, the first three quests are successful, he has gained 350 +
  // 250 + 300 = 900 experience, and Main_FirstTrip is given to him.
  void comeBackWithAnOlderGame() {
    hasStory = true;
    openMap();
    // Taken out first, so that the list below alone decides whether the tutorial is done, given or
    // absent.
    journal().remove("Bunker_Tutorial");
    for (const auto& [id, experience] : kShortStory | std::views::take(GetParam())) {
      journal().add(QuestRuntime::findQuest(id))->setState(QuestState::Successful, QuestRuntime::Inform::No);
      game().AddExperience(experience);
    }
    // With all 16 quests done there is no next one to give, and the index would lie past the end.
    if (GetParam() < std::ssize(kShortStory))
      QuestsController::Instance->AddQuest(QuestRuntime::findQuest(kShortStory[GetParam()].first));

    // That id was the prospector's then.
    restart([] {
      // Works on the stored text: an entry ending in "Active;2" or "Successful;2" gets a 1 in
      // place of the 2. Other entries stay as they are.
      std::string saved = storedSettings().getText("Save1");
      for (const std::string entry : {"Main_adv_DavaZivOruraru_1;Active;", "Main_adv_DavaZivOruraru_1;Successful;"})
        saved = replaced(saved, entry + "2", entry + "1");
      storedSettings().setText("Save1", saved);
    });
    openMap();
  }
};

TEST_P(OlderStoryTest, GoesOnToTheHuntersWithoutAGapOrAPlaceAboveHisLevel) {
  comeBackWithAnOlderGame();
  while (!isQuestSuccessful("Main_Hunters2")) {
    // Stops at the first gap in the story; the lines below dereference the main quest, and the
    // loop would otherwise have nothing to finish.
    ASSERT_TRUE(mainQuest()) << "at level " << game().LVL();
    const StoryStep& step = *stepOfQuest(mainQuest()->id);
    EXPECT_GE(game().LVL(), GlobalSettingsLocations::settingOf(step.place)->minLVL) << step.quest;
    EXPECT_FALSE(step.quest == "Main_Prospector" && playerQuest("Main_Smelter")) << "he has done that";
    mainQuest()->setState(QuestState::Successful);
    hearOut();
    // After a step at home, or the tutorial, the quests of Home are checked by hand, because the
    // test never goes there itself.
    if (step.place == SceneName::Home || step.quest == "Bunker_Tutorial")
      QuestsController::Instance->CheckRunQuest(SceneName::Home);
  }
}
// The end of the range is exclusive, hence the + 1: the parameters run from 0, nothing done, to
// 16, everything done.
INSTANTIATE_TEST_SUITE_P(QuestsDone, OlderStoryTest, testing::Range<int>(0, std::size(kShortStory) + 1));

}  // namespace
