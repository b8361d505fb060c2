/*
 * Keeps the player's map visits, deaths, reanimations and cave visit as integers in the saved
 * preferences, where flags are 0 or 1.
 */
#include "game/store/offers_condition.h"

#include "game/core/saving/player_prefs_extend.h"

int OffersCondition::CountEnterOnGlobalMap() {
  return PlayerPrefsExtend::GetInt("CountEnterOnGlobalMap");
}

void OffersCondition::SetCountEnterOnGlobalMap(int count) {
  PlayerPrefsExtend::SetInt("CountEnterOnGlobalMap", count);
}

bool OffersCondition::ChargeUnshackled() {
  return PlayerPrefsExtend::GetInt("WasDied") != 0;
}

void OffersCondition::noteDeath() {
  PlayerPrefsExtend::SetInt("WasDied", PlayerPrefsExtend::GetInt("WasDied") + 1);
}

void OffersCondition::noteReanimation(int reanimatorsLeft) {
  PlayerPrefsExtend::SetInt("WasDied", PlayerPrefsExtend::GetInt("WasDied") - 1);
  // The default of -1 tells "not yet used" from a stored 0. Once any value of 0 or more is stored,
  // this charge isn't armed again, while the one for the last reanimator can be.
  if (PlayerPrefsExtend::GetInt("UseFirstReanimator", -1) < 0) PlayerPrefsExtend::SetInt("UseFirstReanimator", 1);
  if (reanimatorsLeft == 0) PlayerPrefsExtend::SetInt("UseLastReanimator", 1);
  PlayerPrefsExtend::SetInt("ShowOfferRevenge", 1);
}

bool OffersCondition::WasEnteredInKarstCave() {
  return PlayerPrefsExtend::GetInt("WasEnteredInKarstCave") != 0;
}

void OffersCondition::SetWasEnteredInKarstCave(bool entered) {
  PlayerPrefsExtend::SetInt("WasEnteredInKarstCave", entered ? 1 : 0);
}
