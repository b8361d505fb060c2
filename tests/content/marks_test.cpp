#include <set>

#include "game/locations/map_marker.h"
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

}  // namespace
