/*
 * Decides which season popup is due and opens it. Each check pairs a season state with a stored
 * flag, and ShowBattlePassStartPopup raises the flag of the news it shows, so the same news is not
 * due again while that flag stands. Both methods that open something call followClock before they
 * read the state.
 */
#include "engine/core/calendar.h"
#include "game/core/saving/saved_game.h"
#include "game/core/saving/shared_values.h"
#include "game/liveops/season/battle_pass_controller.h"
#include "game/liveops/season/season_values.h"
#include "game/liveops/season/season_windows.h"

namespace {

constexpr double kHoursOfNearEnd = 48;

}  // namespace

void BattlePassController::ShowUI() {
  followClock();
  const BattlePassState state = GetBattlePassState();
  if (state == BattlePassState::NotStartedYet) return SeasonNewsPopup::show(SeasonNewsPopup::News::Soon);
  if (state != BattlePassState::None) BattlePassWindow::show();
}

bool BattlePassController::isNeedShowBattlePassStartPopup() const {
  return GetBattlePassState() == BattlePassState::Active && !SeasonValues::kStartWasTold.get();
}

bool BattlePassController::isNeedShowBPBeforeEndPopup() const {
  // The state is tested first, so the end date is read only in an active season. With 50 hours
  // left this is false, with 47 true.
  return GetBattlePassState() == BattlePassState::Active && !SeasonValues::kNearEndWasTold.get() &&
         (*Stored::kSeasonEnd.get() - localNow()).totalHours() < kHoursOfNearEnd;
}

bool BattlePassController::isNeedShowBPEndPopup() const {
  return GetBattlePassState() == BattlePassState::Completed && !SeasonValues::kEndWasTold.get();
}

void BattlePassController::ShowBattlePassStartPopup() {
  using News = SeasonNewsPopup::News;
  followClock();
  // One call shows at most one popup. If the start was never told and the end is near, the start
  // comes now and the warning at the next call.
  if (isNeedShowBattlePassStartPopup()) {
    SeasonValues::kStartWasTold.set(true);
    SeasonNewsPopup::show(News::Begun);
  } else if (isNeedShowBPBeforeEndPopup()) {
    SeasonValues::kNearEndWasTold.set(true);
    SeasonNewsPopup::show(News::NearEnd);
  } else if (isNeedShowBPEndPopup()) {
    // It lists what is left, before that is given.
    SeasonNewsPopup::show(News::Over);
    takeAll();
    SeasonValues::kEndWasTold.set(true);
  }
  SavedGame::askForSave();
}
