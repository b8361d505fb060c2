/*
 * Keeps the calendar of a subscription: draws its days, tells which can be claimed, hands them out
 * and moves on to the next term. EnsureCycleGenerated draws a calendar if none fits; for one in
 * use it calls RollCycleIfExhausted, which pays out what was left and comes back through
 * StartNewTerm. The days and their claimed flags are separate lists in the saved data that must
 * stay equally long. Items leave through DeliverOrQueueAll, which sets them aside while delivery
 * is not ready, until TryFlushPendingItems sends them.
 */
#include <algorithm>

#include "engine/core/log.h"
#include "game/core/game_manager.h"
#include "game/inventory/items/item_database.h"
#include "game/liveops/daily_reward_time_utils.h"
#include "game/liveops/subscriptions/subscription_model.h"
#include "game/liveops/subscriptions/subscription_reward_generator.h"
#include "game/store/reward_delivery.h"
#include "game/store/store.h"
#include "game/store/store_mail_box.h"

namespace SubscriptionSystem {

namespace {

constexpr const char* kClaimed = "D=c";
constexpr const char* kPaidOut = "D=p";

bool IsDeliveryReady() {
  return GameManager::Instance && Store::Instance && Store::Instance->mailBoxData;
}

// Drops empty places and items that the database does not know.
bool holdsSomething(const DR_StackItem& stack) {
  return stack.idItem != 0 && stack.count > 0 && ItemManager::database()->item(int64_t{stack.idItem});
}

Cycle drawCycle(const SubscriptionConfig& config) {
  return SubscriptionRewardGenerator::GenerateCycle(config.dayTables(GameManager::Instance->Tier()), config.days());
}

}  // namespace

// Adds an empty calendar for a product it does not know yet. That can move the whole list, so a
// reference from an earlier call must not be used after a call for another product.
SUB_ProductCycle& SubscriptionModel::cycleOf(const std::string& productId) {
  std::vector<SUB_ProductCycle>& cycles = data().AllCycles;
  const auto cycle = std::ranges::find(cycles, productId, &SUB_ProductCycle::ProductId);
  return cycle != cycles.end() ? *cycle : cycles.emplace_back(SUB_ProductCycle{productId, {}, false});
}

const Cycle& SubscriptionModel::GetCycleFor(std::string_view productId) const {
  // Static, so that a reference to it outlives the call.
  static const Cycle kNone;
  const auto cycle = std::ranges::find(data().AllCycles, productId, &SUB_ProductCycle::ProductId);
  return cycle != data().AllCycles.end() ? cycle->Days : kNone;
}

// What is shown here is what a purchase brings. So a calendar that has had its term is not shown again.
const Cycle& SubscriptionModel::GetOrCreatePreviewCycle(const std::string& productId) {
  const SubscriptionConfig* config = GetConfig(productId);
  // The active product's calendar is returned as it stands, since drawing it anew would change
  // days that are being claimed.
  if (!config || !GameManager::Instance || productId == ActiveProductId()) return GetCycleFor(productId);
  SUB_ProductCycle& cycle = cycleOf(productId);
  if (cycle.WasEverActive || std::ssize(cycle.Days) != config->days()) {
    cycle = {productId, drawCycle(*config), false};
    SaveState();
  }
  return cycle.Days;
}

void SubscriptionModel::StartNewTerm() {
  // A calendar that was only previewed is kept, so the purchase brings what was shown; one that
  // has been active is emptied and so drawn anew. Clearing the claimed flags also keeps
  // EnsureCycleGenerated from taking its early way out, which would lead back to the roll.
  if (SUB_ProductCycle& cycle = cycleOf(ActiveProductId()); cycle.WasEverActive) cycle.Days.clear();
  data().ClaimedDays.clear();
  EnsureCycleGenerated();
}

void SubscriptionModel::EnsureCycleGenerated() {
  const SubscriptionConfig* config = GetConfig(ActiveProductId());
  if (!config || !GameManager::Instance) return;
  followClock();
  SUB_ProductCycle& cycle = cycleOf(config->ProductId);
  DayFlags& claimed = data().ClaimedDays;
  // A calendar of another length, such as 7 days for a term of 30, counts as not drawn.
  const bool isDrawn = std::ssize(cycle.Days) == config->days();
  if (isDrawn && cycle.WasEverActive && claimed.size() == cycle.Days.size()) return RollCycleIfExhausted(*config);

  if (!isDrawn) cycle.Days = drawCycle(*config);
  cycle.WasEverActive = true;
  claimed.assign(cycle.Days.size(), false);
  SaveState();
}

// The next calendar keeps the weekday of the last one. Whole terms for which he was away bring nothing.
void SubscriptionModel::RollCycleIfExhausted(const SubscriptionConfig& config) {
  // On day index 16 of a weekly term this is 2, so the start moves by 14 days and the index
  // becomes 2. Up to index 6 it is 0 and nothing happens.
  const int termsPassed = GetCurrentDayIndex() / config.days();
  if (!IsActive() || termsPassed < 1) return;
  const int64_t newStart = data().CycleStartTicks + termsPassed * config.termTicks();
  // For a gift or a web purchase, a new term begins only if the time left reaches over its whole
  // first day.
  if ((IsGift() || IsWebPayPurchase()) && !CoversFirstDay(newStart)) return;
  // Has to come before the start moves and the flags are cleared: the days that can be claimed and
  // their ledger keys are reckoned from the old start.
  PayOutUnclaimedDays();
  data().CycleStartTicks = newStart;
  LedgerPeriod(newStart, "chain");
  StartNewTerm();
}

bool SubscriptionModel::CoversFirstDay(int64_t newStart) {
  // The time left is measured by the server's clock and then added to the local one, by which the
  // calendar runs. If the new term began 10 hours ago, 30 hours left make 40 and suffice, while 12
  // make 22 and do not.
  const int64_t left = data().ExpirationTicks - GetServerTimeTicksOrZero();
  return DailyRewardSystem::DailyRewardTimeUtils::GetCurrentLocalDateTime().ticks() + left - newStart >= kTicksPerDay;
}

// The days end with the term, however late that is noticed.
int SubscriptionModel::GetCurrentDayIndex() const {
  // Taking off the time since the expiry stops the count there. A term of 7 days that is looked at
  // 3 days late gives 10 - 3 = 7. Before the expiry, late is 0.
  const int64_t late = std::max<int64_t>(GetServerTimeTicksOrZero() - data().ExpirationTicks, 0);
  const int64_t now = DailyRewardSystem::DailyRewardTimeUtils::GetCurrentLocalDateTime().ticks() - late;
  return static_cast<int>((now - data().CycleStartTicks) / kTicksPerDay);
}

bool SubscriptionModel::IsDayClaimed(int dayIndex) const {
  const DayFlags& claimed = data().ClaimedDays;
  return dayIndex >= 0 && dayIndex < std::ssize(claimed) && claimed[static_cast<std::size_t>(dayIndex)] == true;
}

bool SubscriptionModel::canClaim(int dayIndex) const {
  // The shorter of the two lists is the limit, so deliverDay can index both. Missed days stay
  // open, and days ahead are closed.
  const auto days = std::min(std::ssize(data().ClaimedDays), std::ssize(GetActiveCycle()));
  return dayIndex >= 0 && dayIndex < days && !IsDayClaimed(dayIndex) && dayIndex <= GetCurrentDayIndex();
}

bool SubscriptionModel::HasUnclaimedDays() const {
  for (int day = 0; day < std::ssize(GetActiveCycle()); ++day) {
    if (canClaim(day)) return IsActive();
  }
  return false;
}

bool SubscriptionModel::ClaimDay(int dayIndex) {
  followClock();
  if (!canClaim(dayIndex)) return false;
  deliverDay(dayIndex, kClaimed);
  SaveState();
  return true;
}

// Does not save by itself; RollCycleIfExhausted goes on to StartNewTerm, which ends in a save.
void SubscriptionModel::PayOutUnclaimedDays() {
  int paid = 0;
  for (int day = 0; day < std::ssize(GetActiveCycle()); ++day) {
    if (!canClaim(day)) continue;
    deliverDay(day, kPaidOut);
    ++paid;
  }
  if (paid > 0) logInfo("[SubscriptionModel] {}: paid out {} unclaimed day(s) to mail", ActiveProductId(), paid);
}

// Expects a day that canClaim has allowed, and leaves saving to the caller. The ledger key joins
// the start of the term and the day, so the same day of another term gets a different key.
void SubscriptionModel::deliverDay(int dayIndex, const char* detail) {
  const auto day = static_cast<std::size_t>(dayIndex);
  data().ClaimedDays[day] = true;
  LedgerAdd(SubscriptionLedger::KIND_DAY, ActiveProductId(), fmt::format("{}:{}", ToUnix(data().CycleStartTicks), day),
            detail);
  DeliverOrQueueAll(GetActiveCycle()[day].Items);
}

void SubscriptionModel::DeliverOrQueueAll(Stacks stacks) {
  // The stacks came by value, so the caller's calendar keeps its own.
  std::erase_if(stacks, std::not_fn(&holdsSomething));
  if (IsDeliveryReady()) return RewardDelivery::SendAll(stacks);
  data().PendingItems.insert(data().PendingItems.end(), stacks.begin(), stacks.end());
}

void SubscriptionModel::TryFlushPendingItems() {
  const int waiting = PendingItemsCount();
  if (waiting == 0 || !IsDeliveryReady()) return;
  // The list is emptied before the delivery, so whatever is queued again lands in a fresh list
  // beside nothing already sent.
  DeliverOrQueueAll(std::exchange(data().PendingItems, {}));
  LedgerAdd(SubscriptionLedger::KIND_DRAIN, "", fmt::format("{}:{}", ToUnix(GetServerTimeTicksOrZero()), waiting),
            fmt::format("n={}", waiting));
  SaveState();
  logInfo("[SubscriptionModel] Delivered {} pending item(s), {} still waiting", waiting, PendingItemsCount());
}

bool SubscriptionModel::IsOneTimeGranted(std::string_view productId) const {
  return std::ranges::count(data().GrantedOneTimeProductIds, productId) > 0;
}

// They are drawn once, at the tier at which he first sees them.
Stacks SubscriptionModel::GetOrCreateOneTimeItems(const std::string& productId) {
  std::vector<SUB_ProductOneTime>& all = data().AllOneTimeItems;
  const auto known = std::ranges::find(all, productId, &SUB_ProductOneTime::ProductId);
  // Found items are returned before the config is looked up, so a later change of tier does not
  // alter them.
  if (known != all.end()) return known->Items;
  const SubscriptionConfig* config = GetConfig(productId);
  if (!config || !GameManager::Instance) return {};
  all.push_back({productId, SubscriptionRewardGenerator::GenerateOneTimeItems(
                                config->oneTimeTable(GameManager::Instance->Tier()))});
  SaveState();
  return all.back().Items;
}

Stacks SubscriptionModel::GrantOneTimeItems(const std::string& productId) {
  // Waits for delivery instead of queueing. This also makes sure of the GameManager, without which
  // new items could not be drawn and the product would be marked as granted for nothing.
  if (IsOneTimeGranted(productId) || !GetConfig(productId) || !IsDeliveryReady()) return {};
  const Stacks items = GetOrCreateOneTimeItems(productId);
  data().GrantedOneTimeProductIds.push_back(productId);
  DeliverOrQueueAll(items);
  LedgerAdd(SubscriptionLedger::KIND_ONE_TIME, productId, "ot:" + productId, fmt::format("n={}", items.size()));
  SaveState();
  return items;
}

}  // namespace SubscriptionSystem
