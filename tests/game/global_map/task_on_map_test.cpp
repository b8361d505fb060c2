#include "engine/localisation/localisation.h"
#include "engine/platform/window.h"
#include "engine/scenery/camera.h"
#include "game/core/player/player_quests.h"
#include "game/quests/story/story_arrow.h"
#include "game/quests/story/story_objects.h"
#include "game/quests/tracker/track_quest_hud_controller.h"
#include "quest_runtime/library.h"
#include "tests/game/global_map/map_test.h"

namespace {

TEST_F(MapTest, TheMapMovesToTheTaskToWhichHeTurnsTheTracker) {
  openMap();
  const auto awayFromMiddle = [](const std::string& place) {
    const Vector3 seen = mainCamera()->worldToScreen(spot(place).object().position());
    return (Vector2{seen.x, seen.y} - windowSize() / 2).length() / windowSize().y;
  };
  for (const char* quest : {"Main_Brackets", "Main_adv_Crossing", "Side_Worms", "Side_Danger2", "Side_ThreePits",
                            "Side_Aerial", "Side_Sign"})
    giveQuest(QuestRuntime::findQuest(quest));
  advance(1);
  // One without an arrow is found, too, also where nothing stands for its step yet, or somebody who speaks of it at
  // home.
  const std::pair<const char*, const char*> cases[] = {{"Main_adv_Crossing", "Plateau"},  {"Side_Worms", "Forest"},
                                                       {"Side_Danger2", "CurveRock"},     {"Side_ThreePits", "Rocks"},
                                                       {"Side_Aerial", "RebelCamp"},      {"Side_Sign", "RainForests"},
                                                       {"Main_Brackets", "MinersVillage"}};
  for (const auto& [quest, place] : cases) {
    TrackQuestHUDController::Instance->turnTo(quest);
    advance(4);
    EXPECT_LT(awayFromMiddle(place), 0.2f) << quest;
  }
}

// Whoever follows an arrow has not read his goal twice.
TEST_F(MapTest, NoArrowLeadsElsewhereThanItsGoalSays) {
  openMap();
  const auto isOf = [](const auto* place, const std::string& goal) {
    const std::string name = place ? localisation().textOrTerm(place->nameTerm()) : "nowhere";
    return goal.starts_with(name + ":") || goal.starts_with(name + ",");
  };
  for (const StoryArrow* arrow : findEvery<StoryArrow>(Inactive::Include)) {
    for (const std::string& step : arrow->object().find<StoryGate>()->during) {
      const std::size_t slash = std::min(step.find('/'), step.size());
      const QuestRuntime::Quest& quest = *QuestRuntime::findQuest(step.substr(0, slash));
      for (const QuestRuntime::Node& node : quest.nodes) {
        const auto* texts = node.texts.find(QuestRuntime::NodeState::Active);
        if (!texts || (slash < step.size() && node.id != step.substr(slash + 1))) continue;
        for (const auto& content : texts->hud) {
          const auto* body = content.as<QuestRuntime::BodyContent>();
          const std::string goal = body ? body->text.filled(quest) : "";
          for (const auto* spot : map().object().findAllBelow<GlobalMap::BaseLocation>(Inactive::Include)) {
            const auto* place = spot->GetConfiguration();
            const bool isSaid = isOf(place, goal) || isOf(place->nestedLocation.get(), goal);
            EXPECT_TRUE(!isSaid || place->leadsTo(arrow->place)) << step << ": " << goal;
          }
        }
      }
    }
  }
}

}  // namespace
