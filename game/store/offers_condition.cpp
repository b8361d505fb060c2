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

bool OffersCondition::WasEnteredInKarstCave() {
  return PlayerPrefsExtend::GetInt("WasEnteredInKarstCave") != 0;
}

void OffersCondition::SetWasEnteredInKarstCave(bool entered) {
  PlayerPrefsExtend::SetInt("WasEnteredInKarstCave", entered ? 1 : 0);
}
