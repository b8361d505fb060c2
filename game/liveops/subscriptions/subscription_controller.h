#pragma once

#include "engine/core/component.h"
#include "engine/core/per_run.h"
#include "game/liveops/subscriptions/subscription_model.h"

namespace SubscriptionSystem {

// Speaks for the subscriptions to the rest of the game: takes purchases and gifts, catches up on what has become due,
// and shows the calendar once a run when a parcel waits there.
class SubscriptionController : public Component {
 public:
  static inline PerRun<Ref<SubscriptionController>> Instance;
  static inline PerRun<Event<const std::string&, const Stacks&>> OneTimeItemsGranted;  // with a purchase
  static inline PerRun<Event<>> SubscriptionPurchased, SubscriptionStateChanged;

  // Also before there is a controller: the gift waits in the saved game.
  static void GrantGiftOrQueue(const std::string& productId);

  void OnSubscriptionPurchased(const std::string& productId, bool isWebPay);
  // The store has told at the start of one that was paid for and never delivered.
  void OnOrderRestored(const std::string& productId);
  // Whether buying that one has to replace another, which the same store has sold.
  bool SaveHoldsOtherStoreSubscription(const std::string& a_storeId) const;
  bool IncludesNoAds() const;  // the one that runs spares the player all adverts

  void CatchUpDeliveries();
  bool TryAutoShowOnMapEntry();  // whether the store is about to open
  bool IsStorePopupPending() const { return isStorePopupPending_; }

  void onCreate() override;
  void onFocus(bool focused) override;

  SubscriptionModel model;

 private:
  void TryGrantPendingGifts();
  const char* whyNoAutoShow() const;
  Routine OpenStoreWithPopup();
  void OnStoreClosed();

  bool wasShownThisLaunch_ = false;
  bool isStorePopupPending_ = false;
  bool questsWaitForStore_ = false;
};

}  // namespace SubscriptionSystem
