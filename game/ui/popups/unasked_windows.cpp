#include "game/ui/popups/unasked_windows.h"

#include <algorithm>

#include "engine/core/per_run.h"
#include "engine/core/scene.h"
#include "game/core/game_manager.h"
#include "game/core/player/player_quests.h"
#include "game/locations/save/hero_loot_manager.h"

namespace {

// From the first hammering at home to the end of his first trip.
constexpr const char* kFirstDays[] = {"Bunker_Tutorial",
                                      "Main_adv_SuperNewTutorialStartQuest",
                                      "Start_Wall",
                                      "Start_Bench",
                                      "Main_OperationCleaning",
                                      "New_Main_08_FallPoint",
                                      "Main_FirstTrip",
                                      "Main_MeetJill"};

PerRun<Ref<Scene>> openedIn;

}  // namespace

bool UnaskedWindows::mayOpen() {
  if (std::ranges::any_of(kFirstDays, isQuestActive)) return false;
  const HeroLootManager* bags = HeroLootManager::Instance;
  if (bags && bags->isAnyBagWaiting()) return false;
  return GameManager::GetActiveSceneName() != SceneName::Home || openedIn != &scenes().active();
}

void UnaskedWindows::noteOpened() {
  openedIn = &scenes().active();
}
