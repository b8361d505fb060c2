/*
 * Drives a story character who can follow the survivor, fight those who hunt him, and be searched
 * once dead. follow decides at short intervals between fight and keepNear; fight begins a blow,
 * and Hit deals its damage to the enemy chosen by the latest decision. canSwitchAttack is false
 * while a blow runs and holds back both new blows and walking. write and read carry his item, loot
 * and death across visits. The hippo is separate: it runs to a random destination and hurts the
 * survivor on contact.
 */
#include "game/characters/people/quest_character_controller.h"

#include "engine/animation/animator.h"
#include "engine/core/run.h"
#include "engine/looks/model.h"
#include "engine/navigation/agent.h"
#include "engine/navigation/navigation.h"
#include "engine/navigation/navigation_obstacle.h"
#include "engine/physics/collider.h"
#include "game/characters/combat.h"
#include "game/characters/enemies/enemy_audio_controller.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/characters/people/outfit.h"
#include "game/characters/weapon_controller.h"
#include "game/core/if_present.h"
#include "game/core/place_saving/saved_record.h"
#include "game/core/player/the_hero.h"
#include "game/inventory/items/inventory_item_base.h"
#include "game/locations/location_settings.h"

REGISTER(QuestCharacterController)
REGISTER(QuestHippoController)

namespace {

using CharacterState = BaseMovementController::CharacterState;

constexpr float kSecondsBetweenDecisions = 0.3f;
constexpr float kGuardedDistance = 6;  // around the survivor
constexpr float kReach = 1.5f;
constexpr float kNearEnemy = 1;
constexpr float kTooFar = 2.2f;
constexpr float kTooNear = 1;
constexpr float kGoodDistance = 2;
constexpr float kNearPoint = 0.5f;
constexpr float kHippoReachToGround = 3;

}  // namespace

void QuestCharacterController::onStart() {
  LootCharacterController::onStart();
  joinLocation();
  showItem();
  if (animator) animator->setValue(BaseMovementController::fVelocityZAnimatorHash, 1);
  start(StationaryCalculateDistanceToPlayer());
}

void QuestCharacterController::onAreaEnter(Collider& other) {
  // The check on the routine keeps him from starting over when the survivor comes in again.
  if (isHero(other) && CanFollowMainCharacter && !followMainCharacterRoutine) StartFollowMainCharacter();
}

void QuestCharacterController::StartFollowMainCharacter() {
  // The old routine has to stop first, or two of them would give orders to the same legs.
  followMainCharacterRoutine.stop();
  followMainCharacterRoutine = start(follow());
}

void QuestCharacterController::StopFollowMainCharacter() {
  followMainCharacterRoutine.stop();
  // A dead character must not be put back into Idle.
  if (!isDead()) MovementController()->ChangeState(CharacterState::Idle);
}

Routine QuestCharacterController::follow() {
  if (navAgent) navAgent->avoidance = Avoidance::High;
  for (;;) {
    co_await seconds(kSecondsBetweenDecisions);
    const PlayerMainCharacterController* hero = PlayerMainCharacterController::Instance;
    if (!hero || isDead()) co_return;

    // A blow whose end was never called is over, too.
    if (const AnimationState* state = animator->state(); state && state->tag != "Attack") canSwitchAttack = true;
    // Chosen anew at each decision. With no hunter near it becomes null, and a blow still under
    // way then hits nobody.
    _enemy = CanFight && hero->HuntingEnemiesCount > 0 ? nearestHunter() : nullptr;
    if (_enemy) {
      fight(*_enemy);
    } else if (canSwitchAttack) {
      // With no enemy left but a blow still running, neither branch is taken, so he finishes it
      // before he walks.
      keepNear(hero->object().position());
    }
  }
}

BaseCharacterController* QuestCharacterController::nearestHunter() const {
  BaseCharacterController* nearest = nullptr;
  if (!LocationSettings::Instance) return nearest;
  for (BaseCharacterController* enemy : LocationSettings::Instance->EnemyBaseControllers) {
    const BaseMovementController* legs = enemy ? enemy->MovementController() : nullptr;
    // The distance is that of the enemy to the survivor, not to this character: he guards the
    // survivor's surroundings, not his own.
    if (!legs || !legs->isHuntingNow() || enemy->DistanceToPlayer > kGuardedDistance) continue;
    if (!nearest || enemy->DistanceToPlayer < nearest->DistanceToPlayer) nearest = enemy;
  }
  return nearest;
}

void QuestCharacterController::fight(BaseCharacterController& enemy) {
  BaseMovementController& legs = *MovementController();
  const Vector3 there = enemy.object().position();
  // During a blow he only keeps turning towards the enemy.
  if (!canSwitchAttack) return legs.face(there);

  const bool reaches = distance(object().position(), there) < kReach;
  animator->setFlag("Attacking", reaches);
  if (!reaches) {
    // He walks up to 1 although he reaches 1.5, so an enemy who shifts a little is still within
    // reach when he arrives.
    legs.MoveTo(there, kNearEnemy);
    return;
  }
  legs.ChangeState(CharacterState::Idle);
  legs.face(there);
  legs.Attack(&enemy.object(), AttackCount);
  // Stays false until the blow ends or follow sees the animator in a state without the "Attack"
  // tag.
  canSwitchAttack = false;
}

void QuestCharacterController::keepNear(Vector3 hero) {
  BaseMovementController& legs = *MovementController();
  const Vector3 away = object().position() - hero;
  // At 3 away he walks up to 2. At 0.5 he backs off to a spot 2 away, on the side where he already
  // stands. Between 1 and 2.2 he gets no new order, so small steps of the survivor don't set him
  // off.
  if (away.length() > kTooFar) legs.MoveTo(hero, kGoodDistance);
  if (away.length() < kTooNear) legs.MoveTo(hero + away.normalised() * kGoodDistance, kNearPoint);
  legs.UpdateMovingSpeed();
  animator->setFlag("Attacking", false);
}

void QuestCharacterController::Hit() {
  // The enemy can have died or been dropped since the blow began.
  if (!_enemy || _enemy->isDead()) return;
  if (auto* voice = object().find<EnemyAudioController>()) voice->PlayAtack(true);
  if (weaponController) weaponController->OnHit(true);
  strike(*this, *_enemy, HitDamage, DamageType::Hit);
}

void QuestCharacterController::EquipItem(int itemBaseNum) {
  itemEqupNum = itemBaseNum;
  showItem();
  Save();
}

void QuestCharacterController::showItem() {
  const auto* item = ItemManager::database()->item(itemEqupNum);
  if (!item) return;
  // What is no weapon is worn, and so is a weapon when there is no hand to hold it.
  if (item->weaponType == WeaponType::None || !hand) return putOn(*object().findBelow<Model>(), *item);
  // This runs at the start, on a change of item and after loading, so the weapon held before has
  // to go or two would hang in the hand.
  if (weaponController) destroy(&weaponController->object());
  weaponController = &takeInHand(*hand, *item);
  if (animator) takeStance(*animator, item);
}

void QuestCharacterController::Die() {
  // Only the first call gets past this, so the fall, the loot and the save happen once.
  if (std::exchange(isDied, true)) return;
  MovementController()->Die();
  fall(kRestoredBodySeconds);
  enableLoot();
  setShown(questTrigger, false);
  if (navAgent) navAgent->setEnabled(false);
  LootCharacterController::Die();
  Save();
}

void QuestCharacterController::ActivateHowLootContainer() {
  becomeBody();
  setShown(questTrigger, false);
}

void QuestCharacterController::write(NPC_questSO& record) const {
  record.lootItems = GetLootItems();
  record.itemEqupNum = itemEqupNum;
  record.isDied = isDied;
}

void QuestCharacterController::read(const NPC_questSO& record) {
  itemEqupNum = record.itemEqupNum;
  isDied = record.isDied;
  // The box is filled and the item shown before he becomes a body. That path doesn't go through
  // Die, and with isDied already set a later Die does nothing.
  fillLoot(record.lootItems);
  showItem();
  if (isDied) ActivateHowLootContainer();
}

void QuestHippoController::onEnable() {
  RunToPoint(dice().pick(destinations));
}

void QuestHippoController::RunToPoint(Object* target) {
  auto* agent = object().find<Agent>();
  if (!target || !agent) return;
  // His own obstacle goes before the agent starts, or he would stand in his own way.
  if (auto* obstacle = object().find<NavigationObstacle>()) obstacle->setEnabled(false);
  agent->setEnabled(true);
  if (auto* animator = object().find<Animator>()) animator->setFlag("Moving", true);
  // The ground search only asks whether there is any within 3 of the target; the destination is
  // the target's own position.
  if (navigation().nearest(target->position(), kHippoReachToGround)) agent->setDestination(target->position());
}

void QuestHippoController::onAreaEnter(Collider& other) {
  if (other.object().tag() == "Exit") object().setActive(false);
  // The harm is done on entering, once for each time.
  if (isHero(other)) hurtHero(hippoDamage);
}
