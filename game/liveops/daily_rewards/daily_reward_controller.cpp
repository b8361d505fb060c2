/*
 * Decides when the calendar of daily rewards opens unasked. Closing the store is one occasion:
 * TryAutoShow checks that a reward is waiting and nothing else is open, then starts a routine that
 * waits for cutscenes to end and calls Show. Beside this, a routine started in onStart lets the
 * model follow the clock.
 */
#include "game/liveops/daily_rewards/daily_reward_controller.h"

#include "engine/core/log.h"
#include "game/core/saving/shared_values.h"
#include "game/global_map/map_popups.h"
#include "game/liveops/daily_rewards/daily_reward_popup.h"
#include "game/liveops/every_day.h"
#include "game/liveops/subscriptions/subscription_controller.h"
#include "game/quests/controller/quests_controller.h"
#include "game/store/store.h"
#include "game/ui/popups/cutscene_gate.h"
#include "game/ui/popups/unasked_windows.h"

REGISTER(DailyRewardSystem::DailyRewardController)

namespace DailyRewardSystem {

namespace {

constexpr int kBeforeTheSubscription = -1;

}  // namespace

void DailyRewardController::onCreate() {
  Instance = this;
  Store::Closed.add(this, &DailyRewardController::OnStoreClosed, kBeforeTheSubscription);
}

void DailyRewardController::onStart() {
  start(EveryDay::watchClock([this] { model.followClock(); }));
}

bool DailyRewardController::IsOtherUiActive() {
  const auto* subscriptions = SubscriptionSystem::SubscriptionController::Instance.get();
  // A subscription popup that is still pending counts as open, so that the two do not come
  // together.
  if (subscriptions && subscriptions->IsStorePopupPending()) return true;
  return QuestsController::IsQuestsUIActive() || (Store::Instance && Store::Instance->isOpen()) || isMapPopupOpen();
}

bool DailyRewardController::TryAutoShow() {
  const bool isReady = Store::Instance;  // rewards have somewhere to go
  if (!isReady || !model.canTake() || IsOtherUiActive()) {
    logInfo("[PopupFlow][DailyReward] TryAutoShow: skip (modelReady={}, canTake={})", isReady, model.canTake());
    return false;
  }
  // From here on the answer is true, even if the check after the cutscene then keeps the popup
  // away.
  start(showAfterCutscene());
  return true;
}

Routine DailyRewardController::showAfterCutscene() {
  while (CutsceneGate::IsAnyCutscenePlaying()) co_await realSeconds(CutsceneGate::POLL_INTERVAL_SECONDS);
  // During the wait the reward may have been taken or another window opened, so both are asked
  // again.
  if (model.canTake() && !IsOtherUiActive()) Show();
}

void DailyRewardController::Show() {
  // The popup sets this flag when it is created and clears it when it goes, so a second one cannot
  // open over the first.
  if (DailyRewardPopup::Activate) return;
  Popup::open("daily/DailyRewardCanvas");
}

// The shop is also where his mail lies.
void DailyRewardController::OnStoreClosed() {
  // TryAutoShow stands last because it starts the routine; the conditions before it must hold
  // first. Only a popup that was started is noted as opened.
  if (!Stored::kFlagTutorial.get() && UnaskedWindows::mayOpen() && TryAutoShow()) UnaskedWindows::noteOpened();
}

}  // namespace DailyRewardSystem
