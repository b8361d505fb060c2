/*
 * Turns raw damage into what the survivor's health loses, by type of damage and by what protects
 * him. Armour comes first, then each resistance takes its part of what is left.
 */
#include "game/characters/hero/defence.h"

#include <algorithm>

#include "game/characters/base_character_controller.h"

namespace {

// Armour stops 40 % at 10 points and 75 % at 50, and never more than 80 %.
constexpr float kPercentPerLogarithm = 21.523f;
constexpr float kPercentAtOnePoint = -9.3826f;
constexpr float kLeastThrough = 0.2f;

int times(float factor, int damage) {
  return halfToEven(factor * static_cast<float>(damage));
}

}  // namespace

int throughArmour(int damage, int armour) {
  // The logarithm needs a positive number, so no armour is a case of its own.
  const float stopped =
      armour > 0 ? std::log(static_cast<float>(armour)) * kPercentPerLogarithm + kPercentAtOnePoint : 0;
  // At 1 point the formula gives about -9 %, which the clamp turns into no protection; from 64
  // points on it holds at 80 %.
  return times(clamp((100 - stopped) / 100, kLeastThrough, 1.0f), damage);
}

int Defence::reduce(int damage, DamageType type) const {
  if (type == DamageType::None) return damage;
  if (type == DamageType::Radiation) return 0;
  if (type == DamageType::ToxicGas) return times(1 - gas, damage);

  damage = throughArmour(damage, armour);
  if (type == DamageType::Hit) damage = times(1 - againstBlows, damage);
  damage = times(1 - extraResistance, damage);
  if (armour == 0) damage = times(1 - withoutArmour, damage);
  return std::max(damage, 1);
}
