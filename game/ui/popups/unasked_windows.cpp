/*
 * Decides whether a window may open unasked, by a clock of played seconds that is kept among the
 * stored values. onFrame advances the clock; mayOpen compares it with the hour of quiet and with
 * the time of the last window, then asks whether the survivor is busy. mayOpen notes nothing
 * itself, so whoever opens a window has to call noteOpened, or the twenty minutes do not begin.
 */
#include "game/ui/popups/unasked_windows.h"

#include "engine/core/clock.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/characters/hero/player_movement_controller.h"
#include "game/core/capped_sum.h"
#include "game/core/game_manager.h"
#include "game/core/player/player_quests.h"
#include "game/core/saving/stored_value.h"
#include "game/global_map/travel/map_path.h"
#include "game/locations/save/hero_loot_manager.h"
#include "game/quests/controller/quests_controller.h"
#include "game/ui/popups/cutscene_gate.h"

REGISTER(UnaskedWindows)

namespace {

constexpr int kSecondsOfQuiet = 60 * 60, kSecondsBetween = 20 * 60;

// A game that was begun before anybody counted is beyond its first hour.
constexpr StoredValue<int> kSecondsPlayed{"SecondsPlayed", kSecondsOfQuiet};
// The negative default puts the last window twenty minutes before the start, so the gap does not
// hold back the first one: 0 - (-1200) is already 1200.
constexpr StoredValue<int> kLastOpened{"UnaskedWindowOpened", -kSecondsBetween};

bool isBusy() {
  if (QuestsController::IsQuestsUIActive() || CutsceneGate::IsAnyCutscenePlaying()) return true;
  // On the map a stored path alone decides, and the hero is not asked.
  if (GameManager::GetActiveSceneName() == SceneName::MapScene)
    return GlobalMap::Pathfinding::MapPath::LoadPath().has_value();
  const PlayerMainCharacterController* hero = PlayerMainCharacterController::Instance;
  return hero && (hero->HuntingEnemiesCount > 0 ||
                  hero->movementController->State == BaseMovementController::CharacterState::Moving);
}

bool hasPlayedEnough() {
  // A damaged game may tell of a window that is still to come.
  const int64_t played = kSecondsPlayed.get(), last = kLastOpened.get();
  // After a window at 4000 the next may come from 5200. In 64 bits the difference cannot overflow,
  // whatever a damaged game holds.
  return played >= kSecondsOfQuiet && (last > played || played - last >= kSecondsBetween);
}

}  // namespace

bool UnaskedWindows::mayOpen() {
  if (!hasPlayedEnough() || areHisFirstDays()) return false;
  return !HeroLootManager::isAnyBagWaiting() && !isBusy();
}

void UnaskedWindows::noteOpened() {
  kLastOpened.set(kSecondsPlayed.get());
}

void UnaskedWindows::beginCounting() {
  kSecondsPlayed.set(0);
  kLastOpened.remove();
}

void UnaskedWindows::onFrame() {
  if (GameManager::Instance->CurrentSceneName < SceneName::MapScene) return;
  seconds_ += time().realDelta();
  if (seconds_ < 1) return;
  // Only whole seconds are stored, and the rest waits in seconds_: 1.25 counts 1 and keeps 0.25.
  const int whole = static_cast<int>(seconds_);
  seconds_ -= whole;
  kSecondsPlayed.set(cappedSum(kSecondsPlayed.get(), whole));
}
