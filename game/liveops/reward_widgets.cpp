/*
 * Shows rewards and offers: the card of one reward, the price of a pack, the state of a premium
 * line and the badge that counts what waits. The widgets hold no progress of their own; they draw
 * what they are handed or what the controllers and the store answer when asked.
 */
#include "game/liveops/reward_widgets.h"

#include "engine/text/numbers.h"
#include "engine/widgets/controls/control.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "engine/widgets/widget_group.h"
#include "game/core/if_present.h"
#include "game/liveops/daily_rewards/daily_reward_controller.h"
#include "game/liveops/every_day.h"
#include "game/liveops/season/battle_pass_controller.h"
#include "game/store/catalogue/store_packs.h"
#include "game/store/item_cell.h"
#include "game/store/payment/purchaser.h"
#include "game/store/shop/price_tag.h"
#include "game/store/store.h"

REGISTER(RewardCard)
REGISTER(BuyPackButton)
REGISTER(PremiumOffer)
REGISTER(WaitingRewardsBadge)

namespace {

constexpr float kOpacityOfGreyReward = 0.42f;

}  // namespace

DailyRewardSystem::DR_StackItem stackOf(const StoreItem& line) {
  return {static_cast<int>(line.item), line.number};
}

void RewardCard::show(const StoreItem& reward, RewardState state) {
  item->SetItemFromStoreItem(reward);
  const bool isGrey = state == RewardState::Taken || state == RewardState::NotOwned;
  // Opacity is set in both cases, so a card that was grey becomes full again when it is shown with
  // another state.
  item->object().find<WidgetGroup>()->setOpacity(isGrey ? kOpacityOfGreyReward : 1);
  plate->setSprite(state == RewardState::Waiting ? "slot_chosen" : "slot");
  setShown(tick, state == RewardState::Taken);
  setShown(lock, state == RewardState::NotOwned);
  setShown(takeButton, state == RewardState::Waiting);
}

void BuyPackButton::onEnable() {
  // Without StorePacks the price tag is left as it is.
  if (StorePacks::Instance) object().find<PriceTag>()->show(StorePacks::config(pack));
}

void BuyPackButton::Buy() {
  Purchaser::Instance->BuyPack(pack);
}

void PremiumOffer::show(bool isOwned) {
  // Exactly one of the three is shown: owning it hides both other parts, and otherwise
  // Store::sells() picks between them.
  setShown(forSale, !isOwned && Store::sells());
  setShown(notSold, !isOwned && !Store::sells());
  setShown(owned, isOwned);
}

void WaitingRewardsBadge::onEnable() {
  start(EveryDay::watchClock([this] { refresh(); }));
}

int WaitingRewardsBadge::waiting() const {
  // The season gives the number of waiting rewards, the calendar just 1 or 0 from canTake. Either
  // gives 0 while its controller doesn't exist.
  if (source == Source::Season) {
    const BattlePassController* season = BattlePassController::Instance;
    return season ? std::ssize(season->waitingRewards()) : 0;
  }
  const auto* calendar = DailyRewardSystem::DailyRewardController::Instance.get();
  return calendar && calendar->model.canTake();
}

void WaitingRewardsBadge::refresh() {
  const int number = waiting();
  // At 0 the whole badge is hidden, so the number isn't seen.
  badge->setActive(number > 0);
  count->setText(toText(number));
}
