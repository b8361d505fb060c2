#pragma once

#include "engine/core/component.h"
#include "engine/core/per_run.h"

namespace SubscriptionSystem {

// Hands out what a subscription brings each day.
class SubscriptionController : public Component {
 public:
  static inline PerRun<Ref<SubscriptionController>> Instance;

  virtual bool IncludesNoAds() const { return false; }  // one that runs spares the player all adverts
  virtual bool TryAutoShowOnMapEntry() = 0;             // whether its window was shown

  virtual void OnSubscriptionPurchased(const std::string& id, bool isWebPay) = 0;
  // The store has told at the start of one that was paid for and never delivered.
  virtual void OnOrderRestored(const std::string& id) = 0;
  // Whether buying that one has to replace another, which the same store has sold.
  virtual bool SaveHoldsOtherStoreSubscription(const std::string& a_storeId) const = 0;
};

}  // namespace SubscriptionSystem
