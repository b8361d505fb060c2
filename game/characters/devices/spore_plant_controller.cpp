/*
 * Runs a plant that hurts the hero in cycles while he is near. onStart() sets the distance routine
 * going, onFrame() compares the distance with the targeting range and starts one cycle at a time.
 * Death has two ways in: Die() with its effects and events, and the bare DeadBody() for a plant
 * that starts without health.
 */
#include "game/characters/devices/spore_plant_controller.h"

#include "engine/animation/animator.h"
#include "engine/audio/sound_source.h"
#include "engine/core/run.h"
#include "engine/navigation/navigation_obstacle.h"
#include "engine/scenery/particles.h"
#include "game/characters/combat.h"
#include "game/core/event_manager.h"
#include "game/core/if_present.h"
#include "game/core/names/game_events.h"

REGISTER(SporePlantController)

std::string SporePlantController::Name() const {
  return nameOfNpc(LocalizationNameKey);
}

void SporePlantController::onStart() {
  BaseCharacterController::onStart();
  setShown(bloodFX, false);
  if (Health < 1) return DeadBody();
  if (navObstacle) navObstacle->setEnabled(true);
  start(StationaryCalculateDistanceToPlayer());
}

void SporePlantController::onFrame() {
  if (Health > 0 && !cycle_ && DistanceToPlayer < TargetingDistance && livingHero()) cycle_ = start(SporePlantShoot());
}

Routine SporePlantController::SporePlantShoot() {
  if (animator) animator->setTrigger("Attack1Trigger");
  co_await seconds(delayTimeShoot);
  for (Particles* cloud : sporaGazzEffect) cloud->play();
  cry(kPuff);
  hurtHero(sporePlantDamage);
  // The rest is part of the cycle, so cycle_ stays taken and onFrame() starts no new puff before
  // it is over.
  co_await seconds(dice().between(minPeriod, maxPeriod));
}

void SporePlantController::cry(Cry which) {
  // Missing clips are silent: with two clips, kPain is 2, which is not below 2.
  if (sound && which < std::ssize(sporaAudioClips)) sound->playOnce(sporaAudioClips[which]);
}

int SporePlantController::TakeDamage(int damage, DamageType tDamage, bool, bool, float) {
  takeBare(*this, damage, tDamage);
  // If this hit has led to Die(), the plant must not flinch or cry in pain after "Dead".
  if (hasDied_) return damage;
  if (animator) animator->setTrigger("GetHit");
  cry(kPain);
  return damage;
}

void SporePlantController::Die() {
  if (hasDied_) return;
  DeadBody();
  setShown(bloodFX, true);
  cry(kDeath);
  if (navObstacle) navObstacle->setEnabled(false);
  sayGoodRiddance();
  OnDeathEvent();
  EventManager::TriggerEvent(GameEvents::kEnemyDied);
}

void SporePlantController::DeadBody() {
  // Set here and not in Die(), so a plant that was dead from the start sends no death events
  // later.
  hasDied_ = true;
  retire(*this);
  if (animator) animator->setTrigger("Dead");
}
