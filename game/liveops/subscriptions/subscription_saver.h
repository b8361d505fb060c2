#pragma once

#include <optional>
#include <string>
#include <vector>

#include "game/core/records/dr_stack_item.h"

namespace SubscriptionSystem {

using DailyRewardSystem::DR_StackItem;
using Stacks = std::vector<DR_StackItem>;
using DayFlags = std::vector<std::optional<bool>>;  // a record can't hold a list of plain flags

// The parcel of one day: a stack of each category, of which any may be empty.
struct SUB_DayReward {
  Stacks Items;

  FIELDS(Items)
};

using Cycle = std::vector<SUB_DayReward>;

// A product's calendar.
struct SUB_ProductCycle {
  std::string ProductId;
  Cycle Days;
  bool WasEverActive = false;  // otherwise it is a preview, and a purchase will bring just these days

  FIELDS(ProductId, Days, WasEverActive)
};

// What comes with the first term of a product.
struct SUB_ProductOneTime {
  std::string ProductId;
  Stacks Items;

  FIELDS(ProductId, Items)
};

// A gift that waits its turn. One that a purchase has interrupted keeps its calendar.
struct SUB_GiftEntry {
  std::string ProductId;
  int64_t RemainingTicks = 0;
  bool HasPausedCycle = false;
  Cycle Days{};
  DayFlags ClaimedDays{};
  int ResumeDayIndex = 0;

  FIELDS(ProductId, RemainingTicks, HasPausedCycle, Days, ClaimedDays, ResumeDayIndex)
};

// All that the saved game knows of subscriptions.
struct SUB_SavedData {
  std::string ActiveProductId;  // empty while none runs
  int64_t ExpirationTicks = 0;  // by the clock that all devices share
  bool IsWebPayPurchase = false;
  bool IsGift = false;
  std::vector<SUB_GiftEntry> GiftQueue;
  Stacks PendingItems;          // earned while there was nowhere to send them
  int64_t CycleStartTicks = 0;  // the local date of day 0
  DayFlags ClaimedDays;
  std::vector<SUB_ProductCycle> AllCycles;
  std::vector<SUB_ProductOneTime> AllOneTimeItems;
  std::vector<std::string> GrantedOneTimeProductIds;
  int64_t LastSeenTicks = 0;  // the latest time that the shared clock has shown

  FIELDS(ActiveProductId, ExpirationTicks, IsWebPayPurchase, IsGift, GiftQueue, PendingItems, CycleStartTicks,
         ClaimedDays, AllCycles, AllOneTimeItems, GrantedOneTimeProductIds, LastSeenTicks)
};

// Holds that record between the model and the stored settings.
class SubscriptionSaver {
 public:
  static constexpr const char* kKey = "SubscriptionSaveKey";

  static SubscriptionSaver& Create();  // the one in `GameSaver`
  void Load();                         // a record that can't be read is kept aside
  void Save() const;
  void Clear();

  SUB_SavedData data;
};

}  // namespace SubscriptionSystem
