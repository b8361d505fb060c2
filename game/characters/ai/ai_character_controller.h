#pragma once

#include <memory>

#include "game/characters/ai/character_sheet.h"

class Particles;

namespace Character {

// A character whose sheet says what he is, and whose behaviour says what he does: it calls the operations below.
class AICharacterController : public BaseCharacterController {
 public:
  static constexpr float VisualsDisablingDistance = 30;

  void Initialize();  // once
  Faction GetFaction() const override { return CharacterInfo->characterFaction; }
  void SetSelected(bool selected);

  // The nearest enemy within his range; one behind a wall counts as twice as far.
  void SearchForTarget();
  bool IsTargetAvailableForCombat() const { return !usableAttacks().empty(); }
  void Attack() override;
  bool MoveTo(Vector3 destinationPoint) override;
  void StayIdle();

  int TakeDamage(int damage, DamageType damageType, BaseCharacterController* source, int hitAccuracy,
                 int armorPenetrating, float armoMelting, bool canDismember) override;
  void Bleed();
  void Die() override;

  void IdleAnimationCompleted() override { IsIdleCompleted = true; }
  void AttackAnimationCompleted() override { IsAttackCompleted = true; }
  void AttackAnimationHit() override { land(DamageType::Hit); }
  void AttackAnimationShoot() override { land(DamageType::Shoot); }

  void onCreate() override;
  void onStart() override;
  void onFrame() override;

  Ref<CharacterSheet> CharacterInfo;
  Ref<Object> ObjectMarker;
  Ref<Particles> BloodEffect;
  Ref<Object> RenderParent;
  float AggressionRange = 0;
  bool IsAttackCompleted = false;
  bool IsIdleCompleted = false;
  std::shared_ptr<AIBehaviour::Behaviour> activeBehaviour;

  FIELDS(CharacterInfo, ObjectMarker, BloodEffect, RenderParent)

 private:
  bool isHidden(const Object& other, float away) const;
  std::vector<CombatAnimation> usableAttacks() const;
  void land(DamageType type);

  bool isInitialized = false;
  CombatAnimation currentCombatAnimation;
};

}  // namespace Character
