#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"

class Body;

// A limb that an enemy can lose.
struct PartOfEnemy {
  // Takes it off the figure and throws it; it lies among the scene's other limbs from then on.
  void Dismember(Object& enemy, bool withBleeding);

  std::string name;              // of the joint at which it comes off
  float activeOnPercentHP = -1;  // comes off once cuts have left no more health than this
  bool activeOnDie = false;
  bool isHead = false;
  Vector3 forcePushOnRagdoll;  // as the enemy faces
  Vector3 torquePushOnRagdoll;
  bool isActive = false;  // it is off

  FIELDS(name, activeOnPercentHP, activeOnDie, isHead, forcePushOnRagdoll, torquePushOnRagdoll)
};

// Takes an enemy apart as blades wear it down.
class DismemberEnemyController : public Component {
 public:
  static constexpr bool WITH_BLEEDING = true;
  static constexpr bool IS_DIED = true;

  // Whether the survivor holds something that cuts.
  static bool CanWeaponDismembering();
  static float GetPercentHP(int takenDamage, int maxHP);

  void DismemberParts(int takenDamage, int maxHP, bool withBleeding = WITH_BLEEDING, bool isDied = !IS_DIED);
  void DismemberPartsActiveOnDie() { DismemberParts(0, 1, !WITH_BLEEDING, IS_DIED); }
  void DismemberPartsFromLoot(int takenDamage, int maxHP) { DismemberParts(takenDamage, maxHP, !WITH_BLEEDING); }
  void DismemberHead();

  std::vector<PartOfEnemy> parts;

  FIELDS(parts)
};

// A limb by itself: it tumbles, bleeds a little, and after some seconds lies still for good.
class DismembersPart : public Component {
 public:
  Body* GetMainRigidbody() const;

  bool withBleeding = false;

  void onStart() override;
  void onLateFrame() override;
  void onDestroy() override { DestroyPartsRagdoll(); }

 private:
  void DestroyPartsRagdoll();
  Routine RunningBlood();
};
