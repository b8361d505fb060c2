/*
 * Handles the time from the survivor's death to his return. ShowDeathPopup works out how long he
 * lived, starts the next count, shows the popup and moves him to ground he can be revived on. From
 * there ReanimateStart spends a drone to bring him back on the spot, or sends the player to the
 * store if there is none. ResurrectPlayer instead wakes him in a prescribed scene or at home. The
 * drone count is kept by GameManager, and the popup only displays it.
 */
#include "engine/content/content.h"
#include "engine/core/calendar.h"
#include "engine/core/scene.h"
#include "engine/localisation/localisation.h"
#include "engine/navigation/agent.h"
#include "engine/widgets/controls/control.h"
#include "engine/widgets/translation.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/characters/hero/resurrection.h"
#include "game/characters/ragdoll_die.h"
#include "game/core/game_manager.h"
#include "game/core/string_extension.h"
#include "game/locations/location_settings.h"
#include "game/services/game_analitics_manager.h"
#include "game/store/store.h"
#include "game/ui/hud/status.h"

// The popup after the survivor's death.

namespace {

constexpr const char* kDrone = "DroneReanimator/DroneReanimator";

// Some places can't be left from where he may fall. Anywhere else he only comes back from where a blow has thrown him.
void moveToSafeGround() {
  PlayerMainCharacterController* hero = PlayerMainCharacterController::Instance;
  const LocationSettings* place = LocationSettings::Instance;
  if (!hero) return;
  if (place && place->ReanimatePosition) {
    // The agent is switched off while the position is set from outside and takes over again from
    // the new place.
    hero->navAgent->setEnabled(false);
    hero->object().setPosition(place->ReanimatePosition->position());
    hero->navAgent->setEnabled(true);
  }
  // Done after the move, so the body is pulled back with the hero already at his final position.
  if (hero->ragdollDie) hero->ragdollDie->pullBack();
}

}  // namespace

void Status::ShowDeathPopup() {
  if (!deathPopUp) return;
  const DateTime now = trustedLocalNow();
  // If the clock was set back since the last start, the difference is negative; max turns it into
  // zero.
  const TimeSpan lived = std::max(now - GameManager::dateLiveInGame(), TimeSpan());
  // Must follow the subtraction above: from here on the stored date is the start of the next life.
  GameManager::SetDateLiveInGame(now);
  const std::string livedText = GetText_LivedTime(lived.days(), lived.hours(), lived.minutes(), lived.seconds());
  deathPopup_aliveTime->setParameter("date", livedText);
  if (GameAnaliticsManager::Instance) GameAnaliticsManager::Instance->Death(livedText);

  deathPopUp->setActive(true);
  UpdateCountDroneDeadPopUp();
  HideBuildingMode();
  moveToSafeGround();
}

// Days and hours are left out one by one when zero, while minutes and seconds are always there.
// With 1 day, 0 hours, 5 minutes and 9 seconds the text has the pieces for 1, 5 and 9.
std::string Status::GetText_LivedTime(int days, int hours, int minutes, int seconds) {
  const auto piece = [](int number, const char* unit) {
    return toText(number) + " " + localisation().textOrTerm(unit);
  };
  std::string text;
  if (days > 0) text += piece(days, "DefaultPattern/Day_Char") + " ";
  if (hours > 0) text += piece(hours, "DefaultPattern/Hour_Char") + " ";
  return text + piece(minutes, "DefaultPattern/Minute_Char") + " " + piece(seconds, "DefaultPattern/Second_Char");
}

void Status::UpdateCountDroneDeadPopUp() {
  if (!deathPopUp) return;
  const int count = GameManager::Instance->reanimator();
  // Reads as needed against owned: "1/3" with three drones, and "1/" with a red 0 when there are
  // none.
  deathPopup_ParamsManager->setParameter("count",
                                         "1/" + (count < 1 ? StringExtension::Color("0", "#A81024") : toText(count)));
  deathPopUp->find<DeathPopupHelper>()->offerDrone(count >= 1, Store::sells());
}

void Status::ReanimateStart() {
  GameManager& game = *GameManager::Instance;
  if (game.reanimator() < 1) return BuyReanimator();
  const PlayerMainCharacterController* hero = PlayerMainCharacterController::Instance;
  Object* drone = loadTemplate(kDrone);
  // Both checks stand before the count is lowered, so a missing hero or template costs no drone.
  if (!hero || !drone) return;

  game.SetReanimator(game.reanimator() - 1);
  // Set before the drone is created, so the mark is already there when the drone comes into the
  // scene.
  Resurrection::kDroneIsOnItsWay.set(true);
  instantiate(*drone, hero->object().position() + spawnPointDrone, Rotation());
  deathPopUp->setActive(false);
  if (GameAnaliticsManager::Instance) GameAnaliticsManager::Instance->ReanimateTap();
}

void Status::BuyReanimator() {
  GameManager::Instance->OpenStore("buy reanimator", "medicine");
}

// A scene prescribed by Resurrection goes before home.
void Status::ResurrectPlayer() {
  if (const std::optional<SceneName> prescribed = Resurrection::prescribedScene()) {
    return LoadCurrentLocationAfterDeath(*prescribed);
  }
  LoadHomeLocationAfterDeath();
}

void Status::LoadCurrentLocationAfterDeath(SceneName sceneName) {
  Resurrection::wakeIn(sceneName);
}

void Status::LoadHomeLocationAfterDeath() {
  Resurrection::wakeAtHome();
}
