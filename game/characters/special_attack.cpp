/*
 * Runs special attacks through a cooldown, a start, an impact and an end. PerformAttack lays the
 * mark and starts the clip, SlamPerformed deals the damage, and SpecialCompleted restarts the
 * cooldown and tells the listeners. Victims come either from the area callbacks or, with a mark of
 * its own, from the distance to that mark. Starting one slam also pushes back the timers of the
 * others, so that their blows don't fall together.
 */
#include "game/characters/special_attack.h"

#include <algorithm>

#include "engine/animation/animator.h"
#include "engine/content/content.h"
#include "engine/core/clock.h"
#include "engine/core/run.h"
#include "engine/core/scene.h"
#include "engine/physics/collider.h"
#include "engine/scenery/particles.h"
#include "engine/scenery/world_sprite.h"
#include "game/characters/base_character_controller.h"
#include "game/characters/combat.h"
#include "game/characters/enemies/enemy_audio_controller.h"
#include "game/characters/enemies/enemy_character_controller.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/characters/weapon_controller.h"
#include "game/core/if_present.h"
#include "game/core/player/the_hero.h"

REGISTER(SpecialAttackController)
REGISTER(SlamAttack)

namespace {

constexpr float kMarkSeconds = 1;
constexpr float kSecondsToImpact = 1.65f;  // as in the clip
// From one mark to the next, so that he gets to strike, too. More than a few hunters leave him less time.
constexpr float kSecondsBetweenMarks = 2.8f, kSecondsLessForEachMore = 0.2f;
constexpr int kFewHunters = 3;
constexpr float kLongestHesitation = 0.6f;
constexpr const char* kMarkOfBlow = "Enemies/parts/MarkOfBlow";

// Null for whatever isn't the hero, so other colliders never get into the list of victims.
BaseCharacterController* victimOf(const Collider& collider) {
  return isHero(collider) ? collider.object().find<BaseCharacterController>() : nullptr;
}

}  // namespace

void SpecialAttackController::onCreate() {
  characterController = object().find<BaseCharacterController>();
  animator = object().find<Animator>();
}

void SpecialAttackController::onFrame() {
  SkillCooldownTimer += time().delta();
}

void SpecialAttackController::SpecialCompleted() {
  SkillCooldownTimer = 0;
  OnSpecialAttackCompleted();
}

void SlamAttack::onStart() {
  if (radius <= 0) return;
  mark_ = &instantiate(*loadTemplate(kMarkOfBlow), &object());
  AreaVisualizer = mark_->child("SlamRing");
  // The ring hangs below this object and inherits its scale, which is divided out: radius 3 on an
  // object scaled 1.5 gives 2.
  AreaVisualizer->setLocalScale(Vector3{radius, 1, radius} / object().worldScale().x);
  SlamEffect = mark_->findBelow<Particles>();
  SlamEffect->volume = {radius, radius, 0};
}

bool SlamAttack::CanPerformAttack() const {
  // The timer must have passed the cooldown; being equal isn't enough.
  if (SkillCooldownTimer <= SkillCooldown || !characterController) return false;
  if (characterController->DistanceToPlayer > SlamMaxDistance) return false;
  // What is thrown or shot doesn't go through walls.
  return !aimsAtSurvivor || !livingHero() || !isLineBlocked(object(), livingHero()->object(), SlamMaxDistance);
}

bool SlamAttack::waitsForNobody() const {
  // Reads characterController unchecked, so callers test it first.
  return std::ranges::count(characterController->Classifications, Classification::Miniboss) > 0;
}

// One heavy blow at a time can be stepped out of, so the others hold theirs back. A boss doesn't.
void SlamAttack::letOthersWait() const {
  const PlayerMainCharacterController* hero = PlayerMainCharacterController::Instance;
  // Only hunters beyond three shorten the pause: five give 2.8 - 0.4 = 2.4 seconds. From nine on
  // it stays at 1.65, the time from mark to impact.
  const int more = hero ? std::max(hero->HuntingEnemiesCount - kFewHunters, 0) : 0;
  const float pause =
      std::max(kSecondsBetweenMarks - kSecondsLessForEachMore * static_cast<float>(more), kSecondsToImpact);
  for (auto* other : findEvery<SlamAttack>()) {
    if (other == this || !other->characterController || other->waitsForNobody()) continue;
    // The random part keeps those who wait from becoming ready all at once.
    const float wait = pause + dice().between(0.0f, kLongestHesitation);
    // Sets the timer back so that about `wait` seconds remain: cooldown 5 and wait 2.5 leave it at
    // 2.5. The minimum spares whoever has longer to wait already.
    other->SkillCooldownTimer = std::min(other->SkillCooldownTimer, other->SkillCooldown - wait);
  }
}

void SlamAttack::PerformAttack() {
  isPerforming = true;
  raisedAt = time().now();
  letOthersWait();
  // Must be shown before fillMark starts, because that loop ends once the mark is inactive.
  setShown(AreaVisualizer, true);
  if (AreaVisualizer && SpriteAreaVisualizer) start(fadeMarkIn());
  if (mark_ && livingHero()) start(fillMark());
  if (animator && SpecialAttackNum == 1) animator->setTrigger("SpecialAttack1Trigger");
  if (animator && SpecialAttackNum == 2) animator->setTrigger("SpecialAttack2Trigger");
}

Routine SlamAttack::fadeMarkIn() {
  for (float shown = 0; SpriteAreaVisualizer; shown += time().delta()) {
    // Set before the check for the end, so the last pass leaves it fully opaque.
    SpriteAreaVisualizer->colour.a = clamp01(shown / kMarkSeconds);
    if (shown >= kMarkSeconds) break;
    co_await nextFrame();
  }
}

// The mark stays where it was laid, however he turns, and is full at the moment of the blow.
Routine SlamAttack::fillMark() {
  const Vector3 feet = object().position(), prey = livingHero()->object().position();
  // Chosen once, at the start. With feet at the origin, prey at (3, 0, 4) and `ahead` 1.2 the
  // middle lies at (0.72, 0, 0.96).
  const Vector3 spot = aimsAtSurvivor ? prey : feet + (prey - feet).atHeight(0).normalised() * ahead;
  Object& filling = *AreaVisualizer->child("Filling");
  // Time runs at the animator's speed to keep step with the clip: at speed 2 the mark is full
  // after 0.825 seconds.
  for (float raised = 0; AreaVisualizer->active(); raised += time().delta() * (animator ? animator->speed : 1)) {
    const float part = clamp01(raised / kSecondsToImpact);
    // The mark is a child of this object and would move along with it, so its place is set anew
    // each frame.
    mark_->setPosition(spot);
    filling.setLocalScale({part, 1, part});
    co_await nextFrame();
  }
}

bool SlamAttack::threatens(Vector3 place) const {
  return mark_ && AreaVisualizer->active() && (place - mark_->position()).atHeight(0).length() <= radius;
}

void SlamAttack::SlamPerformed() {
  // After CancelAttack the clip may still reach its impact; that blow must do nothing.
  if (!isPerforming) return;
  if (mark_) {
    // With a mark of its own, the list is made afresh from where the hero stands now, whatever the
    // area callbacks put there.
    affectedCharacters.clear();
    BaseCharacterController* hero = livingHero();
    if (hero && threatens(hero->object().position())) affectedCharacters.push_back(hero);
  }
  // A death takes its victim out of the area.
  for (BaseCharacterController* victim : std::vector(affectedCharacters)) {
    if (victim && !victim->isDead()) victim->TakeDamage(SlamDamage, DamageType::Hit, true, false, 0);
  }
  if (SlamEffect) SlamEffect->play();
  setShown(SlamEffectObject, true);
  // Hiding the mark also ends fillMark.
  setShown(AreaVisualizer, false);
  if (auto* voice = object().find<EnemyAudioController>()) voice->PlayAtack(true);
  const auto* enemy = object().find<EnemyCharacterController>();
  if (enemy && enemy->weaponController) enemy->weaponController->OnHit(true);
}

void SlamAttack::SpecialCompleted() {
  isPerforming = false;
  SpecialAttackController::SpecialCompleted();
  setShown(SlamEffectObject, false);
}

void SlamAttack::CancelAttack() {
  // Neither restarts the cooldown nor raises OnSpecialAttackCompleted; only SpecialCompleted does
  // that.
  isPerforming = false;
  setShown(SlamEffectObject, false);
  setShown(AreaVisualizer, false);
}

void SlamAttack::onAreaEnter(Collider& other) {
  BaseCharacterController* victim = victimOf(other);
  // A victim is listed once however many of his colliders enter, or one blow would hurt him
  // several times.
  if (victim && std::ranges::count(affectedCharacters, victim, &Ref<BaseCharacterController>::get) == 0)
    affectedCharacters.push_back(victim);
}

void SlamAttack::onAreaExit(Collider& other) {
  std::erase_if(affectedCharacters, [left = victimOf(other)](const auto& victim) { return victim.get() == left; });
}
