/*
 * Fills the window of rewards for spin points and pays them out. Nothing is kept here: the count,
 * the thresholds and what has been taken are read from SpinPoints on each refresh. OnTakeButton
 * therefore ends with OnRewardInfo, which redraws the bar and the rows.
 */
#include "game/npcs/slot_machine/spin_rewards_ui.h"

#include "engine/text/numbers.h"
#include "engine/widgets/controls/control.h"
#include "engine/widgets/label.h"
#include "game/core/if_present.h"
#include "game/crafting/benches/item_views.h"
#include "game/inventory/windows/inventory_main.h"
#include "game/npcs/slot_machine/slot_machine.h"

REGISTER(Corvane::Inventory::RewardUI)
REGISTER(Corvane::Inventory::SpinRewardsUI)

namespace Corvane::Inventory {

void RewardUI::UpdateReward() {
  const int needed = SpinPoints::points.at(static_cast<std::size_t>(id));
  gold->setText(toText(SpinPoints::gold_rewards.at(static_cast<std::size_t>(id))));
  // The count is capped at the threshold: with 70 points, a reward that needs 50 reads 50/50.
  spinCounter->setText(fmt::format("{}/{}", std::min(SpinPoints::count(), needed), needed));
  takeButton->setInteractive(SpinPoints::canTake(id));
  setShown(takeButton, !SpinPoints::isTaken(id));
  setShown(taken, SpinPoints::isTaken(id));
  setShown(frame, SpinPoints::canTake(id));
}

void SpinRewardsUI::OnRewardInfo() {
  // The last threshold makes a full bar. Without the cast the integer division would drop the
  // fraction.
  progress->setPart(static_cast<float>(SpinPoints::count()) / SpinPoints::points.back());
  for (RewardUI* reward : reward_items) reward->UpdateReward();
}

void SpinRewardsUI::OnTakeButton(int reward) {
  // A refused reward ends here, before the coins sound or fly.
  if (!SpinPoints::take(reward)) return;
  playSound("sounds/traders/coins");
  InventoryMain::Instance->AnimationFlay(reward_items.at(static_cast<std::size_t>(reward))->object().position(),
                                         goldIcon->position(), Purse::iconOf(TypeShopCurrency::Gold));
  OnRewardInfo();
}

}  // namespace Corvane::Inventory
