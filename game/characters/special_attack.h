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
// this object. With a `radius` it brings its own mark and needs no area.
class SlamAttack : public SpecialAttackController {
 public:
  bool CanPerformAttack() const override;
  void PerformAttack() override;
  void SlamPerformed();                 // the clip calls it at the impact
  bool threatens(Vector3 place) const;  // his own mark lies there now
  void SpecialCompleted() override;
  void CancelAttack() override;

  void onStart() override;
  void onAreaEnter(Collider& other) override;
  void onAreaExit(Collider& other) override;

  float radius = 0;
  float ahead = 1.2f;           // from his feet to the middle of the mark
  double raisedAt = 0;          // when his last mark appeared
  bool aimsAtSurvivor = false;  // the mark lies under the survivor instead: something is thrown, or breaks out there
  Ref<Object> AreaVisualizer;
  Ref<WorldSprite> SpriteAreaVisualizer;
  Ref<Particles> SlamEffect;
  Ref<Object> SlamEffectObject;  // shown from the impact to the end
  int SlamDamage = 0;
  float SlamMaxDistance = 5;
  int SpecialAttackNum = 1;

  FIELDS(radius, ahead, aimsAtSurvivor, AreaVisualizer, SpriteAreaVisualizer, SlamEffect, SlamEffectObject, SlamDamage,
         SlamMaxDistance, SpecialAttackNum)
  OPERATIONS(SlamPerformed)

 private:
  Routine fadeMarkIn();
  Routine fillMark();
  bool waitsForNobody() const;
  void letOthersWait() const;

  Ref<Object> mark_;
  std::vector<Ref<BaseCharacterController>> affectedCharacters;
};
