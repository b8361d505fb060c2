/*
 * Checks that the marks in the scenes, the quests' steps and the places they name agree with one
 * another. The tests read map markers, gates, exits and fights from the sleeping scenes and
 * compare them with the nodes of the quests. What joins the two sides is a text, the quest's id, a
 * slash and the node's id, so renaming either id in one place only breaks the match. markedSteps()
 * serves the two tests that ask whether a step has a mark; the later ones also need its place and
 * gather that themselves.
 */
#include <set>

#include "game/core/game_manager.h"
#include "game/locations/location_exit.h"
#include "game/locations/map_marker.h"
#include "game/quests/actions/game_conditions.h"
#include "game/quests/story/mark_over_resource.h"
#include "game/quests/story/story_objects.h"
#include "quest_runtime/conditions.h"
#include "quest_runtime/library.h"
#include "quest_runtime/quest.h"
#include "quest_runtime/quest_series.h"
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
        // An entry is either one step, "quest/node", or a quest's id alone, which stands for the
        // whole quest; whoever uses the set has to decide whether the latter will do.
        if (gate) steps.insert(gate->during.begin(), gate->during.end());
        EXPECT_FALSE(sign->object().find<StoryGate>()) << "a gate hides only what hangs below it: " << scene->name();
      }
    }
  }
  return steps;
}

TEST_F(GameTest, WhoeverAStepSendsHimToWearsAMark) {
  const auto marked = markedSteps();
  // If the scenes gave no marks, the cause would show here before the long list of steps below.
  EXPECT_GT(marked.size(), 300u);
  for (const auto* database : QuestRuntime::allDatabases()) {
    for (const auto& quest : database->quests) {
      for (const QuestRuntime::Node& node : quest->nodes) {
        const auto* texts = node.texts.find(NodeState::Active);
        const bool awaitsSomebody = std::ranges::any_of(node.conditions, [](const auto& condition) {
          const auto* heard = dynamic_cast<const MessageCondition*>(condition.get());
          return heard && (heard->message == "NPC_PLAYER_INTERACTED" || heard->message == "HandedOver");
        });
        // A step without a text for the tracker while it is active isn't asked for a mark.
        if (!awaitsSomebody || !texts || texts->hud.empty()) continue;
        const std::string step = quest->id + "/" + node.id;
        // A gate for the whole quest is enough here.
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
        // Only exits that lead to a scene below count; the arrow on the map serves the others.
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
        // One condition that waits for a place below is enough, whatever else the step waits for.
        const bool leadsDown = std::ranges::any_of(node.conditions, [&](const auto& condition) {
          const auto* place = dynamic_cast<const LocationRelatedQuestCondition*>(condition.get());
          return place && below.contains(textOf(place->m_parameter));
        });
        const std::string step = quest->id + "/" + node.id;
        if (!leadsDown || !texts || texts->hud.empty() || carriedThere.contains(step)) continue;
        ++steps;
        // Stricter than the test before: the step itself has to be listed, and a gate for the
        // whole quest doesn't do.
        EXPECT_TRUE(marked.contains(step)) << step;
      }
    }
  }
  EXPECT_GT(steps, 10);
}

// Tracker, map and journal lead to where a step says that it goes on.
TEST_F(GameTest, AStepGoesOnWhereItsMarksStandOrItsConditionsWait) {
  std::map<std::string, std::string> placeOfFile;
  std::set<std::string> places;
  // Fills both at once: the place of each scene file, and the set of names that a step may give as
  // its place.
  for (const auto& [place, file] : GameManager::Scenes()) places.insert(placeOfFile[file] = textOf(place));
  std::map<std::string, std::set<std::string>> placesOfStep;
  for (const auto& scene : sleepingScenes()) {
    const std::string& place = placeOfFile[scene->name()];
    for (const Object* root : scene->roots()) {
      for (const MapMarker* sign : root->findAllBelow<MapMarker>(Inactive::Include)) {
        const auto* gate = sign->object().findAbove<StoryGate>(Inactive::Include);
        // What he gathers for a step lies in other places, too.
        const bool isOverGoods = sign->object().findAbove<MarkOverResource>(Inactive::Include);
        if (sign->markerSprite != "quest_mark" || !gate || isOverGoods) continue;
        for (const std::string& step : gate->during) placesOfStep[step].insert(place);
      }
      // The place of a fight counts for its step even if no mark stands there.
      for (const StoryFight* fight : root->findAllBelow<StoryFight>(Inactive::Include))
        placesOfStep[fight->step].insert(place);
    }
  }

  int steps = 0;
  for (const QuestRuntime::Quest* quest : QuestRuntime::questsBelow("quests/")) {
    for (const QuestRuntime::Node& node : quest->nodes) {
      // Begins with the places found in the scenes, none if there are none, and adds those that
      // the conditions name.
      std::set<std::string> known = placesOfStep[quest->id + "/" + node.id];
      for (const auto& condition : node.conditions) {
        const auto* place = condition.as<LocationRelatedQuestCondition>();
        const auto* heard = condition.as<MessageCondition>();
        const std::string awaited = place ? textOf(place->m_parameter) : heard ? heard->parameter : "";
        // The parameter of a message can be anything, such as "Won", so it counts only if it is
        // the name of a place.
        if (places.contains(awaited)) known.insert(awaited);
      }
      const std::string step = fmt::format("{}, \"{}\" at \"{}\"", quest->path(), node.id, node.at);
      const auto* texts = node.texts.find(NodeState::Active);
      if (node.at.empty()) {
        // A step that names no place fails only if it has a text for the tracker and exactly one
        // place is known, as that one could have been named. With none or several there is no
        // single answer, and it passes.
        EXPECT_TRUE(!texts || texts->hud.empty() || known.size() != 1) << step;
      } else if (node.at != "{location}") {
        EXPECT_TRUE(places.contains(node.at)) << step << " is no scene";
        // With no known place this passes, so begin() is read only on failure, when there is at
        // least one.
        EXPECT_TRUE(known.empty() || known.contains(node.at)) << step << " but " << *known.begin();
        // Only steps with a fixed place are counted, not those left to "{location}".
        ++steps;
      }
    }
  }
  EXPECT_GT(steps, 1000);
}

// Whoever has left a fight that he has to win, or died in it, is led back into it.
TEST_F(GameTest, AFightThatDoesNotFillItsPlaceHasAMarkThatBeginsIt) {
  constexpr float kWholePlace = 30;
  // Whether the fight's step waits for it: "Main_BadHead/Caught" is split into the quest
  // "Main_BadHead" and its node "Caught". The node has to exist, have a text while active and hold
  // a condition for the very message that the fight has as its QuestName.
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
    // Both are gathered from the whole scene first, since a fight and its mark may hang below
    // different roots.
    std::vector<const MapMarker*> signs;
    std::vector<const StoryFight*> battles;
    for (const Object* root : scene->roots()) {
      std::ranges::copy(root->findAllBelow<MapMarker>(Inactive::Include), std::back_inserter(signs));
      std::ranges::copy(root->findAllBelow<StoryFight>(Inactive::Include), std::back_inserter(battles));
    }
    for (const StoryFight* fight : battles) {
      // From a reach of 30 on, a fight is taken to fill its place, so he is in it wherever he
      // enters and no mark is asked for.
      if (fight->reach >= kWholePlace || !isAwaited(*fight)) continue;
      ++fights;
      // The gate may name the step or its whole quest, but the mark must also stand inside the
      // reach: for a reach of 10, one 9 away will do and one exactly 10 away won't.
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
  // Keeps the test from passing because isAwaited() has turned down nearly all the fights, as it
  // would if the ids no longer matched.
  EXPECT_GT(fights, 100);
}

}  // namespace
