#pragma once

#include <vector>

#include "engine/core/component.h"

class Animator;
class BaseCharacterController;
class Particles;
class WorldSprite;

// What an enemy can do beside his common blows, once its time has come. His movement asks, starts it and waits for
// its end.
class SpecialAttackController : public Component {
 public:
  virtual bool CanPerformAttack() const { return false; }
  virtual void PerformAttack() {}
  virtual void CancelAttack() {}
  virtual void SpecialCompleted();  // the clip calls it at its end

  void onCreate() override;
  void onFrame() override;

  Event<> OnSpecialAttackCompleted;
  float SkillCooldown = 5;
  float SkillCooldownTimer = 0;  // seconds since the last one ended
  bool isPerforming = false;

  FIELDS(SkillCooldown, SkillCooldownTimer)
  OPERATIONS(SpecialCompleted)

 protected:
  Ref<BaseCharacterController> characterController;
  Ref<Animator> animator;
};

// A mark grows on the ground, and then the blow falls on it. It hurts the survivor if he is still inside the area of
// this object.
class SlamAttack : public SpecialAttackController {
 public:
  bool CanPerformAttack() const override;
  void PerformAttack() override;
  void SlamPerformed();  // the clip calls it at the impact
  void SpecialCompleted() override;
  void CancelAttack() override;

  void onAreaEnter(Collider& other) override;
  void onAreaExit(Collider& other) override;

  Ref<Collider> area;  // in place of that of this object, for one who has a body of his own there
  Ref<Object> AreaVisualizer;
  Ref<WorldSprite> SpriteAreaVisualizer;
  Ref<Particles> SlamEffect;
  Ref<Object> SlamEffectObject;  // shown from the impact to the end
  int SlamDamage = 0;
  float SlamMaxDistance = 5;
  int SpecialAttackNum = 1;

  FIELDS(area, AreaVisualizer, SpriteAreaVisualizer, SlamEffect, SlamEffectObject, SlamDamage, SlamMaxDistance,
         SpecialAttackNum)
  OPERATIONS(SlamPerformed)

 private:
  Routine fadeMarkIn();

  std::vector<Ref<BaseCharacterController>> affectedCharacters;
};
