/*
 * Makes an armed enemy who breaks off his fire to change place, and who may recover or retreat
 * when a blow brings him low. Damage and movement meet in one flag: TakeDamage raises CanRunAway,
 * and a later HauntPlayer spends it on a walk backwards. While such a walk lasts, onRelocation
 * keeps him from chasing and shooting.
 */
#include "game/characters/enemies/shooting_enemy.h"

#include "engine/animation/animator.h"
#include "engine/core/run.h"
#include "engine/text/numbers.h"
#include "game/characters/combat.h"
#include "game/characters/weapon_controller.h"

REGISTER(EnemyCharacterControllerShooting)
REGISTER(EnemyMovementControllerShooting)

namespace {

constexpr float kBadlyHurt = 0.3f;  // of his full health
constexpr float kShortestRetreat = 9;
constexpr float kLongestRetreat = 12;
constexpr float kShortestStepLeft = 2.5f;
constexpr float kLongestStepLeft = 4;
constexpr float kStepRight = 1;

}  // namespace

void EnemyCharacterControllerShooting::onStart() {
  EnemyCharacterController::onStart();
  if (animator) animator->setNumber("ShootingType", 0);
  if (Object* weapon = dice().pick(WeaponVariants)) {
    weapon->setActive(true);
    weaponController = weapon->find<WeaponController>();
  }
}

void EnemyCharacterControllerShooting::Shoot() {
  BaseCharacterController* hunted = victim();
  if (!hunted) return;
  if (weaponController) weaponController->OnHit(true);
  strike(*this, *hunted, HitDamage, DamageType::Hit);
}

void EnemyCharacterControllerShooting::Relax() {
  if (weaponController) weaponController->OnRelax();
}

void EnemyCharacterControllerShooting::Die() {
  EnemyCharacterController::Die();
  Relax();
}

// Only the blow that carries him across the line counts, so his state is taken before and after
// it. With 100 at the start, falling from 40 to 25 draws once, and a further blow at 25 draws
// nothing. Healing by 20 lifts him to 45, from where he can cross the line again.
int EnemyCharacterControllerShooting::TakeDamage(int clearDamage, DamageType tDamage, bool playSound, bool, float) {
  const auto isBadlyHurt = [this] { return static_cast<float>(Health) < kBadlyHurt * static_cast<float>(StartHealth); };
  const bool wasBadlyHurt = isBadlyHurt();
  const int damage = EnemyCharacterController::TakeDamage(clearDamage, tDamage, playSound, false, 0);
  if (wasBadlyHurt || !isBadlyHurt() || Health < 1) return damage;

  if (dice().happens(HealChanse / 100)) {
    const float healed = HealPercentage * static_cast<float>(StartHealth);
    Health += towardZero(healed);
    showHealing(object(), toText(healed));
    Save();
  } else if (auto* legs = object().find<EnemyMovementControllerShooting>()) {
    legs->CanRunAway = true;
  }
  return damage;
}

void EnemyMovementControllerShooting::HauntPlayer(BaseCharacterController& prey, float distanceToHunt) {
  if (prevTargetToHunt != &prey) canSwitchAttack = true;
  prevTargetToHunt = &prey;
  recoverFromAttack();

  // However a walk has ended, he is free again.
  if (State != CharacterState::Moving) onRelocation = false;
  relocateIfDue();
  if (onRelocation || !noticesHero()) return;

  faceAhead(prey.object());
  const bool acts = distanceToPlayer >= CloseAttackRange && canWalk() ? chase(prey) : attack(prey, distanceToHunt);
  if (!acts) return;
  // Time counts only while he is attacking, so a long chase doesn't bring the next side step
  // nearer.
  if (State == CharacterState::Attacking) relocationTimer += time().delta();
  HeroSpotted();
}

void EnemyMovementControllerShooting::relocateIfDue() {
  if (!canSwitchAttack) return;
  // The wish to retreat is used up here even if no way is found, so he doesn't try again in every
  // frame.
  if (std::exchange(CanRunAway, false))
    relocate(-object().forward() * dice().between(kShortestRetreat, kLongestRetreat));
  if (relocationTimer < relocationDelay) return;
  // The count starts anew before the check below. A retreat begun just now is thus neither
  // replaced by a side step nor followed by one at once.
  relocationTimer = 0;
  if (onRelocation) return;
  const bool toTheLeft = dice().whole(0, 1) == 0;
  relocate(object().right() * (toTheLeft ? -dice().between(kShortestStepLeft, kLongestStepLeft) : kStepRight));
}

// If he can't walk there, his attack goes on untouched; it is broken off only once the walk is
// certain.
void EnemyMovementControllerShooting::relocate(Vector3 step) {
  if (!MoveTo(object().position() + step, kNearPoint)) return;
  CloseRangeAttack(false);
  onRelocation = true;
}
