/*
 * Draws the calendar from the controller's model and passes the player's tap back to it. A
 * successful take raises the model's Changed, which calls repaint, so Take does not redraw
 * anything itself. The controller has to exist before the popup is created.
 */
#include "game/liveops/daily_rewards/daily_reward_popup.h"

#include "engine/audio/sound_source.h"
#include "engine/text/numbers.h"
#include "engine/widgets/controls/control.h"
#include "engine/widgets/label.h"
#include "game/core/if_present.h"
#include "game/liveops/daily_rewards/daily_reward_controller.h"

REGISTER(DailyRewardSystem::DailyRewardDay)
REGISTER(DailyRewardSystem::DailyRewardPopup)

namespace DailyRewardSystem {

void DailyRewardPopup::onCreate() {
  Popup::onCreate();
  Activate = true;
  days_ = {*dayTemplate, days};
  DailyRewardController::Instance->model.Changed.add(this, &DailyRewardPopup::repaint);
  repaint();
}

// It may go before it was ever counted.
void DailyRewardPopup::onDestroy() {
  Popup::onDestroy();
  // Show refuses to open the calendar while this is true, so it is cleared here as well as in
  // onClosed.
  Activate = false;
}

void DailyRewardPopup::Take() {
  // A tap that brings nothing, such as a second one on the same day, makes no sound.
  if (DailyRewardController::Instance->model.take()) audioSource->playOnce(takeSound);
}

void DailyRewardPopup::repaint() {
  const DailyRewardModel& model = DailyRewardController::Instance->model;
  days_.giveBackAll();
  for (int place = 0; const CalendarDay& rewards : model.calendar()) {
    DailyRewardDay& day = days_.get();
    day.number->setText(toText(place + 1));
    day.free->show(rewards.free, model.stateOf(place, false));
    // Rows are used again, so the premium card has to be hidden on a day without one, even if the
    // row showed one before.
    setShown(day.premium, rewards.premium.has_value());
    if (rewards.premium) day.premium->show(*rewards.premium, model.stateOf(place, true));
    ++place;
  }
  setShown(takeButton, model.canTake());
  setShown(comeBack, !model.canTake());
  premiumOffer->show(model.isPremium());
}

}  // namespace DailyRewardSystem
