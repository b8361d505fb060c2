#pragma once

#include "engine/core/per_run.h"
#include "game/characters/base_movement_controller.h"
#include "game/inventory/items/item_enums.h"

class PlayerMainCharacterController;

// Walks the survivor where the stick points, as the camera sees it; plays his blows and his work, and turns him to
// what they are for.
class PlayerMovementController : public BaseMovementController {
 public:
  // The two numbers by which the animator knows a weapon; −1 is none.
  struct DoubleIntType {
    int FirstType = -1;
    int SecondType = 0;

    bool operator==(const DoubleIntType&) const = default;
  };

  static inline PerRun<Ref<PlayerMovementController>> Instance;

  bool MoveTo(Vector3 position, float stoppingDistance) override;
  void ChangeState(CharacterState newState) override;
  void SetIdle() { ChangeState(CharacterState::Idle); }
  void SetInteracting();
  void SetIsDead(bool dead) { ChangeState(dead ? CharacterState::Dead : CharacterState::Idle); }
  void Sneak();
  void UpdateSpeed();

  // With `force` he drops what he is doing for the new weapon's pose.
  void SetWeapon(int firstType, int secondType, WeaponSubtype subType, bool force);
  void Attack(Object* target, bool ignoreState);
  // With `shouldLock` he can't leave before the clip has said that it is done.
  void Interact(Object* target, NameHash interactionAnimationHash, bool shouldLock, Object* lookAt, bool disableLookAt);
  static NameHash drawBlow(DoubleIntType weapon);  // the trigger of one of its blows
  void AttackCompleted();                          // the clips call it at the end of each blow
  void noteHit() { hasStruck_ = true; }            // it has landed, or gone into the air
  bool isRested() const;                           // enough for the next one
  bool steersAway() const;                         // from his enemy, and not by a slip of the thumb
  bool hasSteeredSince(double then) const { return steeredAt_ >= then; }

  void onCreate() override;
  void onStart() override;
  void onFrame() override;

  float SneakingSpeed = 0.5f;
  bool isSneaking = false;
  bool hitPerformed = false;  // the blow or the work is done: he may stand easy
  DoubleIntType currentWeaponType;

  FIELDS(SneakingSpeed, isSneaking)
  OPERATIONS(AttackCompleted)

 private:
  void followStick();
  void leaveSwing();
  void takeOverFromErrands();
  void setPace();
  void breakOffInteraction();
  void playNextBlow();
  bool restsInIdleClip() const;
  void endWhatWasCutOff();

  Ref<PlayerMainCharacterController> hero_;
  bool bHint_Joystic_done = false;
  float navAgentVelocity = 0;   // his full speed
  float animatorZVelocity = 0;  // how far the stick is tilted
  float tmpVelocity = 0.6f;     // the part of that speed which he has reached
  float targetVelocity = 0;

  Ref<BaseMovementController> lookAtTargerMC;  // whom he turns to while he strikes
  Ref<Object> interactionLookAt;
  bool disableLookAt = false;
  bool isInteractionEnded = false;
  bool shouldInstaSwitch = true;
  int framesInIdleClip_ = 0;
  bool hasStruck_ = false;
  double restedAt_ = 0, steeredAt_ = 0;
};
