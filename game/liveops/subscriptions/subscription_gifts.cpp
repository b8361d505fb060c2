/*
 * Decides what becomes of a gift: it starts, lengthens the gift of the same product that runs, or
 * joins the queue. A purchase sends the running gift back to the front of that queue with its
 * remaining time and, where possible, its half-used calendar. When the active place becomes empty,
 * the queue is worked off from the front. All of this changes the one saved record that purchases
 * and expiry use too.
 */
#include "engine/core/log.h"
#include "game/core/share_manager.h"
#include "game/liveops/subscriptions/subscription_model.h"

namespace SubscriptionSystem {

bool SubscriptionModel::GrantGift(const std::string& productId) {
  if (!ShareManager::Instance) return false;
  const SubscriptionConfig* config = GetConfig(productId);
  if (!config) {
    logWarning("[SubscriptionModel] Gift for unknown product id: {}", productId);
    // True means that the gift is dealt with. False would make the controller keep it and try the
    // unknown product again at each catch-up.
    return true;
  }
  // An ended term keeps its product id until it is settled, and the gift would otherwise queue
  // behind it. Settling may also start a waiting gift, which then counts as the running one.
  SettleExpiry();
  // The ledger refuses a row with the same reference. The counter makes two gifts of one second
  // differ, as in "srv:p:1000:1" and "srv:p:1000:2".
  LedgerBuy(productId, SubscriptionLedger::CHANNEL_SERVER, fmt::format(":{}", ++giftCounter_));

  const SUB_GiftEntry gift{.ProductId = productId, .RemainingTicks = config->termTicks()};
  if (ActiveProductId().empty()) {
    ActivateGift(gift);
    logInfo("[SubscriptionModel] Gift {}: started now", productId);
  } else if (IsGift() && ActiveProductId() == productId) {
    lengthen(*config, "gift");
    logInfo("[SubscriptionModel] Gift {}: running gift extended by one term", productId);
  } else {
    // Also reached when the same product runs but was bought: the gift waits and the bought term
    // stays as it is.
    data().GiftQueue.push_back(gift);
    logInfo("[SubscriptionModel] Gift {}: queued after {} ({} waiting)", productId, ActiveProductId(),
            GiftQueueCount());
  }
  SaveState();
  return true;
}

void SubscriptionModel::ActivateGift(const SUB_GiftEntry& entry) {
  SUB_SavedData& saved = data();
  saved.ActiveProductId = entry.ProductId;
  saved.IsWebPayPurchase = false;
  saved.IsGift = true;
  saved.ExpirationTicks = GetServerTimeTicksOrZero() + entry.RemainingTicks;
  saved.CycleStartTicks = FloorToLocalMidnight();
  // A paused calendar is taken up again if it has a claim mark for each day; otherwise the gift
  // begins a new one.
  if (entry.HasPausedCycle && !entry.Days.empty() && entry.ClaimedDays.size() == entry.Days.size()) {
    cycleOf(entry.ProductId) = {entry.ProductId, entry.Days, true};
    saved.ClaimedDays = entry.ClaimedDays;
    // With ResumeDayIndex 3 the calendar is dated three days back, so that today falls on index 3.
    saved.CycleStartTicks -= entry.ResumeDayIndex * kTicksPerDay;
  } else {
    StartNewTerm();
  }
  LedgerPeriod(saved.CycleStartTicks, "gift");
  GrantOneTimeItems(entry.ProductId);
}

// The purchase that makes it wait takes its place right afterwards.
void SubscriptionModel::PauseActiveGift() {
  SUB_SavedData& saved = data();
  const int64_t now = GetServerTimeTicksOrZero(), left = saved.ExpirationTicks - now;
  if (left <= 0) return PayOutUnclaimedDays();

  // It goes on with tomorrow's day, if its calendar has one.
  SUB_GiftEntry rest{.ProductId = saved.ActiveProductId, .RemainingTicks = left};
  const Cycle& cycle = GetActiveCycle();
  const int next = GetCurrentDayIndex() + 1;
  const bool hasNextDay = next < std::ssize(cycle);
  // The claim marks travel with the calendar, so nothing is paid out in this case. On index 2 of 7
  // days the gift resumes at 3.
  if (hasNextDay && saved.ClaimedDays.size() == cycle.size()) {
    rest.HasPausedCycle = true;
    rest.Days = cycle;
    rest.ClaimedDays = saved.ClaimedDays;
    rest.ResumeDayIndex = std::max(next, 0);
  } else {
    PayOutUnclaimedDays();
  }

  // On the last day with 10 hours left the gift is over. With 30 hours left it is queued without a
  // calendar and begins a new one when it resumes.
  const bool isOver = !cycle.empty() && !hasNextDay && left < kTicksPerDay;
  if (!isOver) saved.GiftQueue.insert(saved.GiftQueue.begin(), rest);
  const char* reason = isOver ? "gift_ended" : "gift_paused";
  const int64_t hours = left / kTicksPerHour;
  LedgerAdd(SubscriptionLedger::KIND_REMOVED, rest.ProductId, fmt::format("{}:{}", reason, ToUnix(now)),
            fmt::format("why={};left_h={}", reason, hours));
  logInfo("[SubscriptionModel] Gift {}: {}, {} h left, resume at day {}", rest.ProductId, reason, hours,
          rest.ResumeDayIndex);
}

void SubscriptionModel::ResumeNextGift() {
  std::vector<SUB_GiftEntry>& queue = data().GiftQueue;
  while (ActiveProductId().empty() && !queue.empty()) {
    // Taken out of the queue before it is activated, as the erase would leave a reference to the
    // front pointing at another gift. Entries without a config or time are dropped until one
    // starts.
    const SUB_GiftEntry gift = std::move(queue.front());
    queue.erase(queue.begin());
    if (!GetConfig(gift.ProductId) || gift.RemainingTicks < 1) continue;
    ActivateGift(gift);
    logInfo("[SubscriptionModel] Gift {}: resumed from the queue{}", gift.ProductId,
            gift.HasPausedCycle ? fmt::format(" at day {}", gift.ResumeDayIndex) : "");
  }
}

}  // namespace SubscriptionSystem
