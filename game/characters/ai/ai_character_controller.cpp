/*
 * Carries out what a computer-run character does, while a behaviour picked from its sheet decides
 * when. Initialize copies the stats and the behaviour, and onFrame runs that behaviour until the
 * character is dead. SearchForTarget stores a target and its distance, Attack picks a move that
 * reaches that far, and land deals the damage of the stored move. They therefore belong in that
 * order: a search, an attack, then the landing.
 */
#include "game/characters/ai/ai_character_controller.h"

#include "engine/animation/animator.h"
#include "engine/core/run.h"
#include "engine/physics/physics.h"
#include "engine/scenery/camera.h"
#include "engine/scenery/particles.h"
#include "game/characters/ai/behaviour.h"
#include "game/characters/enemies/dismember_enemy_controller.h"
#include "game/core/if_present.h"
#include "game/locations/location_manager.h"
#include "game/ui/world/world_space_notifications.h"

REGISTER(Character::AICharacterController)

namespace Character {

namespace {

constexpr Vector3 kEyes{0, 1, 0};
constexpr Vector3 kAboveHead{0, 2, 0};
constexpr int kFullAccuracy = 100;
constexpr int kMostDamage = 999;

void notify(const Object& character, const std::string& text, NotificationType type) {
  WorldSpaceNotifications::ShowNotification(text, character.position() + kAboveHead, &character, type);
}

}  // namespace

void AICharacterController::onCreate() {
  BaseCharacterController::onCreate();
  SetSelected(false);
}

void AICharacterController::onStart() {
  BaseCharacterController::onStart();
  Initialize();
}

void AICharacterController::Initialize() {
  // A second call returns at once, so it can neither restore lost health nor replace a running
  // behaviour.
  if (std::exchange(isInitialized, true)) return;
  health = CharacterInfo->health;
  armor = CharacterInfo->armor;
  dodge = CharacterInfo->dodge;
  AggressionRange = CharacterInfo->aggressionRange;
  if (const AIBehaviour::Behaviour* chosen = dice().pick(CharacterInfo->BehaviourVariant)) {
    // The character works on a copy, so what its behaviour remembers does not end up in
    // CharacterInfo.
    activeBehaviour = chosen->copy();
    activeBehaviour->Initialize(*this);
  }
}

void AICharacterController::SetSelected(bool selected) {
  setShown(ObjectMarker, selected);
}

void AICharacterController::onFrame() {
  if (activeBehaviour && !IsDead) activeBehaviour->ExecuteBehaviour();
  // Only the visuals are switched off far from the camera; the behaviour above goes on running.
  if (const Camera* camera = RenderParent ? mainCamera() : nullptr)
    RenderParent->setActive(distance(camera->object().position(), object().position()) <= VisualsDisablingDistance);
}

bool AICharacterController::isHidden(const Object& other, float away) const {
  const Ray line{object().position() + kEyes, (other.position() - object().position()).normalised()};
  // The ray is only as long as the distance, so things behind the other do not count. At distance
  // zero there is no direction to cast in, and the other counts as visible.
  return away > 0 && physics().castRay(line, {away, raycastLayers, Areas::Skip});
}

void AICharacterController::SearchForTarget() {
  AttackTarget = nullptr;
  LinearDistanceToAttackTarget = 0;
  float best = kUnreachable;
  for (Component* member : LocationManager::ActiveBaseCharatersList) {
    auto* other = dynamic_cast<BaseCharacterController*>(member);
    if (!other || other->IsDead || !CharacterInfo->IsFactionHostile(other->GetFaction())) continue;
    const float away = distance(object().position(), other->object().position());
    if (away > AggressionRange) continue;
    // A hidden target counts as twice as far: hidden at 4 scores 8, which loses to one in view at
    // 7 but beats one at 9. The limit above uses the true distance.
    const float score = isHidden(other->object(), away) ? 2 * away : away;
    // On equal scores the nearer one wins, so hidden at 4 is preferred to visible at 8, whichever
    // comes first in the list.
    if (score > best || (score == best && away >= LinearDistanceToAttackTarget)) continue;
    best = score;
    AttackTarget = other;
    LinearDistanceToAttackTarget = away;
  }
}

// Relies on the distance stored by the last search and does not measure again. An attack whose
// range equals that distance still counts. Without a target, or with a hidden one, the result is
// empty.
std::vector<CombatAnimation> AICharacterController::usableAttacks() const {
  if (!AttackTarget || isHidden(AttackTarget->object(), LinearDistanceToAttackTarget)) return {};
  std::vector<CombatAnimation> attacks = CharacterInfo->AttacksList;
  std::erase_if(attacks, [this](const auto& attack) { return attack.Info->Range < LinearDistanceToAttackTarget; });
  return attacks;
}

void AICharacterController::Attack() {
  const std::vector<CombatAnimation> attacks = usableAttacks();
  const CombatAnimation* chosen = CharacterSheet::GetCombatAnimation(attacks);
  if (!chosen) return;
  // Copied, because the list it was chosen from ends with this call while land needs the damage
  // later. It is stored even when there is no animator.
  currentCombatAnimation = *chosen;
  if (!animator) return;
  animator->runsOutOfSight = true;
  animator->setFlag("Idling", false);
  animator->setFlag("Moving", false);
  animator->setTrigger("AttackTrigger");
  animator->setFlag("Attacking", true);
  animator->setNumber("AttackPattern", chosen->Info->AnimationPattern);
  animator->setNumber("SpecificAttack", chosen->Info->SpecificAnimationIndex);
  animator->setValue("AttackSpeedMultiplayer", chosen->AttackSpeed);
}

// Strikes whoever is AttackTarget at this moment, so a search made since Attack can change who is
// hit.
void AICharacterController::land(DamageType type) {
  if (AttackTarget) AttackTarget->TakeDamage(currentCombatAnimation.Damage, type, this, kFullAccuracy, 0, 0, false);
}

bool AICharacterController::MoveTo(Vector3 destinationPoint) {
  if (!BaseCharacterController::MoveTo(destinationPoint)) return false;
  const GeneralAnimation* gait = CharacterInfo->GetMovementAnimation();
  // The character is already on its way, so a missing animation does not turn the result into a
  // failure.
  if (!gait || !gait->Info || !animator) return true;
  animator->setFlag("Idling", false);
  animator->setFlag("Moving", true);
  animator->setNumber("MovePattern", gait->Info->AnimationPattern);
  animator->setNumber("SpecificMove", gait->Info->SpecificAnimationIndex);
  return true;
}

void AICharacterController::StayIdle() {
  const GeneralAnimation* idle = CharacterInfo->GetIdleAnimation();
  if (!idle || !idle->Info || !animator) return;
  animator->setFlag("Moving", false);
  animator->setFlag("Idling", true);
  animator->setNumber("IdlePattern", idle->Info->AnimationPattern);
  animator->setNumber("SpecificIdle", idle->Info->SpecificAnimationIndex);
}

int AICharacterController::TakeDamage(int damage, DamageType type, BaseCharacterController*, int hitAccuracy, int,
                                      float, bool) {
  if (type == DamageType::Hit || type == DamageType::Shoot) {
    // Accuracy 80 against dodge 30 leaves 50: a roll of 60 misses, a roll of 50 hits. Other kinds
    // of damage skip the roll, the blood and the armour.
    if (hitAccuracy - dodge < dice().below(0, kFullAccuracy)) {
      notify(object(), "Miss", NotificationType::Text);
      return 0;
    }
    Bleed();
    // Armour never absorbs a hit completely: 10 against armour 4 does 6, and against armour 15 it
    // still does 1.
    damage = clamp(damage - armor, 1, kMostDamage);
  }

  health -= damage;
  // Health is a whole number, so this means zero or less. Further damage to a dead character is
  // counted and shown but does not call Die again.
  if (health < 1 && !IsDead) {
    Die();
    if (auto* limbs = object().find<DismemberEnemyController>()) limbs->DismemberPartsActiveOnDie();
  }
  notify(object(), std::to_string(-damage), NotificationType::EnemyDamage);
  return damage;
}

void AICharacterController::Bleed() {
  if (BloodEffect) BloodEffect->play();
}

void AICharacterController::Die() {
  // Taken off the shared list, so that later searches by other characters do not find it.
  std::erase_if(LocationManager::ActiveBaseCharatersList, [this](const auto& member) { return member.get() == this; });
  // The death animation is only for a character that collapse did not deal with. collapse comes
  // first in the test, so it also runs without an animator.
  if (!collapse() && animator) animator->setTrigger("DieTrigger");
}

}  // namespace Character
