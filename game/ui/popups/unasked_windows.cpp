#include "game/ui/popups/unasked_windows.h"

#include "engine/core/per_run.h"
#include "engine/core/scene.h"
#include "game/core/game_manager.h"
#include "game/core/player/player_quests.h"
#include "game/locations/save/hero_loot_manager.h"

namespace {

// From the first hammering at home to the end of his first trip.
constexpr const char* kLabelOfFirstDays = "FirstDays";

PerRun<Ref<Scene>> openedIn;

}  // namespace

bool UnaskedWindows::mayOpen() {
  if (!activeQuestsLabelled(kLabelOfFirstDays).empty()) return false;
  const HeroLootManager* bags = HeroLootManager::Instance;
  if (bags && bags->isAnyBagWaiting()) return false;
  return GameManager::GetActiveSceneName() != SceneName::Home || openedIn != &scenes().active();
}

void UnaskedWindows::noteOpened() {
  openedIn = &scenes().active();
}
