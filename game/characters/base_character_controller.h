#pragma once

#include "engine/core/component.h"

ENUM(DamageType, None, Hit, Shoot, Radiation, ToxicGas, Trap)

// Everyone who can fight and be hurt: the survivor, enemies, animals, raiders.
class BaseCharacterController : public Component {
 public:
  // Hurts the character by its own rules of armour, health and death.
  virtual void TakeDamage(int damage, DamageType tDamage, bool playSound, bool isPlayerHit, float headshotChance) = 0;
};
