/*
 * Decides when the player may be asked to rate the game, and runs the popup that asks. New
 * victories trigger the question on the map, `mayAsk` can veto it, and the popup records what came
 * of it.
 */
#include "game/services/player_rating_manager.h"

#include <algorithm>

#include "engine/content/content.h"
#include "engine/core/log.h"
#include "engine/platform/device.h"
#include "game/core/player/player_quests.h"
#include "game/core/saving/saved_game.h"
#include "game/ui/popups/outside_links.h"
#include "game/ui/settings/settings_popup.h"

namespace _Game::Scripts::RatingSystem {

REGISTER(RateUsOnFivePopup)

namespace {

constexpr StoredValue<int> kVictoriesSeen{"RatingQuestsSeen"};

const ContentTable<std::vector<std::string>> victories("rating");

}  // namespace

bool PlayerRatingManager::ShouldShowRatingOnMapEntry() {
  const auto won = static_cast<int>(std::ranges::count_if(victories(), &isQuestSuccessful));
  if (won <= kVictoriesSeen.get()) return false;
  // Stored before `mayAsk`, so a victory is used up even if no question follows. With 3 won and 2
  // seen, 3 is stored, and the next chance comes at 4.
  kVictoriesSeen.set(won);
  return mayAsk();
}

bool PlayerRatingManager::mayAsk() {
  if (!outsideLinks().storePage.empty()) return !wasAsked && !WasPlayerRated.get();
  // The question will never come, and nothing is to wait for it.
  CountClosed.set(1);
  return false;
}

bool RateUsOnFivePopup::TryShow() {
  return PlayerRatingManager::mayAsk() && show();
}

void RateUsOnFivePopup::RateUsFromSettings(SettingsPopup& settingsPopup) {
  // Skips `mayAsk`, since here the player opens the popup himself.
  if (RateUsOnFivePopup* popup = show()) popup->settings_ = &settingsPopup;
}

RateUsOnFivePopup* RateUsOnFivePopup::show() {
  const Object* popup = open("RateUsOnFivePopup");
  if (!popup) {
    logError("RateUsOnFivePopup prefab not found in Resources!");
    return nullptr;
  }
  Active = true;
  PlayerRatingManager::wasAsked = true;
  return popup->find<RateUsOnFivePopup>();
}

void RateUsOnFivePopup::Rate() {
  // Set on the tap; whether a rating was really left is not known here.
  PlayerRatingManager::WasPlayerRated.set(true);
  openLink(outsideLinks().storePage);
  // Empty unless the popup was opened from the settings.
  if (settings_) settings_->UpdateRateUsButton();
  ClosePopup();
}

void RateUsOnFivePopup::onClosed() {
  Active = false;
  PlayerRatingManager::CountClosed.set(1);
  SavedGame::askForSave();
}

}  // namespace _Game::Scripts::RatingSystem
