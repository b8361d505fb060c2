/*
 * Checks that an event with a fight is held back while a main quest has a battle in the same
 * place. fightsByPlace() gathers from the scenes which quests fight where, and the test compares
 * that with the events and the main quests of the controller. The order of the main quest list
 * matters, since an event can only disturb quests that come after the one it waits for.
 */
#include <set>

#include "game/locations/location_exit.h"
#include "game/quests/controller/quests_controller.h"
#include "game/quests/story/story_objects.h"
#include "tests/game_test.h"
#include "tests/sleeping_scenes.h"

namespace {

// The quests that have a fight in each place of the map, or in a scene below it.
std::map<std::string, std::set<std::string>> fightsByPlace() {
  // From a scene below to the one whose exit leads there; if several do, the first one found
  // stays.
  std::map<std::string, std::string> above;
  std::map<std::string, std::set<std::string>> byScene, byPlace;
  for (const auto& scene : sleepingScenes()) {
    for (const Object* root : scene->roots()) {
      for (const auto* exit : root->findAllBelow<LocationExit>(Inactive::Include)) {
        if (exit->GotoSubScene) above.emplace(exit->SceneNameTo, scene->name());
      }
      for (const auto* fight : root->findAllBelow<StoryFight>(Inactive::Include))
        byScene[scene->name()].insert(fight->step.substr(0, fight->step.find('/')));
    }
  }
  for (const auto& [scene, quests] : byScene) {
    const auto outside = above.find(scene);
    byPlace[outside == above.end() ? scene : outside->second].insert(quests.begin(), quests.end());
  }
  return byPlace;
}

TEST_F(GameTest, NoEventFightsWhereAMainQuestHasABattle) {
  const auto& story = *loadTemplate("quests/Quests")->find<QuestsController>();
  auto fights = fightsByPlace();
  int battles = 0;
  for (const ScenesNameEvent& event : story.scenesNameEventList) {
    const std::set<std::string>& here = fights[textOf(event.nameScene)];
    if (!here.contains(event.questID)) continue;
    bool isPossible = false;
    for (const QuestStartOption& option : story.mainQuestsList) {
      // The flag is set at the end of the loop's body, so the quest the event waits for isn't
      // checked itself, only those behind it. If the event starts after the second of four quests,
      // the third and fourth are checked.
      if (isPossible && here.contains(option.quest->id)) {
        EXPECT_TRUE(option.flagNotStartEvents) << event.questID << " in the middle of " << option.quest->id;
        ++battles;
      }
      isPossible = isPossible || option.quest->id == event.startAfterQuestID;
    }
  }
  EXPECT_GT(battles, 5);
}

}  // namespace
