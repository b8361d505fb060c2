/*
 * Runs the fight with the mutant from the opened door to his death. StartFight brings the boss,
 * sends the beams across the room and arms the door, which shuts when the survivor leaves the
 * trigger area. The boss's death calls CompletFight, which stores the victory and undoes all this.
 * The stored mark decides at the next visit whether the door simply stands open.
 */
#include "game/events/bosses/mutant_fight.h"

#include "engine/core/run.h"
#include "engine/core/scene.h"
#include "game/characters/enemies/enemy_character_controller.h"
#include "game/core/if_present.h"
#include "game/core/player/the_hero.h"
#include "game/core/saving/saved_game.h"
#include "game/core/saving/stored_value.h"
#include "game/world/interaction/door_object.h"
#include "game/world/traps/lazers.h"

REGISTER(Mutant_Bunker01_Fight)

namespace {

constexpr StoredValue<bool> kMutantIsDead{"BossIsDead"};
constexpr float kSecondsOfTravel = 6;

}  // namespace

void Mutant_Bunker01_Fight::onStart() {
  if (LazersObject && LazerStartObject) LazersObject->setPosition(LazerStartObject->position());
  if (!kMutantIsDead.get()) return;
  object().find<DoorObject>()->OpenDoorNoSound();
  setShown(PlaneTop, false);
}

void Mutant_Bunker01_Fight::StartFight() {
  if (kMutantIsDead.get()) return;
  // The door can't shut at once, as he still stands in it; the mark is used up by onAreaExit.
  shutsBehindHim_ = true;
  setShown(PlaneTop, false);
  sendLazersTo(LazerStopObject);
  SpawnBoss();
  if (LazerControll) LazerControll->LazerShow();
}

void Mutant_Bunker01_Fight::SpawnBoss() {
  // A boss who is already there is not doubled when the door is opened again during the fight.
  if (bossController || !BossObject || !BossSpawnPoint) return;
  Object& boss = instantiate(*BossObject, BossSpawnPoint->position(), BossSpawnPoint->rotation());
  bossController = boss.find<EnemyCharacterController>();
  bossController->rollLoot();
  bossController->OnDeath.add(this, [this](BaseCharacterController*) { CompletFight(); });
}

void Mutant_Bunker01_Fight::onAreaExit(Collider& other) {
  // The exchange comes after the check for the hero, so another body that leaves the area doesn't
  // use up the mark.
  if (isHero(other) && std::exchange(shutsBehindHim_, false)) object().find<DoorObject>()->CloseDoor();
}

void Mutant_Bunker01_Fight::CompletFight() {
  kMutantIsDead.set(true);
  SavedGame::askForSave();
  // Otherwise his next step out of the area could shut the door that is opened below for good.
  shutsBehindHim_ = false;
  sendLazersTo(LazerStartObject);
  if (LazerControll) LazerControll->LazerReset();
  object().find<DoorObject>()->OpenDoorNoSound();
}

void Mutant_Bunker01_Fight::sendLazersTo(const Object* point) {
  // A journey still under way is stopped, or two routines would pull the beams to different
  // places.
  travel_.stop();
  if (LazersObject && point) travel_ = start(travel(point->position()));
}

Routine Mutant_Bunker01_Fight::travel(Vector3 goal) {
  // The way begins where the beams are now, so a fight won early turns them back without a jump.
  // It takes 6 seconds whatever the distance; after 3 they are halfway.
  const Vector3 from = LazersObject->position();
  for (float elapsed = 0; elapsed < kSecondsOfTravel; elapsed += time().delta()) {
    LazersObject->setPosition(lerp(from, goal, elapsed / kSecondsOfTravel));
    co_await nextFrame();
  }
  // The last frame seldom falls exactly on the end, so the goal is set outright.
  LazersObject->setPosition(goal);
}
