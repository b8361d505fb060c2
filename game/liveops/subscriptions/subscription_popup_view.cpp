/*
 * Shows one subscription's calendar as rows in the store and turns taps into claims. Show brings
 * the model up to date, builds a row for each day, sets their states and scrolls to the current
 * one. A row's place in the list is also its day index in the model. The view keeps no claims of
 * its own: after each tap it asks the model again for the state of all the rows.
 */
#include "game/liveops/subscriptions/subscription_popup_view.h"

#include <algorithm>

#include "engine/core/scene.h"
#include "engine/widgets/controls/scroll_view.h"
#include "engine/widgets/label.h"
#include "engine/widgets/layout.h"
#include "engine/widgets/translation.h"
#include "game/core/game_manager.h"
#include "game/liveops/subscriptions/subscription_controller.h"
#include "game/liveops/subscriptions/subscription_slots.h"
#include "game/store/catalogue/store_packs.h"
#include "game/store/store.h"

namespace SubscriptionSystem {

REGISTER(SubscriptionDayCellView)
REGISTER(SubscriptionPopupView)

namespace {

// Needs a living controller. Show returns before its first use when there is none.
SubscriptionModel& shownModel() {
  return SubscriptionController::Instance->model;
}

}  // namespace

void SubscriptionDayCellView::Bind(int dayNumber, const SUB_DayReward& day,
                                   const std::vector<SubscriptionItemCategory>& columns) {
  dayLabel->object().find<Translation>()->setParameter("day", toText(dayNumber));
  for (const SubscriptionItemCategory column : columns) {
    // The category's number is the place of its stack in the day. If the day has 3 items, the
    // category numbered 3 gets an empty stack, so that the columns stay in line. Slots are added
    // and not replaced, so a row is bound once.
    const auto place = static_cast<std::size_t>(column);
    slots_.emplace_back(&instantiate(*slotTemplate, itemsContainer));
    slots_.back()->SetItem(place < day.Items.size() ? day.Items[place] : DR_StackItem());
  }
}

void SubscriptionDayCellView::showState(bool canBeClaimed, bool isClaimed, bool isToday) {
  object().find<Button>()->setInteractive(canBeClaimed);
  glow->setActive(canBeClaimed);
  dayLabel->setBold(isToday);
  for (SubscriptionOnceItemSlotUI* slot : slots_) slot->SetClaimed(isClaimed);
}

void SubscriptionDayCellView::PlayClaimAnimation() const {
  for (const SubscriptionOnceItemSlotUI* slot : slots_) slot->fly();
}

SubscriptionPopupView& SubscriptionPopupView::Find() {
  // The popup may still be switched off when it is looked for, so inactive objects are searched
  // too. The store must exist.
  return *Store::Instance->object().findBelow<SubscriptionPopupView>(Inactive::Include);
}

void SubscriptionPopupView::Show(const std::string& productId) {
  const SubscriptionConfig* config = SubscriptionModel::GetConfig(productId);
  if (!config || !SubscriptionController::Instance) return;
  // Catching up can end this subscription or start a gift, so whether the product runs is asked
  // afterwards.
  SubscriptionController::Instance->CatchUpDeliveries();
  shownProductId_ = productId;
  object().setActive(true);
  packName->setTerm(StorePacks::contents(productId).namePack);

  SubscriptionModel& model = shownModel();
  const bool runs = model.runs(productId);
  makeRows(*config, runs ? model.GetActiveCycle() : model.GetOrCreatePreviewCycle(productId));
  showStates();
  ScrollToCurrentDay(runs ? model.GetCurrentDayIndex() : 0);
}

void SubscriptionPopupView::makeRows(const SubscriptionConfig& config, const Cycle& cycle) {
  // The headers and the rows get the same list of columns, chosen by the player's tier, and so
  // line up.
  const std::vector<SubscriptionItemCategory> columns = config.GetVisibleCategories(GameManager::Instance->Tier());
  categoryTemplate->fill(*categoryHeaders, columns);
  // The list is emptied before the new rows are made, as each takes its index from the list's
  // size, beginning at 0.
  for (SubscriptionDayCellView* row : std::exchange(rows_, {})) destroyNow(&row->object());
  for (const SUB_DayReward& day : cycle) {
    const int index = static_cast<int>(rows_.size());
    SubscriptionDayCellView& row = instantiate(*dayTemplate, &days->content->object());
    row.Bind(index + 1, day, columns);
    row.object().find<Button>()->tapped.add(this, [this, index] { OnDayClicked(index); });
    rows_.emplace_back(&row);
  }
}

void SubscriptionPopupView::showStates() {
  const SubscriptionModel& model = shownModel();
  const bool runs = model.runs(shownProductId_);
  const int today = model.GetCurrentDayIndex();
  for (int day = 0; SubscriptionDayCellView * row : rows_) {
    // The model answers for the subscription that runs. Without this check a preview of another
    // product would show that one's claims.
    row->showState(runs && model.canClaim(day), runs && model.IsDayClaimed(day), runs && day == today);
    ++day;
  }
  const bool isDue = runs && model.HasUnclaimedDays();
  claimAllButton->setActive(isDue);
  hint->object().setActive(!isDue);
  hint->setTerm(runs ? "Subscription/AllClaimed" : "Subscription/Preview");
}

void SubscriptionPopupView::ScrollToCurrentDay(int currentDay) {
  // One row would make the divisor below zero.
  if (rows_.size() < 2) return;
  // The new rows need their sizes before a scroll position can be set.
  layoutNow(days->content->object());
  // With 7 rows, day 0 gives 1, day 3 gives 0.5 and day 6 gives 0. A day past the end would fall
  // below 0 and is held there.
  days->setVertical(std::clamp(1 - static_cast<float>(currentDay) / static_cast<float>(rows_.size() - 1), 0.0f, 1.0f));
}

void SubscriptionPopupView::OnDayClicked(int dayIndex) {
  TryClaim(dayIndex);
  // Also after a refused claim, since the term may have ended while the popup was open.
  showStates();
}

void SubscriptionPopupView::OnClaimAllClicked() {
  // Days that can't be claimed are refused by the model, so the loop need not choose among them.
  for (int day = 0; day < std::ssize(rows_); ++day) TryClaim(day);
  showStates();
}

void SubscriptionPopupView::TryClaim(int dayIndex) {
  // ClaimDay is given just an index and works on the running subscription. The check keeps a tap
  // in a preview from claiming a day of that one.
  if (!shownModel().runs(shownProductId_) || !shownModel().ClaimDay(dayIndex)) return;
  rows_.at(static_cast<std::size_t>(dayIndex))->PlayClaimAnimation();
  Store::Instance->RefreshGoldText();
  Store::Instance->RefreshReanimatorText();
}

}  // namespace SubscriptionSystem
