/*
 * Moves a hostile survivor towards the player and keeps his attacks going. Each frame measures the
 * distance, ends an attack that got stuck, and then hunts, goes home or idles. PerformAttack
 * starts a blow, and AttackCompleted, called by the clip, either starts the next or ends the
 * series. The attacking flag ties these together: while it is set he doesn't walk or begin anew.
 */
#include "game/characters/people/survivor_movement_controller.h"

#include "engine/animation/animator.h"
#include "game/characters/combat.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/characters/people/survivor_character_controller.h"

REGISTER(SurvivorMovementController)

namespace {

constexpr float kAtHome = 0.5f;

}  // namespace

void SurvivorMovementController::onCreate() {
  EnemyMovementController::onCreate();
  survivorController = object().find<SurvivorCharacterController>();
}

void SurvivorMovementController::onStart() {
  Stop();
  takeUpSpeed();
  animator->setValue(fVelocityZAnimatorHash, 1);
}

void SurvivorMovementController::onFrame() {
  PlayerMainCharacterController* hero = PlayerMainCharacterController::Instance;
  if (!hero || IsDead()) return;
  // Needed before the rest, since hasClearLine and canStrikeAgain use the stored distance and
  // don't measure it themselves.
  distanceToPlayer = distance(object().position(), hero->object().position());
  recoverFromAttack();
  if (hero->isDead()) return afterHerosDeath();
  if (heroToHunt()) return HauntPlayer(*hero, distanceToPlayer);
  if (State == CharacterState::Moving) ChangeState(CharacterState::Idle);
}

void SurvivorMovementController::afterHerosDeath() {
  // The blow that is under way is finished before he turns for home.
  if (attacking) return;
  const Vector3 home = survivorController->StartPosition;
  // Within half a unit of his start, or when MoveTo can't take him on, he goes over to idling.
  if (distance(object().position(), home) > kAtHome && MoveTo(home, kNearPoint)) return;
  if (State == CharacterState::Moving) animator->setTrigger("IdleChangeTrigger");
  ChangeState(CharacterState::Idle);
}

void SurvivorMovementController::recoverFromAttack() {
  // Covers an attack whose clip was cut short, so that AttackCompleted didn't come. The flag would
  // otherwise stay set and root him to the spot.
  if (!attacking || !isBackAtEase()) return;
  endAttack();
  EnemyMovementController::recoverFromAttack();
}

bool SurvivorMovementController::hasClearLine(const Object& prey) const {
  const float reach = survivorController->currentWeaponRange;
  return distanceToPlayer <= reach && !isLineBlocked(object(), prey, reach);
}

void SurvivorMovementController::HauntPlayer(BaseCharacterController& prey, float) {
  faceAhead(prey.object());
  if (hasClearLine(prey.object())) {
    face(prey.object().position());
    if (!attacking) PerformAttack();
  } else if (!MoveToPlayer(kNearPoint)) {
    // No way to go, or an attack still running: he isn't reported as having spotted the hero in
    // this frame.
    return;
  }
  HeroSpotted();
}

bool SurvivorMovementController::MoveTo(Vector3 position, float stopAt) {
  return !attacking && EnemyMovementController::MoveTo(position, stopAt);
}

bool SurvivorMovementController::MoveToPlayer(float stopAt) {
  return !attacking && EnemyMovementController::MoveToPlayer(stopAt);
}

void SurvivorMovementController::ChangeState(CharacterState newState) {
  if (newState == State || IsDead()) return;
  // Any change to another state thereby also ends the attack as far as the flag goes.
  attacking = newState == CharacterState::Attacking;
  EnemyMovementController::ChangeState(newState);
}

void SurvivorMovementController::PerformAttack() {
  ChangeState(CharacterState::Attacking);
  // ChangeState does nothing if he is still in the Attacking state from the last blow, so the flag
  // is set again here.
  attacking = true;
  noteAttack();
  if (isSpecialAttackAvailable()) return SpecialAttack();
  animator->setFlag("Attacking", true);
  // Who holds his aim goes on by himself.
  if (!aimed) animator->setTrigger(PlayerMovementController::drawBlow(currentWeaponType));
}

bool SurvivorMovementController::canStrikeAgain() const {
  const BaseCharacterController* hero = livingHero();
  const float reach = survivorController->currentWeaponRange;
  // A series goes on a little beyond where it could begin: with a reach of 1 he starts at 1 but
  // continues up to 1.25. This keeps a small step of the hero from breaking it off.
  return hero && distanceToPlayer <= reach + kLeeway && !isLineBlocked(object(), hero->object(), reach);
}

void SurvivorMovementController::AttackCompleted() {
  if (IsDead()) return;
  canStrikeAgain() ? PerformAttack() : endAttack();
}

void SurvivorMovementController::endAttack() {
  // The aim goes too, so the next attack sets off its blow by trigger again.
  aimed = attacking = false;
  animator->setFlag("Attacking", false);
  animator->setFlag("AttackPrepare", false);
}

void SurvivorMovementController::Aim() {
  aimed = true;
  animator->setFlag("AttackPrepare", true);
}

void SurvivorMovementController::Relax() {
  // Without an aim there is nothing to let go, and a plain blow under way isn't broken off.
  if (aimed) endAttack();
}
