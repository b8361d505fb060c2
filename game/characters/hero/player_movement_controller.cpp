/*
 * Turns the stick into steps of the navigation agent and the animator, and holds the survivor in
 * place while he strikes or works. In every frame the stick is read first, then the base class has
 * its turn, and last he turns to his mark and is freed from clips that were cut off. Changes of
 * state go through `ChangeState`, which keeps agent, animator and obstacle in step.
 * `hitPerformed`, together with the hero's `AttackFlag` and `InteractionFlag`, decides when a blow
 * or a piece of work lets him go.
 */
#include "game/characters/hero/player_movement_controller.h"

#include <algorithm>
#include <span>

#include "engine/animation/animator.h"
#include "engine/core/run.h"
#include "engine/navigation/agent.h"
#include "engine/navigation/navigation_obstacle.h"
#include "engine/platform/input.h"
#include "engine/scenery/camera.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/core/interaction/interaction_object.h"
#include "game/core/saving/shared_values.h"
#include "game/core/windows/input_manager.h"
#include "game/ui/hud/status.h"
#include "game/ui/popups/exit_game.h"

REGISTER(PlayerMovementController)

namespace {

using Weapon = PlayerMovementController::DoubleIntType;

constexpr float kDeadZone = 0.05f, kFirmTilt = 0.5f;
// About 26 degrees to either side of the enemy still count as pushing towards him.
constexpr float kTowardsEnemy = 0.9f;  // cosine of the widest angle
constexpr float kLeastTilt = 0.2f;
constexpr float kLeastPace = 0.3f;
constexpr float kGainPerSecond = 2;
constexpr float kTooNearToFace = 0.1f;
constexpr float kHasteAtWork = 2;
constexpr int kAutomaticFire = 8;  // its clip goes on by itself
constexpr int kFramesUntilLeftAlone = 3;

constexpr NameHash kAttacking = "Attacking";
constexpr NameHash kBlows[] = {"Attack1Trigger", "Attack2Trigger", "Attack3Trigger", "Attack4Trigger"};

// Which of the blows a weapon has; all others have the first.
struct Variations {
  // The blows are `count` neighbours in `kBlows` from `first` on: {7, 11} has 2 and 2, so
  // Attack3Trigger and Attack4Trigger. `first + count` must stay within the four names, as
  // `subspan` does not check it.
  Weapon weapon;
  int first;
  int count;
};
constexpr Variations AvailableAttackAnimations[] = {{{-1, 0}, 0, 4}, {{-1, 1}, 0, 4}, {{5, 2}, 0, 2}, {{5, 3}, 0, 2},
                                                    {{5, 9}, 0, 2},  {{6, 0}, 0, 1},  {{7, 2}, 3, 1}, {{7, 9}, 0, 3},
                                                    {{7, 11}, 2, 2}, {{7, 13}, 0, 3}, {{8, 0}, 0, 1}};

std::span<const NameHash> blowsOf(Weapon weapon) {
  const auto* row = std::ranges::find(AvailableAttackAnimations, weapon, &Variations::weapon);
  // A weapon without a row gets Attack1Trigger alone, so the span is never empty and `drawBlow`
  // can index it.
  if (row == std::end(AvailableAttackAnimations)) return std::span(kBlows).first(1);
  return std::span(kBlows).subspan(row->first, row->count);
}

// As the player sees it.
Vector3 directionOf(float ahead, float aside) {
  if (!mainCamera()) return {};
  const Vector3 right = mainCamera()->object().right();
  // Ahead is made from the camera's right and not from its own forward: as long as the camera does
  // not roll, looking down neither tilts nor shortens the step.
  return Rotation::about(kUp, -90) * right * ahead + right * aside;
}

}  // namespace

void PlayerMovementController::onCreate() {
  BaseMovementController::onCreate();
  // A second one removes itself before it has a `hero_`, and without a hero `onFrame` does
  // nothing.
  if (Instance) return destroy(&object());
  Instance = this;
  hero_ = object().find<PlayerMainCharacterController>();
  UpdateSpeed();
}

void PlayerMovementController::onStart() {
  bHint_Joystic_done = Stored::kJoystickHintSeen.get();
  if (!bHint_Joystic_done && Status::Instance) Status::Instance->EnableJoysticHint();
}

void PlayerMovementController::onFrame() {
  if (!hero_ || !animator || !navAgent) return;
  if (!PlayerMainCharacterController::IsArriving) followStick();
  BaseMovementController::onFrame();

  if (State == CharacterState::Attacking && lookAtTargerMC && !lookAtTargerMC->IsDead())
    turnTo(lookAtTargerMC->object().position());
  if (State == CharacterState::Interacting && interactionLookAt && !disableLookAt)
    turnTo(interactionLookAt->position(), kHasteAtWork);

  const bool isBusy = State == CharacterState::Attacking || State == CharacterState::Interacting;
  // The frames must follow one another: a single frame outside the idle clip sets the count back
  // to 0, so a short pass through it between two blows does not free him.
  framesInIdleClip_ = isBusy && restsInIdleClip() ? framesInIdleClip_ + 1 : 0;
  if (framesInIdleClip_ >= kFramesUntilLeftAlone) endWhatWasCutOff();
}

// A clip that was cut off never calls its end; once he stands easy again, he is free all the same.
void PlayerMovementController::endWhatWasCutOff() {
  if (State == CharacterState::Interacting) return hero_->StandUpCompleted();
  animator->setFlag(kAttacking, false);
  SetIdle();
  // The button is still held, so he begins anew; the second argument leaves auto mode as it is.
  if (hero_->AttackFlag) hero_->Attack(true, false);
}

bool PlayerMovementController::restsInIdleClip() const {
  const AnimationState* state = animator->state();
  // A frame in which no game time passes proves nothing about the clip, so a pause does not count.
  return animator->isEnabled() && state && state->tag == "Idle" && time().delta() > 0;
}

void PlayerMovementController::followStick() {
  const float ahead = input().axis("Vertical"), aside = input().axis("Horizontal");
  const bool isTilted = std::fabs(ahead) > kDeadZone || std::fabs(aside) > kDeadZone;
  // Behind an open window the keys rest, like the buttons.
  const bool isSteered = isTilted && InputManager::CanReceivePlayerInput() && !MenuExit::isAnyOpen();

  const bool workIsDone = State == CharacterState::Interacting && !hero_->InteractionFlag;
  const bool blowIsDone = State == CharacterState::Attacking && (!hero_->AttackFlag || (isSteered && steersAway()));
  // `leaveSwing` sets `hitPerformed`, so the condition below already lets him go in this same
  // frame. Before the blow has landed there is no way out by the stick.
  if (blowIsDone && !hitPerformed && hasStruck_ && isSteered) leaveSwing();
  if (hitPerformed && (workIsDone || blowIsDone)) {
    // Must be set before `SetIdle`, because the change to Idle reads and clears it.
    isInteractionEnded = workIsDone;
    SetIdle();
    hitPerformed = false;
  }

  if (!isSteered) {
    // On an errand begun by `MoveTo` he is Moving without the stick, and the tilt of 1 set there
    // has to last.
    if (State != CharacterState::Moving) animatorZVelocity = 0;
    setMovementVector({});
    return;
  }

  // The push is noted and ends his errands even in a state that keeps him from walking; only then
  // is the state looked at.
  steeredAt_ = time().now();
  takeOverFromErrands();
  if (State != CharacterState::Idle && State != CharacterState::Moving) return;

  navAgent->avoidance = Avoidance::Low;
  // The two tilts are added: 0.3 ahead and 0.4 aside give 0.7. A faint 0.06 still counts as 0.2,
  // and a full diagonal stops at 1.
  animatorZVelocity = clamp(std::fabs(ahead) + std::fabs(aside), kLeastTilt, 1.0f);
  // Closes a part of the gap in each frame: from 0.6 towards 1, a frame of 0.05 s takes a tenth of
  // the remaining 0.4 and gives 0.64.
  tmpVelocity = mix(tmpVelocity, targetVelocity, kGainPerSecond * time().delta());
  ChangeState(CharacterState::Moving);
  useAgent();
  setPace();
  setMovementVector(directionOf(ahead, aside));
}

bool PlayerMovementController::steersAway() const {
  const float ahead = input().axis("Vertical"), aside = input().axis("Horizontal");
  if (std::hypot(ahead, aside) < kFirmTilt) return false;
  const BaseCharacterController* enemy = hero_->enemyTargetCharacterController;
  // With nobody to face, every firm tilt leads away.
  if (!enemy) return true;
  const Vector3 towards = (enemy->object().position() - object().position()).atHeight(0).normalised();
  // At 20 degrees off the enemy the cosine is 0.94 and he keeps striking; at 30 degrees it is 0.87
  // and he steps out.
  return dot(directionOf(ahead, aside).normalised(), towards) < kTowardsEnemy;
}

// Once the blow has landed, he can step out of a mark. The rest of the swing still passes before his next one.
void PlayerMovementController::leaveSwing() {
  const float left = std::max(1 - animator->stateProgress(), 0.0f) * animator->state()->playing->length;
  // What is left of the clip at its present speed: a clip of 1.2 s that is 0.75 through has 0.3 s
  // to go, or 0.2 s at speed 1.5. Progress beyond 1 counts as nothing left, not as a time in the
  // past.
  restedAt_ = time().now() + left / animator->stateSpeed();
  animator->setFlag(kAttacking, false);
  hitPerformed = true;
}

bool PlayerMovementController::isRested() const {
  // `restedAt_` starts at 0 and only `leaveSwing` moves it, so a blow played to its end brings no
  // wait.
  return time().now() >= restedAt_;
}

// The stick ends whatever he was doing by himself.
void PlayerMovementController::takeOverFromErrands() {
  // The exchange makes this happen at the first push only; later ones find the hint already done.
  if (!std::exchange(bHint_Joystic_done, true) && Status::Instance) Status::Instance->DisableJoysticHint();
  if (hero_->AutoFlag) hero_->DisableAuto();
  if (hero_->IsMovingToAttack) hero_->StopMovingToEnemy();
  if (hero_->IsMovingToInteract) hero_->StopMovingToInteractable();
  if (State == CharacterState::Interacting && hero_->isSitting) hero_->StopSitting();
  if (State == CharacterState::Interacting && hero_->isSunbathing) hero_->StopSunbathing();
}

void PlayerMovementController::setPace() {
  animator->setValue(fVelocityZAnimatorHash, animatorZVelocity);
  // The agent never gets less than 0.3 of the tilt, though the animator is told the true value: at
  // 0.2 he walks at 0.3 of his full speed, times the part of it he has reached.
  navAgent->speed = clamp(animatorZVelocity, kLeastPace, 1.0f) * navAgentVelocity * tmpVelocity;
}

bool PlayerMovementController::MoveTo(Vector3 position, float stopAt) {
  // No stick gives the pace here, so he goes at once with full tilt and without gaining speed. If
  // he is Moving already, `ChangeState` would return early and not apply this; from any other
  // state it calls `setPace` itself.
  animatorZVelocity = tmpVelocity = 1;
  if (State == CharacterState::Moving) setPace();
  return BaseMovementController::MoveTo(position, stopAt);
}

void PlayerMovementController::ChangeState(CharacterState newState) {
  if (newState == State) return;
  // Set before anything else, so a call that comes back here with the same state ends at once. It
  // holds even while hero, animator or agent is missing.
  State = newState;
  if (!hero_ || !animator || !navAgent || newState == CharacterState::Sneaking) return;
  // The agent stays off until the change to Idle switches it on again.
  if (newState == CharacterState::Arriving) return navAgent->setEnabled(false);

  const bool moves = newState == CharacterState::Moving;
  animator->setFlag(bMovingAnimatorHash, moves);
  targetVelocity = moves ? 1 : 0;
  if (moves) {
    setPace();
  } else {
    navAgent->speed = 0;
    navAgent->setVelocity({});
  }
  if (!moves && newState != CharacterState::Idle) setMovementVector({});

  switch (newState) {
    case CharacterState::Idle:
      navAgent->setEnabled(true);
      animator->setFlag(bIsDeadAnimatorHash, false);
      // The weapon comes back to his hand only after work that the stick let him leave. `Interact`
      // without `shouldLock` clears `shouldInstaSwitch`, which skips this trigger once; the
      // exchange then sets it to true again.
      if (std::exchange(isInteractionEnded, false) && std::exchange(shouldInstaSwitch, true))
        animator->setTrigger(tWeaponSwitchAnimatorHash);
      break;
    case CharacterState::Moving:
    case CharacterState::Attacking:
      breakOffInteraction();
      hero_->LockInteractionTarget = false;
      break;
    case CharacterState::Dead:
      // A blow that was asked for but not yet begun is taken back, so that the dead man does not
      // strike.
      for (NameHash blow : blowsOf(currentWeaponType)) animator->resetTrigger(blow);
      hero_->LockInteractionTarget = false;
      break;
    default:
      break;
  }
  // He is an obstacle to others while he stands at a blow or at work, and none once he walks or
  // dies. Idle leaves it as it was.
  if (navObstacle && newState != CharacterState::Idle)
    navObstacle->setEnabled(newState == CharacterState::Interacting || newState == CharacterState::Attacking);
}

void PlayerMovementController::breakOffInteraction() {
  if (hero_ && hero_->interactionObject) hero_->interactionObject->BrakeInteraction();
}

void PlayerMovementController::SetInteracting() {
  ChangeState(CharacterState::Interacting);
  hitPerformed = false;
}

void PlayerMovementController::Sneak() {
  isSneaking = !isSneaking;
  UpdateSpeed();
  // The new full speed holds at once; the tilt comes in again with the next `setPace`. `State` is
  // not touched.
  navAgent->speed = navAgentVelocity;
  breakOffInteraction();
  animator->setFlag("Sneaking", isSneaking);
}

void PlayerMovementController::UpdateSpeed() {
  // This product is kept and not worked out in each frame, so whoever changes one of its factors
  // must call this again.
  navAgentVelocity = (isSneaking ? SneakingSpeed : MovingSpeed) * MovingSpeedMultiplayer;
  UpdateMovingSpeed();
}

void PlayerMovementController::SetWeapon(int firstType, int secondType, WeaponSubtype subType, bool force) {
  currentWeaponType = {firstType, secondType};
  animator->setNumber(iWeaponAnimatorHash, firstType);
  animator->setNumber(iWeaponRightAnimatorHash, secondType);
  animator->setNumber(iWeaponSubtypeAnimatorHash, static_cast<int>(subType));
  // Without `force` only the numbers change, and a switch still waiting in the animator is
  // withdrawn.
  if (!force || PlayerMainCharacterController::IsArriving) return animator->resetTrigger(tWeaponSwitchAnimatorHash);
  animator->setTrigger(tWeaponSwitchAnimatorHash);
  // The blow under way belongs to the old weapon. The state is Attacking already, so without
  // `true` the call would return at once.
  if (hero_->AttackFlag && State == CharacterState::Attacking) Attack(hero_->enemyTarget, true);
}

void PlayerMovementController::Attack(Object* target, bool ignoreState) {
  if (!ignoreState && State == CharacterState::Attacking) return;
  // Without a target he strikes where he faces, since `onFrame` then has nobody to turn him to.
  lookAtTargerMC = target ? target->find<BaseMovementController>() : nullptr;
  ChangeState(CharacterState::Attacking);
  hitPerformed = false;
  animator->setFlag(kAttacking, true);
  playNextBlow();
}

NameHash PlayerMovementController::drawBlow(DoubleIntType weapon) {
  const std::span<const NameHash> blows = blowsOf(weapon);
  return blows[blows.size() > 1 ? dice().index(blows.size()) : 0];
}

void PlayerMovementController::playNextBlow() {
  // Each blow must land for itself before the stick can end it. The count of idle frames starts
  // anew too, as the animator may still rest in its idle clip when the trigger is set.
  hasStruck_ = false;
  animator->setTrigger(drawBlow(currentWeaponType));
  framesInIdleClip_ = 0;
}

void PlayerMovementController::Interact(Object* target, NameHash interactionAnimationHash, bool shouldLock,
                                        Object* lookAt, bool keepsFacing) {
  if (State == CharacterState::Interacting) return;
  disableLookAt = keepsFacing;
  ChangeState(CharacterState::Interacting);
  // Unlocked work counts as done from the start: he can walk off as soon as `InteractionFlag`
  // falls. Locked work waits until `hitPerformed` is set.
  hitPerformed = !shouldLock;
  if (!shouldLock) shouldInstaSwitch = false;
  interactionLookAt = target && lookAt ? lookAt : target;
  // Without a target he is Interacting all the same, but no clip is started and there is nothing
  // to turn to.
  if (!target) return;

  // Standing almost on the spot, he has no useful direction to it, so he keeps the one he has.
  if (distance(target->position(), object().position()) > kTooNearToFace) face(interactionLookAt->position());
  animator->setTrigger(interactionAnimationHash != 0 ? interactionAnimationHash : kBlows[0]);
}

void PlayerMovementController::AttackCompleted() {
  // A clip may report its end after he has already left the blow; that call must not change his
  // new state.
  if (State != CharacterState::Attacking) return;
  BaseCharacterController* enemy = hero_->enemyTargetCharacterController;
  const bool inReach = enemy && hero_->gapTo(*enemy) < hero_->currentWeaponRange;
  lookAtTargerMC = inReach ? enemy->MovementController() : nullptr;

  // Nobody holds the button in auto mode, so the flag is dropped here once the enemy is dead or
  // out of reach.
  if (hero_->AutoFlag && (!inReach || enemy->isDead())) hero_->AttackFlag = false;
  if (!hero_->AttackFlag) {
    // He is not made Idle here: `followStick` sees the flag down and the blow done, and lets him
    // go.
    hitPerformed = true;
    animator->setFlag(kAttacking, false);
  } else if (enemy && !inReach) {
    // The button is still held: after him.
    animator->setFlag(kAttacking, false);
    SetIdle();
    hero_->Attack(true, false);
  } else if (currentWeaponType.FirstType != kAutomaticFire) {
    playNextBlow();
  }
}
