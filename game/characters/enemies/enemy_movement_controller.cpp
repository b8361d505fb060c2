/*
 * Decides each frame whether an enemy waits, walks, leaps or strikes. onFrame measures the
 * distance to the hero, hunt picks the prey, and HauntPlayer sends him to chase or to attack.
 * State, canSwitchAttack and performingSpecialAttack tell whether he is busy; the end of a blow
 * releases them or, failing that, recoverFromAttack once the animator is idle again. A leap runs
 * as a routine beside this, and no decision is made while it lasts. Death passes through
 * ChangeState, which ends the hunt and cancels special attacks under way.
 */
#include "game/characters/enemies/enemy_movement_controller.h"

#include "engine/animation/animator.h"
#include "engine/content/content.h"
#include "engine/core/run.h"
#include "engine/navigation/agent.h"
#include "engine/navigation/navigation.h"
#include "game/characters/combat.h"
#include "game/characters/enemies/enemy_audio_controller.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/characters/hero/player_movement_controller.h"
#include "game/characters/special_attack.h"
#include "game/core/if_present.h"
#include "game/locations/location_settings.h"
#include "game/npcs/followers/follower_character_controller.h"

REGISTER(EnemyMovementController)

namespace {

using Hero = PlayerMainCharacterController;

constexpr NameHash kAttacking = "Attacking";
constexpr NameHash kPace = "Pace";

constexpr float kViewAngle = 45;  // to each side
constexpr float kRangeForInvisible = 1;
constexpr float kShownWithin = 20;
constexpr float kAlarmSeconds = 0.9f;
constexpr float kAtHome = 0.5f;
constexpr float kSameGoal = 0.01f;
constexpr float kLandingReach = 1;
constexpr float kLongestTakeOff = 0.5f, kLongestLanding = 0.8f;
constexpr float kSpread = 0.8f;
constexpr float kReachFromTheAir = 2;
constexpr float kHeightOfLeap = 1;  // over a fence

void destroyHidden(Object& parent) {
  for (Object* child : parent.children()) {
    if (child->active()) {
      destroyHidden(*child);
    } else {
      destroy(child);
    }
  }
}

}  // namespace

void EnemyMovementController::onCreate() {
  BaseMovementController::onCreate();
  characterController = object().find<BaseCharacterController>();
  enemyAudioController = object().find<EnemyAudioController>();
  if (SpecialAttacksList.empty()) {
    for (auto* special : object().findAll<SpecialAttackController>()) SpecialAttacksList.push_back(special);
  }
  if (!navAgent) return;
  // The agent must not cross links by itself, because jumpsNow and JumpingRoutine carry him over
  // by hand. Leaps are added to his path searches only if his animator has a jump to show.
  navAgent->crossesLinks = false;
  if (animator && animator->has("Jump")) navAgent->areas |= kLeaps;
}

void EnemyMovementController::onStart() {
  comeDown();
  Stop();
  takeUpSpeed();
  DestroyInactiveRendereres();
}

// Whoever was saved in the middle of a leap has no ground under him.
void EnemyMovementController::comeDown() {
  if (!navAgent || MovingSpeed == 0 || navAgent->isOnMesh()) return;
  const auto ground = navigation().nearest(object().position(), kReachFromTheAir, navAgent->areas);
  if (ground) object().setPosition(*ground);
}

// The parts that chance has not given him are never needed again.
void EnemyMovementController::DestroyInactiveRendereres() {
  if (RenderVisuals) destroyHidden(*RenderVisuals);
}

void EnemyMovementController::onFrame() {
  if (IsStopMoving) return;
  BaseMovementController::onFrame();
  Hero* hero = Hero::Instance;
  if (!hero) return;

  distanceToPlayer = distance(object().position(), hero->object().position());
  showVisualsIfNear();
  if (IsDead() || isInJump()) return;  // nobody thinks twice in the air
  if (hero->isDead()) return giveUp();
  Hero::IsArriving ? pauseHunt() : hunt(*hero);
}

// While nobody sees the survivor, as in a cutscene, whoever was after him waits where he is.
void EnemyMovementController::pauseHunt() {
  // isHunting and the hero's count stay as they are, so the hunt goes on afterwards without a new
  // alarm.
  if (!isHunting) return;
  recoverFromAttack();
  CloseRangeAttack(false);
  if (State == CharacterState::Moving) ChangeState(CharacterState::Idle);
}

void EnemyMovementController::showVisualsIfNear() {
  setShown(RenderVisuals, IsDead() || distanceToPlayer <= kShownWithin);
}

// The first follower in the list who is nearer than the hero becomes the prey, not the nearest of
// them. With the hero 10 away and followers at 8 and 3 in that order, the one at 8 is hunted.
void EnemyMovementController::hunt(BaseCharacterController& hero) {
  characterToHunt = &hero;
  float distanceToHunt = distanceToPlayer;
  if (const LocationSettings* location = LocationSettings::Instance) {
    for (BaseCharacterController* ally : location->AlliesBaseControllers) {
      auto* follower = dynamic_cast<FollowerCharacterController*>(ally);
      if (!follower || !follower->EnabledAsTarget || follower->isDead()) continue;
      const float away = distance(object().position(), follower->object().position());
      if (away >= distanceToPlayer) continue;
      characterToHunt = follower;
      distanceToHunt = away;
      break;
    }
  }
  HauntPlayer(*characterToHunt, distanceToHunt);
}

// Repeated while the hero stays dead. In the middle of a blow he is first put to Idle; the walk
// home begins in a later frame, once canSwitchAttack is true again.
void EnemyMovementController::giveUp() {
  stopHunting();
  recoverFromAttack();
  const Vector3 home = characterController->StartPosition;
  if (shouldReturnToStart && canWalk() && canSwitchAttack && distance(object().position(), home) > kAtHome) {
    MoveTo(home, kNearPoint);
  } else {
    ChangeState(CharacterState::Idle);
  }
  CloseRangeAttack(false);
}

// Recovery comes first, because canWalk depends on the State it may reset. With a CloseAttackRange
// of 1.25 and prey at 3 he chases if he can walk; in the middle of a blow he goes to attack
// instead, which therefore tests the range again.
void EnemyMovementController::HauntPlayer(BaseCharacterController& prey, float distanceToHunt) {
  recoverFromAttack();
  if (!noticesHero()) return;
  faceAhead(prey.object());
  const bool acts = distanceToHunt > CloseAttackRange && canWalk() ? chase(prey) : attack(prey, distanceToHunt);
  if (acts) HeroSpotted();
}

// Whoever stands at ease again may strike and walk, also if the end of his blow was never called.
void EnemyMovementController::recoverFromAttack() {
  const bool isBusy = State == CharacterState::Attacking || !canSwitchAttack || performingSpecialAttack;
  if (!isBusy || !isBackAtEase()) return;

  if (State == CharacterState::Attacking) ChangeState(CharacterState::Idle);
  for (SpecialAttackController* special : SpecialAttacksList) {
    if (special->isPerforming) special->CancelAttack();
  }
  SpecialAttackCompleted();
}

void EnemyMovementController::noteAttack() {
  attackFrame_ = time().frame();
}

// After an attack asked for in frame 100 the answer is false in frames 100 and 101; from 102 on
// the Idle tag counts. Without an animator it is false too, so recoverFromAttack then does
// nothing.
bool EnemyMovementController::isBackAtEase() const {
  // The animator takes up what was asked of it at the end of the same frame, or of the next if a clip has asked.
  const AnimationState* state = animator && time().frame() > attackFrame_ + 1 ? animator->state() : nullptr;
  return state && state->tag == "Idle";
}

// Only the hero's own distance can rouse him, however near a follower stands. A sneaking hero
// within range is noticed only up to 45 degrees to either side of where he looks.
bool EnemyMovementController::noticesHero() {
  if (isHunting || HasTakenDamage) return true;
  const float range = Hero::IsInvisibleGenomActive ? kRangeForInvisible : SearchRange * searchMultiplayer;
  if (characterController->DistanceToPlayer <= range) {
    const PlayerMovementController* hero = PlayerMovementController::Instance;
    if (!hero || !hero->isSneaking) return true;
    if (angleBetween(object().forward(), hero->object().position() - object().position()) <= kViewAngle) return true;
  }
  // Asked only when Idle, so a walk home under way is not ordered anew. He sets out from beyond
  // 0.5 but is told to stop at 0.2, which keeps him from setting out again on arrival.
  if (State == CharacterState::Idle && ReturnToSpawnPosition) {
    const Vector3 home = characterController->StartPosition;
    if (distance(object().position(), home) > kAtHome) MoveTo(home, kNearPoint);
  }
  return false;
}

// On his way the walk itself turns him.
void EnemyMovementController::faceAhead(const Object& prey) {
  if (isHunting && State != CharacterState::Moving && !performingSpecialAttack) turnTo(prey.position());
}

bool EnemyMovementController::chase(BaseCharacterController& prey) {
  const bool isHero = &prey == Hero::Instance.get();
  if (!(isHero ? MoveToPlayer(kNearHero) : MoveTo(prey.object().position(), kNearPoint))) return false;
  CloseRangeAttack(false);
  return true;
}

bool EnemyMovementController::attack(BaseCharacterController& prey, float distanceToHunt) {
  if (isInJump()) return false;
  // Special attacks go before the common one, with no range test here. The answer stays true while
  // one is performed, which holds him in Attacking until it ends.
  if (isSpecialAttackAvailable()) {
    ChangeState(CharacterState::Attacking);
    SpecialAttack();
    return true;
  }
  if (distanceToHunt > CloseAttackRange || isLineBlocked(object(), prey.object(), CloseAttackRange)) {
    CloseRangeAttack(false);
    // Near enough, but round a corner: he has to come round it.
    return canWalk() && chase(prey);
  }
  ChangeState(CharacterState::Attacking);
  face(prey.object().position());
  CloseRangeAttack(true);
  return true;
}

// Called in every frame in which he acts; isCounted_ lets the count, the reset of the damage
// totals and the alarm happen once a hunt.
void EnemyMovementController::HeroSpotted() {
  if (IsDead()) return;
  isHunting = true;
  if (std::exchange(isCounted_, true)) return;
  if (Hero::Instance) ++Hero::Instance->HuntingEnemiesCount;
  characterController->TotalDealtDamage = characterController->TotalDealtPassedDamage = 0;
  if (enemyAudioController) enemyAudioController->PlayHeroSpotted();
  showAlarm();
}

void EnemyMovementController::showAlarm() {
  if (animator) animator->setTrigger("Notice");
  Object* sign = loadTemplate("effects/alarm");
  Object* above = object().child("DetectedIconPoint");
  if (sign && above && distanceToPlayer <= kShownWithin) destroy(&instantiate(*sign, above), kAlarmSeconds);
}

// May be called repeatedly: after death has lowered the count, onDestroy finds isCounted_ false
// and lowers nothing.
void EnemyMovementController::stopHunting() {
  isHunting = false;
  if (std::exchange(isCounted_, false) && Hero::Instance) --Hero::Instance->HuntingEnemiesCount;
}

// Called with true in each frame that the prey is in reach, but canSwitchAttack lets only the
// first start a blow; the others just keep the flag up. Lowering the flag does not release
// canSwitchAttack: AttackCompleted or recoverFromAttack does that.
void EnemyMovementController::CloseRangeAttack(bool value) {
  if (value && canSwitchAttack) {
    canSwitchAttack = false;
    noteAttack();
    Attack(nullptr, AttacksCount);
  }
  if (animator) animator->setFlag(kAttacking, value);
}

void EnemyMovementController::AttackCompleted() {
  if (!IsDead()) canSwitchAttack = true;
}

bool EnemyMovementController::isSpecialAttackAvailable() const {
  return performingSpecialAttack ||
         std::ranges::any_of(SpecialAttacksList, [](const auto& special) { return special->CanPerformAttack(); });
}

void EnemyMovementController::SpecialAttack() {
  if (performingSpecialAttack) return;
  for (SpecialAttackController* special : SpecialAttacksList) {
    if (!special->CanPerformAttack()) continue;
    performingSpecialAttack = true;
    noteAttack();
    special->PerformAttack();
    // Removing before adding leaves a single handler, however often the same special attack is
    // used.
    special->OnSpecialAttackCompleted.remove(this);
    special->OnSpecialAttackCompleted.add(this, &EnemyMovementController::SpecialAttackCompleted);
    if (Hero::Instance) face(Hero::Instance->object().position());
    return;
  }
}

void EnemyMovementController::SpecialAttackCompleted() {
  performingSpecialAttack = false;
  canSwitchAttack = true;
}

// True means that he is on his way, also when an earlier order to the same goal still holds and no
// new search is needed. He is told to stop a little inside the limit: a stopAt of 0.3 becomes 0.2,
// so on arrival the next call finds him near enough and returns false.
bool EnemyMovementController::MoveTo(Vector3 position, float stopAt) {
  if (IsDead() || !navAgent || distance(object().position(), position) < stopAt) return false;
  if (jumpsNow()) return State == CharacterState::Moving;
  if (State == CharacterState::Moving && distance(position, moveToPosition) < kSameGoal && navAgent->path().complete())
    return true;
  if (!navigation().findPath(object().position(), position, tmpPath, navAgent->areas) || !tmpPath.complete()) {
    ChangeState(CharacterState::Idle);
    return false;
  }
  follow(tmpPath, std::max(stopAt - kNearHero, kNearHero));
  moveToPosition = position;
  return true;
}

// Unlike MoveTo, this may take a path that ends before the goal, if goesAsFarAsHeCan is set. Once
// its last corner is within 0.3 he goes to Idle.
bool EnemyMovementController::MoveToPlayer(float stopAt) {
  if (IsDead() || !navAgent) return false;
  if (jumpsNow()) return State == CharacterState::Moving;
  const NavigationPath& path = characterController->PathToPlayer();
  const bool leadsOn = path.complete() || (goesAsFarAsHeCan && !path.corners.empty() &&
                                           distance(object().position(), path.corners.back()) > kNearPoint);
  if (!leadsOn || path.corners.empty()) {
    ChangeState(CharacterState::Idle);
    return false;
  }
  takeUpSpeed();
  follow(path, stopAt);
  if (enemyAudioController) enemyAudioController->PlayRun();
  return true;
}

void EnemyMovementController::follow(const NavigationPath& path, float stopAt) {
  ChangeState(CharacterState::Moving);
  walkAlong(path, stopAt);
}

// A MovingSpeed of 0 leaves the agent's own speed alone. The pace is a ratio: an agent speed of 3
// with a strideSpeed of 1.5 gives 2.
void EnemyMovementController::takeUpSpeed() {
  if (!navAgent) return;
  if (MovingSpeed > 0) navAgent->speed = MovingSpeedMultiplayer * MovingSpeed;
  if (animator && strideSpeed > 0) animator->setValue(kPace, navAgent->speed / strideSpeed);
}

// Starts the leap when a walk has brought him onto a link, and keeps the handle so that it starts
// once. MoveTo and MoveToPlayer ask this before they touch the path he is crossing.
bool EnemyMovementController::jumpsNow() {
  if (!jump_ && State == CharacterState::Moving && navAgent->isOnLink()) jump_ = start(JumpingRoutine());
  return isInJump();
}

// He gets across whatever comes between: a blow may take him out of the clips that tell when he takes off and has
// landed, and somebody may stop him in the air.
Routine EnemyMovementController::JumpingRoutine() {
  const Vector3 from = object().position(), end = navAgent->linkEnd();
  // Not all of them come down on the same spot.
  const Vector3 aside = cross(kUp, (end - from).atHeight(0).normalised()) * dice().between(-kSpread, kSpread);
  const Vector3 to = navigation().trace(end, end + aside, navAgent->areas).point;
  // Cleared before the trigger is set, because the clips raise them through JumpStarted and
  // JumpEnded.
  jumpStarted = hasLanded_ = false;
  if (animator) {
    animator->resetTrigger("JumpEnd");
    animator->setTrigger("Jump");
  }
  for (float waited = 0; !jumpStarted && waited < kLongestTakeOff; waited += time().delta()) co_await nextFrame();
  if (IsDead()) co_return;

  face(to);
  // At a JumpingSpeed of 2 this takes half a second. The added height is 0 at both ends and
  // reaches kHeightOfLeap at progress 0.5, since 4 * 0.5 * 0.5 is 1.
  for (float progress = 0; progress <= 1 && !IsDead(); progress += JumpingSpeed * time().delta()) {
    object().setPosition(lerp(from, to, progress) + kUp * (kHeightOfLeap * 4 * progress * (1 - progress)));
    co_await nextFrame();
  }
  // Done for the dead too, so that a body does not stay in the air.
  object().setPosition(navigation().nearest(to, kLandingReach, navAgent->areas).value_or(to));
  if (IsDead()) co_return;

  navAgent->completeLink();
  navAgent->stop();
  if (animator) animator->setTrigger("JumpEnd");
  for (float waited = 0; !hasLanded_ && waited < kLongestLanding; waited += time().delta()) co_await nextFrame();
  // The agent stays stopped while he lands, and goes on only if his State is still Moving by then.
  if (State == CharacterState::Moving) navAgent->resume();
}

// Death is final: later requests end at the first line, so what follows the second test runs once,
// in the change that killed him.
void EnemyMovementController::ChangeState(CharacterState newState) {
  if (newState == State || IsDead()) return;
  BaseMovementController::ChangeState(newState);
  if (!IsDead()) return;

  stopHunting();
  showVisualsIfNear();  // a hidden figure would not fall
  CloseRangeAttack(false);
  if (animator) animator->setTrigger("Dead");
  for (SpecialAttackController* special : SpecialAttacksList) {
    if (special->isPerforming) special->CancelAttack();
  }
}
