/*
 * Connects the game with the platform's billing service. `Init` needs an existing instance; it
 * registers the products, then a routine waits for billing to be ready and fetches earlier
 * purchases. `BuyProduct` only begins a purchase, and its outcome arrives later through
 * `e_onPurchaseResult`.
 */
#include "game/services/mobile_in_app_purchaser.h"

#include <algorithm>

#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "engine/platform/services.h"

REGISTER(MakerKit::Sdk::InApps::MobileInAppPurchaser)

namespace MakerKit::Sdk::InApps {

MobileInAppPurchaser& MobileInAppPurchaser::Instance() {
  if (instance_) return *instance_;
  logInfo("MobileInAppPurchaser wasn't created yet!");
  Object& holder = createObject("MobileInAppPurchaser");
  keepAcrossScenes(holder);
  return holder.add<MobileInAppPurchaser>();
}

void MobileInAppPurchaser::onCreate() {
  // The first instance stays; a later one removes itself and leaves `instance_` alone.
  if (instance_) return destroy(this);
  instance_ = this;
}

void MobileInAppPurchaser::Init(const std::string& a_adsFreeSKU, const SKUs& a_consumableSKUs, SKUs a_nonConsumableSKUs,
                                const SKUs& a_subscriptionSKUs) {
  MobileInAppPurchaser* const self = instance_;
  if (!self) return logError("MobileInAppPurchaser doesn't exist!");
  // The product that removes advertisements is registered with the non-consumables, but not twice
  // if the caller listed it already.
  if (!a_adsFreeSKU.empty() && std::ranges::count(a_nonConsumableSKUs, a_adsFreeSKU) == 0)
    a_nonConsumableSKUs.push_back(a_adsFreeSKU);

  Billing& billing = *services().billing;
  // Listening starts before billing does, so a result reported during initialisation is not
  // missed.
  billing.bought.add(self, [](const StoreProduct* product) { e_onPurchaseResult(product); });
  billing.initialise(a_consumableSKUs, a_nonConsumableSKUs, a_subscriptionSKUs);
  self->start(self->fetchAtStart());
}

Routine MobileInAppPurchaser::fetchAtStart() {
  co_await until([this] { return IsInitialized(); });
  services().billing->fetchPurchases([](const StoreProduct& product) { e_onPurchasesFetched(&product); });
}

bool MobileInAppPurchaser::IsInitialized() const {
  return services().billing->isInitialised();
}

const StoreProduct* MobileInAppPurchaser::GetProduct(const std::string& a_sku) {
  // Null covers three cases: no instance, billing not ready, or an empty or unknown name.
  return instance_ && instance_->IsInitialized() && !a_sku.empty() ? services().billing->product(a_sku) : nullptr;
}

bool MobileInAppPurchaser::BuyProduct(const std::string& a_sku, bool a_mustReplaceSubscription) {
  if (!instance_) return false;
  if (!instance_->IsInitialized()) {
    logError("[MobileInAppPurchaser] BuyProductID FAIL. Not initialized.");
    return false;
  }
  if (GetProduct(a_sku) && services().billing->buy(a_sku, a_mustReplaceSubscription)) return true;
  logError(
      "[MobileInAppPurchaser] BuyProductID: FAIL. Not purchasing product, either is not found or is not available for "
      "purchase");
  return false;
}

void MobileInAppPurchaser::ForcePurchasesRefresh() {
  // The empty callback means that a refresh raises no `e_onPurchasesFetched`; only the fetch at
  // the start does.
  if (instance_ && instance_->IsInitialized()) services().billing->fetchPurchases([](const StoreProduct&) {});
}

}  // namespace MakerKit::Sdk::InApps
