/*
 * Sets the price of each level, scales the reward for enemies to it, and trades experience for
 * levels. One call of settle gives at most one level itself; saving the remainder starts the next
 * round.
 */
#include "game/characters/hero/experience_levels.h"

#include <cmath>

#include "game/core/game_manager.h"
#include "game/services/game_analitics_manager.h"

namespace {

constexpr int kLastEvenLevel = 10;  // up to here each level asks 100 more than the one before
constexpr int kLevelOfWrittenNumbers = 20;

}  // namespace

// Level 1 asks 500 and level 10 asks 1400. Beyond that the price grows by a power that starts from
// the price of level 10, so the two parts join; level 20 asks about 6500.
float ExperienceLevels::need(int level) {
  if (level <= kLastEvenLevel) return static_cast<float>(100 * level + 400);
  const auto beyond = static_cast<float>(level - kLastEvenLevel);
  const float steepness = 0.7f - beyond / (1000 - 5.5f * static_cast<float>(level));
  return need(kLastEvenLevel) * std::pow(1.25f, steepness * beyond);
}

int ExperienceLevels::forBeating(int written) {
  const GameManager* game = GameManager::Instance;
  if (!game || game->LVL() <= kLevelOfWrittenNumbers) return written;
  return halfToEven(static_cast<float>(written) * need(game->LVL()) / need(kLevelOfWrittenNumbers));
}

void ExperienceLevels::settle() {
  GameManager* game = GameManager::Instance;
  if (!game) return;
  const int level = game->LVL();
  const float needed = need(level);
  if (static_cast<float>(game->Experience()) < needed) return;

  // Leaving level 0 brings no skill point.
  if (level >= 1) {
    game->SetSkillPoints(game->skill_points() + 1);
    GameAnaliticsManager::count(GameAnaliticsManager::skill_points_earned, 1);
  }
  // The price is paid and the level raised before the rest is saved, or the next round would
  // measure against the old level. At level 1 with 1200, 500 go and 700 remain; level 2 takes 600,
  // and he ends at level 3 with 100.
  game->SetExperience(game->Experience() - halfToEven(needed));
  game->SetLVL(level + 1);
  if (game->HP() > 0) game->SaveHP(static_cast<float>(game->GetMaxHP()), true);  // the dead stay dead
  game->SaveLVL(static_cast<float>(level + 1), true);
  LevelGained();
  // Saving what is left asks for the next level.
  game->SaveExperience(static_cast<float>(game->Experience()), true);
}
