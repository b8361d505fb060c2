#pragma once

#include "game/core/saving/player_prefs_extend.h"

// As if he had played on for long enough that another window may open by itself.
inline void playOnInPeace() {
  PlayerPrefsExtend::SetInt("SecondsPlayed", PlayerPrefsExtend::GetInt("SecondsPlayed", 3600) + 20 * 60);
}
