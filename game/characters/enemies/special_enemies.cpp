/*
 * Gives some enemies their own rules for damage and slow healing, a boss a blow that can miss, and
 * clips a way to hurt the hero. The special enemy's TakeDamage does the whole work itself instead
 * of handing it to the base class.
 */
#include "game/characters/enemies/special_enemies.h"

#include "engine/text/numbers.h"
#include "game/characters/combat.h"
#include "game/characters/enemies/dismember_enemy_controller.h"
#include "game/characters/enemies/enemy_audio_controller.h"
#include "game/characters/enemies/enemy_movement_controller.h"

REGISTER(EnemySpecialCharacterController)
REGISTER(BossCharacterController)
REGISTER(DamagePlayer)

namespace {

constexpr float kSecondsBetweenHealings = 10;
constexpr int kHealing = 10;

}  // namespace

// Blows from others do lower his health, even below zero, but Die waits for a hit by the player.
// At 5 health, a trap's 20 leaves him standing at -15, and the player's next hit that leaves him
// at zero or less ends him.
int EnemySpecialCharacterController::TakeDamage(int clearDamage, DamageType tDamage, bool, bool isPlayerHit, float) {
  bleed(tDamage);
  const int damage = afterArmour(clearDamage, Armor);
  showDamage(damage);
  if (isDie) return damage;

  Health -= damage;
  if (isImmortal && Health < minHealth) Health = StartHealth;
  if (isPlayerHit) DismemberEnemy(tDamage, damage);
  if (isPlayerHit && Health <= 0) {
    Die();
    if (dismemberController) dismemberController->DismemberPartsActiveOnDie();
  } else if (enemyAudioController) {
    enemyAudioController->PlayTakeDamage();
  }
  return damage;
}

void EnemySpecialCharacterController::StartPeriodicityHealing() {
  isHealing = true;
  if (!healing_) healing_ = start(PeriodicityHealing());
}

// Stopping only lowers a flag, which the loop reads after its current wait. The last step is cut
// to what is missing: at 496 of 500 he gets 4, not 10.
Routine EnemySpecialCharacterController::PeriodicityHealing() {
  co_await nextFrame();
  while (isHealing) {
    co_await seconds(kSecondsBetweenHealings);
    if (Health < 1) isHealing = false;
    if (Health < 1 || Health >= StartHealth) continue;
    const int healed = std::min(StartHealth - Health, kHealing);
    Health += healed;
    showHealing(object(), toText(healed));
  }
}

void BossCharacterController::Hit() {
  BaseCharacterController* hero = livingHero();
  if (!hero || isDead() || !movementController) return;
  // Reach is measured when the blow lands, not when it began.
  if (distance(object().position(), hero->object().position()) > movementController->CloseAttackRange) return;
  if (enemyAudioController) enemyAudioController->PlayAtack(true);
  strike(*this, *hero, HitDamage, DamageType::Hit);
}

void DamagePlayer::TakeDamage() {
  hurtHero(damage);
}
