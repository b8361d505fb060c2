/*
 * Wakes the gun tower when the survivor enters the area, provided the story allows it and the
 * tower is not dead. A single routine then runs the whole opening: the pad opens, the tower rises,
 * and the battle starts. If the scene is to be watched, the camera leaves the survivor, the HUD is
 * hidden and the tower holds its fire until the camera is back. The saved marks are read once, in
 * onCreate.
 */
#include "game/events/bosses/turret_boss_encounter.h"

#include "engine/physics/collider.h"
#include "game/characters/camera/camera_controller.h"
#include "game/characters/devices/turret_boss.h"
#include "game/core/if_present.h"
#include "game/core/player/the_hero.h"
#include "game/core/saving/settings_extension.h"
#include "game/core/saving/stored_value.h"
#include "game/ui/hud/status.h"

REGISTER(TurretBossEncounter)

namespace {

constexpr float kSecondsToLook = 1.8f;
constexpr float kSecondsToOpen = 3;
constexpr float kSecondsToLookBack = 1;
constexpr float kSecondsToGetReady = 3;

constexpr StoredValue<int> kTowerOfTheCentre{"CKS_Turret_Encounter"};
constexpr StoredValue<int> kTowerOfThePlateau{"Plateau_Turret_Encounter"};
constexpr StoredValue<bool> kTowersAreToldApart{"TurretMarksAreApart"};

// Older games know only the tower on the plateau, and keep its state under the key of the other one.
void tellTowersApart() {
  if (kTowersAreToldApart.get()) return;
  // This mark makes the move happen once per game. A second run would take the centre tower's own
  // state for the plateau's and delete it.
  kTowersAreToldApart.set(true);
  // In a game without the old key nothing is written for the plateau, and its state stays unset.
  if (kTowerOfTheCentre.exists()) kTowerOfThePlateau.set(kTowerOfTheCentre.get());
  kTowerOfTheCentre.remove();
}

}  // namespace

void TurretBossEncounter::onCreate() {
  tellTowersApart();
  // Either the scene's own setting or the saved mark is enough to let it wake.
  StartBattle = StartBattle || SettingsExtension::GetBool("StartTurretBossBattle");
  BossDead = SettingsExtension::GetBool("TurretBossDead");
}

void TurretBossEncounter::onAreaEnter(Collider& other) {
  if (!Boss) Boss = TurretBossCharacterController::Instance;
  if (!isHero(other) || !StartBattle || BossDead || !Boss || Boss->isDead()) return;
  // The mark is set only after the checks above have passed, so an entry while the tower still
  // sleeps doesn't use up the scene. It is not saved, and a newly loaded encounter can play again.
  if (!std::exchange(wasShown_, true)) start(BattleEncounter());
}

Routine TurretBossEncounter::BattleEncounter() {
  // With the default rise of 6 seconds the battle starts after 1.8 + 3 + 6 + 1 + 3 = 14.8 seconds,
  // or after 9 when nothing is shown.
  if (hasShow) {
    watchTheTower(true);
    co_await seconds(kSecondsToLook);
  }
  Boss->OpenTurretBase();
  co_await seconds(kSecondsToOpen);
  Boss->ShowTurret();
  Boss->PreWarmBossBattle();
  co_await seconds(secondsToRise);
  if (hasShow) {
    // The camera is sent back a second before it follows him again, and he then has 3 more seconds
    // before the battle.
    if (CameraController::Instance) CameraController::Instance->MoveCameraToPosition(heroObject()->position());
    co_await seconds(kSecondsToLookBack);
    watchTheTower(false);
    co_await seconds(kSecondsToGetReady);
  }
  Boss->StartBossBattle();
}

// Whoever comes back to a fight that he has lost finds it ready to fire.
void TurretBossEncounter::watchTheTower(bool watches) const {
  Boss->holdsFire = watches;
  if (Status::Instance) setShown(Status::Instance->objectUI, !watches);
  CameraController* camera = CameraController::Instance;
  if (!camera) return;
  // Following is switched off before the camera is sent to the tower, so that the two don't
  // compete for it.
  camera->isFollowTarget = !watches;
  if (watches) camera->MoveCameraToPosition(Boss->object().position());
}
