/*
 * Keeps the numbers of seven boosts in fields and in the player's prefs under the same names. Each
 * boost has three entries: a strength as a float, and an end and an icon as ints. The savers
 * change field and pref together, and readBoosts brings the prefs back into the fields. Nothing
 * here checks a value or tells whether a boost has ended.
 */
#include "game/core/game_manager.h"
#include "game/core/saving/player_prefs_extend.h"

// The boosts of tinctures. Who drinks one stores its strength, its end and its icon; the bag counts it down.

namespace {

// Sets both copies, so that code reading the field sees the new strength at once and a later read
// finds the same.
void save(float& field, const char* key, float value) {
  field = value;
  PlayerPrefsExtend::SetFloat(key, value);
}

// Ends need this int form: above about 1.07 billion a float moves in steps of 128, so an end in
// seconds could be off by up to a minute.
void save(int& field, const char* key, int value) {
  field = value;
  PlayerPrefsExtend::SetInt(key, value);
}

// The field's own value is the default, so a key that was never stored leaves it as it was. The
// type of the field picks the overload and with it the kind of pref that is read.
void read(float& field, const char* key) {
  field = PlayerPrefsExtend::GetFloat(key, field);
}

void read(int& field, const char* key) {
  field = PlayerPrefsExtend::GetInt(key, field);
}

}  // namespace

// Each key must match the one in its saver letter for letter. A misspelt one raises no error here:
// the field just keeps its value.
void GameManager::readBoosts() {
  read(damageColdWeapons, "DamageColdWeapons");
  read(damageColdWeaponsDate, "DamageColdWeaponsDate");
  read(damageColdWeaponsIcon, "DamageColdWeaponsIcon");
  read(resistanceDamage, "ResistanceDamage");
  read(resistanceDamageDate, "ResistanceDamageDate");
  read(resistanceDamageIcon, "ResistanceDamageIcon");
  read(invisibleGenom, "InvisibleGenom");
  read(invisibleGenomDate, "InvisibleGenomDate");
  read(invisibleGenomIcon, "InvisibleGenomIcon");
  read(healthRegenerator, "HealthRegenerator");
  read(healthRegeneratorDate, "HealthRegeneratorDate");
  read(healthRegeneratorIcon, "HealthRegeneratorIcon");
  read(speedAccelerator, "SpeedAccelerator");
  read(speedAcceleratorDate, "SpeedAcceleratorDate");
  read(speedAcceleratorIcon, "SpeedAcceleratorIcon");
  read(unarmedDamage, "UnarmedDamage");
  read(unarmedDamageDate, "UnarmedDamageDate");
  read(unarmedDamageIcon, "UnarmedDamageIcon");
  read(energyRecovery, "EnergyRecovery");
  read(energyRecoveryDate, "EnergyRecoveryDate");
  read(energyRecoveryIcon, "EnergyRecoveryIcon");
}

// Stores the strength alone; a complete boost takes the calls for its end and its icon as well.
void GameManager::SaveDamageColdWeapons(float value) {
  save(damageColdWeapons, "DamageColdWeapons", value);
}

void GameManager::SaveDamageColdWeaponsDate(int date) {
  save(damageColdWeaponsDate, "DamageColdWeaponsDate", date);
}

void GameManager::SaveDamageColdWeaponsIcon(int id) {
  save(damageColdWeaponsIcon, "DamageColdWeaponsIcon", id);
}

void GameManager::SaveResistanceDamage(float value) {
  save(resistanceDamage, "ResistanceDamage", value);
}

void GameManager::SaveResistanceDamageDate(int date) {
  save(resistanceDamageDate, "ResistanceDamageDate", date);
}

void GameManager::SaveResistanceDamageIcon(int id) {
  save(resistanceDamageIcon, "ResistanceDamageIcon", id);
}

void GameManager::SaveInvisibleGenom(float value) {
  save(invisibleGenom, "InvisibleGenom", value);
}

void GameManager::SaveInvisibleGenomDate(int date) {
  save(invisibleGenomDate, "InvisibleGenomDate", date);
}

void GameManager::SaveInvisibleGenomIcon(int id) {
  save(invisibleGenomIcon, "InvisibleGenomIcon", id);
}

void GameManager::SaveHealthRegenerator(float value) {
  save(healthRegenerator, "HealthRegenerator", value);
}

void GameManager::SaveHealthRegeneratorDate(int date) {
  save(healthRegeneratorDate, "HealthRegeneratorDate", date);
}

void GameManager::SaveHealthRegeneratorIcon(int id) {
  save(healthRegeneratorIcon, "HealthRegeneratorIcon", id);
}

void GameManager::SaveSpeedAccelerator(float value) {
  save(speedAccelerator, "SpeedAccelerator", value);
}

void GameManager::SaveSpeedAcceleratorDate(int date) {
  save(speedAcceleratorDate, "SpeedAcceleratorDate", date);
}

void GameManager::SaveSpeedAcceleratorIcon(int id) {
  save(speedAcceleratorIcon, "SpeedAcceleratorIcon", id);
}

void GameManager::SaveUnarmedDamage(float value) {
  save(unarmedDamage, "UnarmedDamage", value);
}

void GameManager::SaveUnarmedDamageDate(int date) {
  save(unarmedDamageDate, "UnarmedDamageDate", date);
}

void GameManager::SaveUnarmedDamageIcon(int id) {
  save(unarmedDamageIcon, "UnarmedDamageIcon", id);
}

// A further boost needs three savers like these and three reads in readBoosts under the same keys.
void GameManager::SaveEnergyRecovery(float value) {
  save(energyRecovery, "EnergyRecovery", value);
}

void GameManager::SaveEnergyRecoveryDate(int date) {
  save(energyRecoveryDate, "EnergyRecoveryDate", date);
}

void GameManager::SaveEnergyRecoveryIcon(int id) {
  save(energyRecoveryIcon, "EnergyRecoveryIcon", id);
}
