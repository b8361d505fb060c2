#pragma once

#include "engine/core/per_run.h"
#include "game/core/saving/stored_value.h"
#include "game/ui/popups/popup.h"

class SettingsPopup;

namespace _Game::Scripts::RatingSystem {

// Knows when the player may be asked to rate the game: once a run until he has, and only where it has a page in a
// store.
class PlayerRatingManager {
 public:
  static constexpr StoredValue<bool> WasPlayerRated{"WasPlayerRated"};  // he has said that he likes the game
  // The question is behind him. Reminders wait for that.
  static constexpr StoredValue<int> CountClosed{"RateUsOnFivePopup_CountClosed"};

  // He has finished one of the quests of `content/rating.json` since he last came to the map.
  static bool ShouldShowRatingOnMapEntry();
  // Whether he is asked at this occasion.
  static bool mayAsk();

  static inline PerRun<bool> wasAsked;
};

// Asks the player whether he likes the game, and leads him to its page if he does.
class RateUsOnFivePopup : public Popup {
 public:
  static inline PerRun<bool> Active;  // while it is open

  static bool TryShow();
  static void RateUsFromSettings(SettingsPopup& settingsPopup);

  void Rate();

  OPERATIONS(Rate)

 private:
  static RateUsOnFivePopup* show();
  void onClosed() override;

  Ref<SettingsPopup> settings_;
};

}  // namespace _Game::Scripts::RatingSystem
