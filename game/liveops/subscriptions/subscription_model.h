#pragma once

#include <optional>

#include "game/liveops/subscriptions/subscription_config.h"
#include "game/liveops/subscriptions/subscription_ledger.h"
#include "game/liveops/subscriptions/subscription_saver.h"

namespace SubscriptionSystem {

// The rules of subscriptions. At most one runs, bought or given, and brings a parcel for each day of its calendar. The
// player claims them; what he leaves is sent when the calendar ends, so that each day comes exactly once. A parcel and
// its mark change in one frame, and are saved together.
class SubscriptionModel {
 public:
  void Initialization();

  static const std::vector<SubscriptionConfig>& Configs();
  static const SubscriptionConfig* GetConfig(std::string_view productId);

  const std::string& ActiveProductId() const { return data().ActiveProductId; }
  bool IsActive() const;
  bool runs(std::string_view productId) const { return IsActive() && ActiveProductId() == productId; }
  bool IsGift() const { return data().IsGift; }
  bool IsWebPayPurchase() const { return data().IsWebPayPurchase; }
  bool IsGiftOnlyActive() const { return IsActive() && IsGift(); }
  std::optional<SubscriptionTerm> ActiveTerm() const;
  int RemainingDays() const;
  int GiftQueueCount() const { return static_cast<int>(data().GiftQueue.size()); }
  int PendingItemsCount() const { return static_cast<int>(data().PendingItems.size()); }
  const SubscriptionLedger& Ledger() const { return ledger_; }

  // A purchase takes the place of whatever runs; a gift waits until it has ended.
  void OnSubscriptionPurchased(const std::string& productId, bool isWebPay);
  // For an order that is delivered late. False unless that product runs, and was bought.
  bool lengthenBoughtTerm(const std::string& productId);
  bool SettleExpiry();  // whether one has ended

  // subscription_gifts.cpp

  // It begins, lengthens the running gift of its kind, or waits. False while there is no clock to go by.
  bool GrantGift(const std::string& productId);

  // subscription_calendar.cpp

  void EnsureCycleGenerated();
  const Cycle& GetActiveCycle() const { return GetCycleFor(ActiveProductId()); }
  const Cycle& GetCycleFor(std::string_view productId) const;
  const Cycle& GetOrCreatePreviewCycle(const std::string& productId);
  int GetCurrentDayIndex() const;  // past the last day once the calendar is used up
  bool IsDayClaimed(int dayIndex) const;
  bool canClaim(int dayIndex) const;
  bool HasUnclaimedDays() const;
  bool ClaimDay(int dayIndex);

  bool IsOneTimeGranted(std::string_view productId) const;
  Stacks GetOrCreateOneTimeItems(const std::string& productId);
  Stacks GrantOneTimeItems(const std::string& productId);  // none when he has had them, or there is no mail yet
  void TryFlushPendingItems();

 private:
  static SUB_SavedData& data() { return SubscriptionSaver::Create().data; }
  static int64_t GetServerTimeTicksOrZero();
  static int64_t FloorToLocalMidnight();  // of today
  static int64_t ToUnix(int64_t ticks);
  void followClock();
  void lengthen(const SubscriptionConfig& config, std::string_view source);
  void RemoveActive(std::string_view reason);
  void SaveState();
  void LedgerAdd(const char* kind, const std::string& productId, std::string refKey, std::string detail);
  void LedgerBuy(const std::string& productId, std::string_view channel, std::string_view suffix = "");
  void LedgerPeriod(int64_t startTicks, std::string_view source);

  void ActivateGift(const SUB_GiftEntry& entry);
  void PauseActiveGift();
  void ResumeNextGift();

  void StartNewTerm();
  void RollCycleIfExhausted(const SubscriptionConfig& config);
  static bool CoversFirstDay(int64_t newStart);
  static SUB_ProductCycle& cycleOf(const std::string& productId);
  void deliverDay(int dayIndex, const char* detail);
  void PayOutUnclaimedDays();
  static void DeliverOrQueueAll(Stacks stacks);

  SubscriptionLedger ledger_;
  int giftCounter_ = 0;  // tells gifts of the same second apart
};

}  // namespace SubscriptionSystem
