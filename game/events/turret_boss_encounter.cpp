/*
 * Starts the turret boss's show when the hero enters the area, provided the battle is due and the
 * boss lives. Stored settings are read once in onCreate, and the show then runs as a timed
 * routine.
 */
#include "game/events/turret_boss_encounter.h"

#include "engine/physics/collider.h"
#include "game/characters/devices/turret_boss.h"
#include "game/core/player/the_hero.h"
#include "game/core/saving/settings_extension.h"

REGISTER(TurretBossEncounter)

namespace {

constexpr float kSecondsToOpen = 3;

}  // namespace

void TurretBossEncounter::onCreate() {
  StartBattle = StartBattle || SettingsExtension::GetBool("StartTurretBossBattle");
  BossDead = SettingsExtension::GetBool("TurretBossDead");
}

void TurretBossEncounter::onAreaEnter(Collider& other) {
  if (!Boss) Boss = TurretBossCharacterController::Instance;
  if (!isHero(other) || !StartBattle || BossDead || !Boss || Boss->isDead()) return;
  // The flag is set only after the checks above, so entering too early doesn't use up the show.
  if (!std::exchange(wasShown_, true)) start(show());
}

Routine TurretBossEncounter::show() {
  Boss->OpenTurretBase();
  co_await seconds(kSecondsToOpen);
  Boss->ShowTurret();
  Boss->PreWarmBossBattle();
  // The battle waits until the turret has had its time to rise.
  co_await seconds(secondsToRise);
  Boss->StartBossBattle();
}
