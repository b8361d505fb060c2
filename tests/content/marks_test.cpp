#include <set>

#include "game/locations/location_exit.h"
#include "game/locations/map_marker.h"
#include "game/quests/actions/game_conditions.h"
#include "game/quests/story/steps_of_places.h"
#include "game/quests/story/story_objects.h"
#include "quest_runtime/conditions.h"
#include "quest_runtime/library.h"
#include "quest_runtime/quest.h"
#include "tests/game_test.h"
#include "tests/sleeping_scenes.h"

namespace {

using QuestRuntime::MessageCondition;
using QuestRuntime::NodeState;

// The steps over whose places a sign may float.
std::set<std::string> markedSteps() {
  std::set<std::string> steps;
  for (const auto& scene : sleepingScenes()) {
    for (const Object* root : scene->roots()) {
      for (const MapMarker* sign : root->findAllBelow<MapMarker>(Inactive::Include)) {
        const auto* gate =
            sign->markerSprite == "quest_mark" ? sign->object().findAbove<StoryGate>(Inactive::Include) : nullptr;
        if (gate) steps.insert(gate->during.begin(), gate->during.end());
        EXPECT_FALSE(sign->object().find<StoryGate>()) << "a gate hides only what hangs below it: " << scene->name();
      }
    }
  }
  return steps;
}

TEST_F(GameTest, WhoeverAStepSendsHimToWearsAMark) {
  const auto marked = markedSteps();
  EXPECT_GT(marked.size(), 300u);
  for (const auto* database : QuestRuntime::allDatabases()) {
    for (const auto& quest : database->quests) {
      for (const QuestRuntime::Node& node : quest->nodes) {
        const auto* texts = node.texts.find(NodeState::Active);
        const bool awaitsSomebody = std::ranges::any_of(node.conditions, [](const auto& condition) {
          const auto* heard = dynamic_cast<const MessageCondition*>(condition.get());
          return heard && (heard->message == "NPC_PLAYER_INTERACTED" || heard->message == "HandedOver");
        });
        if (!awaitsSomebody || !texts || texts->hud.empty()) continue;
        const std::string step = quest->id + "/" + node.id;
        EXPECT_TRUE(marked.contains(step) || marked.contains(quest->id)) << step;
      }
    }
  }
}

// On the map the way to a place has its arrow; a place that lies below another has only this mark.
TEST_F(GameTest, TheWayDownToAStepWearsAMark) {
  const std::set<std::string> carriedThere = {"Main_BadHead/Caught"};
  std::set<std::string> below;
  for (const auto& scene : sleepingScenes()) {
    for (const Object* root : scene->roots()) {
      for (const LocationExit* exit : root->findAllBelow<LocationExit>(Inactive::Include)) {
        if (exit->GotoSubScene) below.insert(exit->SceneNameTo);
      }
    }
  }
  const auto marked = markedSteps();
  int steps = 0;
  for (const auto* database : QuestRuntime::allDatabases()) {
    for (const auto& quest : database->quests) {
      for (const QuestRuntime::Node& node : quest->nodes) {
        const auto* texts = node.texts.find(NodeState::Active);
        const bool leadsDown = std::ranges::any_of(node.conditions, [&](const auto& condition) {
          const auto* place = dynamic_cast<const LocationRelatedQuestCondition*>(condition.get());
          return place && below.contains(textOf(place->m_parameter));
        });
        const std::string step = quest->id + "/" + node.id;
        if (!leadsDown || !texts || texts->hud.empty() || carriedThere.contains(step)) continue;
        ++steps;
        EXPECT_TRUE(marked.contains(step)) << step;
      }
    }
  }
  EXPECT_GT(steps, 10);
}

// The map looks for the place of a task in the files of its scene.
TEST_F(GameTest, WhereAStepHasItsMarkIsAlsoKnownElsewhere) {
  for (const auto& scene : sleepingScenes()) {
    const auto place = parseEnum<SceneName>(scene->name());
    if (!place) continue;
    for (const Object* root : scene->roots()) {
      for (const MapMarker* sign : root->findAllBelow<MapMarker>(Inactive::Include)) {
        const auto* gate = sign->object().findAbove<StoryGate>(Inactive::Include);
        if (sign->markerSprite != "quest_mark" || !gate) continue;
        // Who stands in the gate of another quest is there only while that goes on.
        const Object* around = gate->object().parent();
        if (around && around->findAbove<StoryGate>(Inactive::Include)) continue;
        for (const std::string& step : gate->during) {
          EXPECT_TRUE(stepsIn(*place).contains(step)) << step << " in " << scene->name();
        }
      }
    }
  }
}

// Whoever has left a fight that he has to win, or died in it, is led back into it.
TEST_F(GameTest, AFightThatDoesNotFillItsPlaceHasAMarkThatBeginsIt) {
  constexpr float kWholePlace = 30;
  const auto isAwaited = [](const StoryFight& fight) {
    const auto slash = fight.step.find('/');
    const QuestRuntime::Quest* quest = QuestRuntime::findQuest(fight.step.substr(0, slash));
    const auto step = std::ranges::find(quest->nodes, fight.step.substr(slash + 1), &QuestRuntime::Node::id);
    return step != quest->nodes.end() && step->texts.find(NodeState::Active) &&
           std::ranges::any_of(step->conditions, [&](const auto& condition) {
             const auto* heard = dynamic_cast<const MessageCondition*>(condition.get());
             return heard && heard->message == fight.QuestName;
           });
  };
  int fights = 0;
  for (const auto& scene : sleepingScenes()) {
    std::vector<const MapMarker*> signs;
    std::vector<const StoryFight*> battles;
    for (const Object* root : scene->roots()) {
      std::ranges::copy(root->findAllBelow<MapMarker>(Inactive::Include), std::back_inserter(signs));
      std::ranges::copy(root->findAllBelow<StoryFight>(Inactive::Include), std::back_inserter(battles));
    }
    for (const StoryFight* fight : battles) {
      if (fight->reach >= kWholePlace || !isAwaited(*fight)) continue;
      ++fights;
      const auto leadsThere = [&](const MapMarker* sign) {
        const auto* gate = sign->object().findAbove<StoryGate>(Inactive::Include);
        const std::string quest = fight->step.substr(0, fight->step.find('/'));
        return sign->markerSprite == "quest_mark" && gate &&
               (std::ranges::count(gate->during, fight->step) || std::ranges::count(gate->during, quest)) &&
               distance(sign->object().position(), fight->object().position()) < fight->reach;
      };
      EXPECT_TRUE(std::ranges::any_of(signs, leadsThere)) << fight->step << " in " << scene->name();
    }
  }
  EXPECT_GT(fights, 100);
}

}  // namespace
