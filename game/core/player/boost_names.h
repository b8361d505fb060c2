/*
 * Gives each boost three plain names, for its strength, end and icon, and a method to save each of
 * them. The names are references into the `Boost` objects, so both sides see the same numbers at
 * once. They are bound when a `BoostNames` is constructed, so the boosts must exist by then and
 * outlive it. Assigning through a name changes memory only; the `Save` methods also write the
 * preference.
 */
#pragma once

#include "game/core/player/boosts.h"

// The survivor's boosts under their older names; `Boost` keeps them.
class BoostNames {
 public:
  // 0 while no such boost is in force. Assigning here changes neither the stat nor the countdown.
  float& damageColdWeapons = Boost::of(Boost::MeleeDamage).strength;
  // Counted as `currentDate` counts; 0 once the boost is forgotten.
  int& damageColdWeaponsDate = Boost::of(Boost::MeleeDamage).end;
  // The id of an item, or -1 for none.
  int& damageColdWeaponsIcon = Boost::of(Boost::MeleeDamage).icon;
  // The order here differs from `Boost::Kind`, which does no harm because each name is bound by
  // its kind.
  float& resistanceDamage = Boost::of(Boost::Resistance).strength;
  int& resistanceDamageDate = Boost::of(Boost::Resistance).end;
  int& resistanceDamageIcon = Boost::of(Boost::Resistance).icon;
  float& invisibleGenom = Boost::of(Boost::Invisibility).strength;
  int& invisibleGenomDate = Boost::of(Boost::Invisibility).end;
  int& invisibleGenomIcon = Boost::of(Boost::Invisibility).icon;
  // `Boost` neither counts this one down nor shows it in the stats; `restartAll` only clears it
  // when its end is out of range.
  float& healthRegenerator = Boost::of(Boost::HealthRegeneration).strength;
  int& healthRegeneratorDate = Boost::of(Boost::HealthRegeneration).end;
  int& healthRegeneratorIcon = Boost::of(Boost::HealthRegeneration).icon;
  float& speedAccelerator = Boost::of(Boost::Speed).strength;
  int& speedAcceleratorDate = Boost::of(Boost::Speed).end;
  int& speedAcceleratorIcon = Boost::of(Boost::Speed).icon;
  float& unarmedDamage = Boost::of(Boost::UnarmedDamage).strength;
  int& unarmedDamageDate = Boost::of(Boost::UnarmedDamage).end;
  int& unarmedDamageIcon = Boost::of(Boost::UnarmedDamage).icon;
  float& energyRecovery = Boost::of(Boost::EnergyRecovery).strength;
  int& energyRecoveryDate = Boost::of(Boost::EnergyRecovery).end;
  int& energyRecoveryIcon = Boost::of(Boost::EnergyRecovery).icon;

  // Saves the number but doesn't start the boost: `runs` and the time left stay as they are.
  void SaveDamageColdWeapons(float value) { Boost::of(Boost::MeleeDamage).saveStrength(value); }
  // A later end doesn't lengthen a running countdown until `restartAll` works out the time left
  // again, but an end in the past stops the boost at the next `countAllDown`.
  void SaveDamageColdWeaponsDate(int date) { Boost::of(Boost::MeleeDamage).saveEnd(date); }
  void SaveDamageColdWeaponsIcon(int id) { Boost::of(Boost::MeleeDamage).saveIcon(id); }
  void SaveResistanceDamage(float value) { Boost::of(Boost::Resistance).saveStrength(value); }
  void SaveResistanceDamageDate(int date) { Boost::of(Boost::Resistance).saveEnd(date); }
  void SaveResistanceDamageIcon(int id) { Boost::of(Boost::Resistance).saveIcon(id); }
  void SaveInvisibleGenom(float value) { Boost::of(Boost::Invisibility).saveStrength(value); }
  void SaveInvisibleGenomDate(int date) { Boost::of(Boost::Invisibility).saveEnd(date); }
  void SaveInvisibleGenomIcon(int id) { Boost::of(Boost::Invisibility).saveIcon(id); }
  void SaveHealthRegenerator(float value) { Boost::of(Boost::HealthRegeneration).saveStrength(value); }
  void SaveHealthRegeneratorDate(int date) { Boost::of(Boost::HealthRegeneration).saveEnd(date); }
  void SaveHealthRegeneratorIcon(int id) { Boost::of(Boost::HealthRegeneration).saveIcon(id); }
  void SaveSpeedAccelerator(float value) { Boost::of(Boost::Speed).saveStrength(value); }
  void SaveSpeedAcceleratorDate(int date) { Boost::of(Boost::Speed).saveEnd(date); }
  void SaveSpeedAcceleratorIcon(int id) { Boost::of(Boost::Speed).saveIcon(id); }
  void SaveUnarmedDamage(float value) { Boost::of(Boost::UnarmedDamage).saveStrength(value); }
  void SaveUnarmedDamageDate(int date) { Boost::of(Boost::UnarmedDamage).saveEnd(date); }
  void SaveUnarmedDamageIcon(int id) { Boost::of(Boost::UnarmedDamage).saveIcon(id); }
  void SaveEnergyRecovery(float value) { Boost::of(Boost::EnergyRecovery).saveStrength(value); }
  void SaveEnergyRecoveryDate(int date) { Boost::of(Boost::EnergyRecovery).saveEnd(date); }
  void SaveEnergyRecoveryIcon(int id) { Boost::of(Boost::EnergyRecovery).saveIcon(id); }
};
