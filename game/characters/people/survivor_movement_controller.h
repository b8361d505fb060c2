#pragma once

#include "game/characters/enemies/enemy_movement_controller.h"
#include "game/characters/hero/player_movement_controller.h"

class SurvivorCharacterController;

// A hostile survivor needs no senses: he knows where the player is, walks up to the reach of his weapon, and strikes or
// shoots for as long as the line is clear.
class SurvivorMovementController : public EnemyMovementController {
 public:
  static constexpr float kLeeway = 0.25f;  // beyond his reach, for the next blow

  void HauntPlayer(BaseCharacterController& characterToHunt, float distanceToHunt) override;
  bool MoveTo(Vector3 position, float stoppingDistance) override;
  bool MoveToPlayer(float stoppingDistance) override;
  void ChangeState(CharacterState newState) override;
  virtual void PerformAttack();
  bool canStrikeAgain() const;

  // Clips call these.
  void Aim();
  void Aimed() { Aim(); }
  void Relax();
  void AttackCompleted() override;

  void onCreate() override;
  void onStart() override;
  void onFrame() override;

  PlayerMovementController::DoubleIntType currentWeaponType;

  OPERATIONS(Aim, Aimed, Relax)

 protected:
  virtual void afterHerosDeath();
  void recoverFromAttack() override;
  bool hasClearLine(const Object& prey) const;
  virtual void endAttack();

  Ref<SurvivorCharacterController> survivorController;
  bool attacking = false;  // he neither walks nor begins anew meanwhile

 private:
  bool aimed = false;
};
