#pragma once

#include <string_view>

#include "engine/core/for_each.h"
#include "game/core/names/short_names.h"
#include "game/inventory/items/stat_definition.h"

// A stat that the code knows by its entry in content/items/stats.json. It passes for its definition, and reaches the
// survivor's own value of it: `KnownStats::statArmor.value()`.
struct KnownStat {
  using Definition = StatDefinition;

  Definition* get() const;
  operator Definition*() const { return get(); }
  operator Ref<Definition>() const { return get(); }
  Definition* operator->() const { return get(); }

  IStat* live() const;  // none before there is a survivor
  float value() const;  // 0 then
  float part() const;   // of a perk in percent: 25 is a quarter, and nothing makes him worse
  void set(float value, bool fireEvents) const;
  void change(float by) const;

  std::string_view entry;
};

#define KNOWN_STATS(...) FOR_EACH(KNOWN_STAT, __VA_ARGS__)
#define KNOWN_STAT(name) static constexpr KnownStat name{#name};

// Which stat stands for what.
struct KnownStats {
  // What he lives by.
  KNOWN_STATS(statEnergy, statHP, statLVL, statExperience, statRadiation, statHunger, statWater)

  // How he fights; four of them again, as his window shows them; and two that only items have.
  KNOWN_STATS(statDamage, statArmor, statMovementSpeed, statAttackSpeed, statStealthDamage, statDodge, statAttackRange,
              statAccuracy, statWeaponType, statRadiationDefense, statGasDefense)
  KNOWN_STATS(statDamage2, statArmor2, statMovementSpeed2, statAttackSpeed2)
  KNOWN_STATS(statDurability, statCoins)

  // Boosts, each with its seconds.
  KNOWN_STATS(statMeleeWeaponDamageAmplification, statMeleeWeaponDamageAmplificationDuration,
              statDamageResistanceAmplification, statDamageResistanceAmplificationDuration, statHealthRegenerator,
              statHealthRegeneratorDuration, statInvisibleGenom, statInvisibleGenomDuration, statSpeedAccelerator,
              statSpeedAcceleratorDuration, statEnergyRecovery, statEnergyRecoveryDuration,
              statUnarmedDamageAmplification, statUnarmedDamageAmplificationDuration, invulnerability)

  // Perks.
  KNOWN_STATS(zaderadePerk_ExperienceBoost, zaderadePerk_HungerFrequencyReduction, zaderadePerk_FruitsEfficiency,
              zaderadePerk_DrinkEfficiency, zaderadePerk_MapFastTravelCostReduction, zaderadePerk_HomeHealthRecovery,
              zaderadePerk_HungerReduction, zaderadePerk_HungerRecovery, zaderadePerk_HomeHungerReduction,
              zaderadePerk_MovementSpeedIncrease, zaderadePerk_FreshMeatHealthRecovery,
              zaderadePerk_CannedFoodEfficiencyIncrease, zaderadePerk_AdvancedFelling, zaderadePerk_AdvancedMining,
              zaderadePerk_AdvancedFruitGather)
  KNOWN_STATS(meleePerk_UnarmedFlatDamageIncrease, meleePerk_DamageIncrease, meleePerk_AttackSpeedIncrease,
              meleePerk_StealthDamageIncrease, meleePerk_EnemyArmorPenetration)
  KNOWN_STATS(craftingPerk_SalvagingWearoutEffectReduction, communicationPerk_TradersPrices,
              endurancePerk_NoArmorDamageReduction, endurancePerk_MeleeDamageReduction,
              endurancePerk_MaximumHitpointsIncrease)
};

#undef KNOWN_STAT
#undef KNOWN_STATS
