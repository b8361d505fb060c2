#include "game/services/game_analitics_manager.h"

#include "game/core/saving/player_prefs_extend.h"

int GameAnaliticsManager::points_spent() {
  return PlayerPrefsExtend::GetInt("points_spent");
}

void GameAnaliticsManager::SetPointsSpent(int points) {
  PlayerPrefsExtend::SetInt("points_spent", points);
}

int GameAnaliticsManager::points_earned() {
  return PlayerPrefsExtend::GetInt("points_earned");
}

void GameAnaliticsManager::SetPointsEarned(int points) {
  PlayerPrefsExtend::SetInt("points_earned", points);
}
