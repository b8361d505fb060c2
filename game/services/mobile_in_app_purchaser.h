#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/per_run.h"

struct StoreProduct;

namespace MakerKit::Sdk::InApps {

// The game's end of the platform's store: it names the products, begins purchases, and tells how they have ended.
class MobileInAppPurchaser : public Component {
 public:
  using SKUs = std::vector<std::string>;

  // Once for each unit that was paid for; with none when a purchase has failed.
  static inline PerRun<Event<const StoreProduct*>> e_onPurchaseResult;
  // Once a start, for each purchase of earlier days that the store still reports.
  static inline PerRun<Event<const StoreProduct*>> e_onPurchasesFetched;

  static MobileInAppPurchaser& Instance();  // made on first use

  static void Init(const std::string& a_adsFreeSKU, const SKUs& a_consumableSKUs, SKUs a_nonConsumableSKUs,
                   const SKUs& a_subscriptionSKUs);
  bool IsInitialized() const;
  static const StoreProduct* GetProduct(const std::string& a_sku);
  // Whether the purchase has begun.
  static bool BuyProduct(const std::string& a_sku, bool a_mustReplaceSubscription);
  static void ForcePurchasesRefresh();

  void onCreate() override;

  // Products of its own, beside those of the catalogue.
  std::string AdsFreeSKU;
  SKUs NonConsumablesList, SubscriptionsList;

  FIELDS(AdsFreeSKU, NonConsumablesList, SubscriptionsList)

 private:
  static inline PerRun<Ref<MobileInAppPurchaser>> instance_;

  Routine fetchAtStart();
};

}  // namespace MakerKit::Sdk::InApps
