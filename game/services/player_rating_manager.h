#pragma once

#include "engine/core/component.h"
#include "engine/core/per_run.h"
#include "game/core/not_built.h"

class SettingsPopup;

namespace _Game::Scripts::RatingSystem {

// Knows when the player may be asked to rate the game.
class PlayerRatingManager : public Component {
 public:
  static inline PerRun<bool> WasPlayerRated;  // he has said that he likes the game

  static bool ShouldShowRatingOnMapEntry() {
    notBuilt("PlayerRatingManager::ShouldShowRatingOnMapEntry");
    return false;
  }
};

// Asks the player to rate the game.
class RateUsOnFivePopup : public Component {
 public:
  static inline PerRun<bool> Active;  // while it is open

  static void RateUsFromSettings(SettingsPopup&) { notBuilt("RateUsOnFivePopup::RateUsFromSettings"); }
  static bool TryShow() {
    notBuilt("RateUsOnFivePopup::TryShow");
    return false;
  }
};

}  // namespace _Game::Scripts::RatingSystem
