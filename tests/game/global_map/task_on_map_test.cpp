#include "engine/platform/window.h"
#include "engine/scenery/camera.h"
#include "game/core/player/player_quests.h"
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

}  // namespace
