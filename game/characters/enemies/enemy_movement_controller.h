#pragma once

#include <vector>

#include "game/characters/base_movement_controller.h"

class BaseCharacterController;
class EnemyAudioController;
class SpecialAttackController;

// The senses and legs of an enemy. He stands about until he notices the survivor or is hurt; from then on he hunts
// him, or a follower who is nearer, and strikes whenever his prey is in reach, until one of them is dead.
class EnemyMovementController : public BaseMovementController {
 public:
  // He hunts from now on. The survivor counts each of his hunters once.
  void HeroSpotted();
  void stopHunting();

  // One frame's decision.
  virtual void HauntPlayer(BaseCharacterController& characterToHunt, float distanceToHunt);
  bool MoveTo(Vector3 position, float stoppingDistance) override;
  // Along the way that his other half keeps.
  virtual bool MoveToPlayer(float stoppingDistance);
  void ChangeState(CharacterState newState) override;
  void takeUpSpeed();  // after a change of his speed or its factor

  virtual void CloseRangeAttack(bool value);
  bool isSpecialAttackAvailable() const;
  void SpecialAttack();
  void SpecialAttackCompleted();

  // Clips call these.
  virtual void AttackCompleted();
  void JumpStarted() { jumpStarted = true; }
  void JumpEnded() { hasLanded_ = true; }

  bool huntsTheHero() const override { return true; }
  bool isHuntingNow() const override { return isHunting; }
  bool isInJump() const override { return static_cast<bool>(jump_); }
  bool jumpsNow() override;

  int startOrder() const override { return 1; }  // once his looks are drawn
  void onCreate() override;
  void onStart() override;
  void onFrame() override;
  void onDestroy() override { stopHunting(); }

  float CloseAttackRange = 1.25f;
  float JumpingSpeed = 2;  // jumps a second
  float searchMultiplayer = 1;
  float strideSpeed = 0;  // at which his gait keeps pace with the ground; 0 plays it as it is
  int AttacksCount = 1;
  std::vector<Ref<SpecialAttackController>> SpecialAttacksList;  // none: those of his own object
  Ref<Object> RenderVisuals;                                     // hidden while the survivor is far off
  bool ReturnToSpawnPosition = true;
  bool shouldReturnToStart = true;  // after the survivor's death

  bool IsStopMoving = false;      // he does nothing at all meanwhile
  bool goesAsFarAsHeCan = false;  // where no way leads to the survivor
  bool HasTakenDamage = false;    // he needs neither sight nor nearness then
  bool isHunting = false;
  Ref<BaseCharacterController> characterToHunt;

  FIELDS(CloseAttackRange, JumpingSpeed, searchMultiplayer, strideSpeed, AttacksCount, SpecialAttacksList,
         RenderVisuals, ReturnToSpawnPosition, shouldReturnToStart, IsStopMoving, isHunting)
  OPERATIONS(HeroSpotted, AttackCompleted, JumpStarted, JumpEnded)

 protected:
  static constexpr float kNearHero = 0.1f;
  static constexpr float kNearPoint = 0.3f;

  // The steps of a decision, for those who decide otherwise.
  virtual void recoverFromAttack();
  void noteAttack();  // he has just asked the animator for one
  bool isBackAtEase() const;
  void pauseHunt();
  bool noticesHero();  // who doesn't goes back to his place
  bool canWalk() const { return State == CharacterState::Idle || State == CharacterState::Moving; }
  void faceAhead(const Object& prey);
  bool chase(BaseCharacterController& prey);
  // With a special attack, or with his common one if that reaches. False when he holds back.
  bool attack(BaseCharacterController& prey, float distanceToHunt);
  void follow(const NavigationPath& path, float stopAt);
  void showVisualsIfNear();

  Ref<BaseCharacterController> characterController;
  Ref<EnemyAudioController> enemyAudioController;
  bool canSwitchAttack = true;  // no blow is under way
  bool performingSpecialAttack = false;

 private:
  void comeDown();
  void DestroyInactiveRendereres();
  void hunt(BaseCharacterController& hero);
  void showAlarm();
  void giveUp();
  Routine JumpingRoutine();

  RoutineHandle jump_;
  bool jumpStarted = false;  // his feet have left the ground
  bool hasLanded_ = false;
  bool isCounted_ = false;
  std::int64_t attackFrame_ = -1;  // in which his last attack was asked of the animator
};
