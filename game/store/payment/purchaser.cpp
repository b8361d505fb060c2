/*
 * Takes a purchase from the request to the goods. BuyPack picks the till and only starts a
 * payment; the platform's store answers later through the two listeners, which turn its product
 * into a Purchase and pass it to receive. That delivers at once or puts it in kept_, which
 * deliverKept goes through until the controller or catalogue entry that it needs is there.
 * Receipts in the saved game stop a restored purchase from being delivered again, so they must be
 * written along with the goods or the kept list.
 */
#include "game/store/payment/purchaser.h"

#include "engine/core/log.h"
#include "engine/core/run.h"
#include "engine/localisation/localisation.h"
#include "engine/platform/services.h"
#include "engine/widgets/label.h"
#include "game/core/enum_util.h"
#include "game/core/game_manager.h"
#include "game/core/saving/json_helper.h"
#include "game/core/saving/saved_game.h"
#include "game/core/saving/stored_record.h"
#include "game/liveops/daily_rewards/daily_reward_controller.h"
#include "game/liveops/season/battle_pass_controller.h"
#include "game/liveops/subscriptions/subscription_controller.h"
#include "game/services/mobile_in_app_purchaser.h"
#include "game/store/catalogue/store_packs.h"
#include "game/store/payment/products.h"
#include "game/store/payment/web_pay_sdk.h"
#include "game/store/store.h"
#include "game/store/store_init.h"
#include "game/store/store_saver.h"
#include "game/ui/popups/no_internet_connection_popup.h"
#include "game/ui/popups/popup.h"

REGISTER(Purchaser)
REGISTER(CheckInit)

using DailyRewardSystem::DailyRewardController;
using MakerKit::Sdk::InApps::MobileInAppPurchaser;
using PaltrixWebPaySDK::WebPaySDK;
using SubscriptionSystem::SubscriptionController;

namespace {

constexpr StoredValue<int> kRunPurchaser{"RunPurchaser"};
constexpr const char* kKeptPurchasesKey = "KeptPurchases";
constexpr double kSecondsBetweenDeliveries = 1;
constexpr Colour kStoreIsReady{0, 1, 0, 1}, kStoreIsSilent{1, 0, 0, 1};

// Joins both ids, so two products paid for in transaction T7 have separate receipts, such as
// "T7/pack_11_1" and "T7/pack_12_1".
std::string receiptOf(const Purchase& purchase) {
  return purchase.transactionID + "/" + purchase.id;
}

// The store knows a product under the pack's long id, or under a name of its own.
Purchase purchaseOf(const StoreProduct& product) {
  const PackConfig* config = StorePacks::Instance->storePacksConfig->find(product.id);
  // Filled by position, so it depends on the order of the fields in Purchase. The two flags at the
  // end stay false.
  return {config ? config->idLong : product.id, product.transaction, product.title, product.price, product.currency};
}

void sayPurchaseFailed() {
  Popup::open("UI/Store/PurchaseFailed");
}

}  // namespace

void Purchaser::onStart() {
  // Read before the listeners are added: the assignment replaces the list, and a purchase kept
  // earlier would be lost.
  kept_ = readRecord(kKeptPurchasesKey, std::vector<Purchase>(), &JsonHelper::FromJson<Purchase>);
  MobileInAppPurchaser::e_onPurchaseResult.add(this, &Purchaser::OnPurchaseResult);
  MobileInAppPurchaser::e_onPurchasesFetched.add(this, &Purchaser::OnPurchasesRestored);
  // Comes after the listeners, so that an answer given during the billing's start isn't missed.
  nameProducts();
  start(followTill());
  start(deliverKept());
}

void Purchaser::nameProducts() {
  const MobileInAppPurchaser& billing = MobileInAppPurchaser::Instance();
  std::vector<std::string> consumablesList, subscriptions;
  for (const Product& product : allProducts()) {
    auto& list = product.kind == ProductKind::Subscription ? subscriptions : consumablesList;
    list.push_back(product.id);
    const PackConfig* config = StorePacks::Instance->storePacksConfig->find(product.id);
    // The store's own name is added only where it differs, so that no id is asked for twice on its
    // account.
    if (config && config->idGP != product.id) list.push_back(config->idGP);
  }
  subscriptions.insert(subscriptions.end(), billing.SubscriptionsList.begin(), billing.SubscriptionsList.end());
  MobileInAppPurchaser::Init(billing.AdsFreeSKU, consumablesList, billing.NonConsumablesList, subscriptions);
}

Purchaser::Till Purchaser::till() {
  // The web wins even when the platform's store is ready.
  if (WebPaySDK::Instance().servesPlayer()) return Till::Web;
  return MobileInAppPurchaser::Instance().IsInitialized() ? Till::Store : Till::None;
}

// The store and the player's country both become known some time after the start, in either order.
Routine Purchaser::followTill() {
  // Prices are set only when the till changes. Going from None to Store and then to Web sets them
  // twice; while it stays None they are left alone.
  for (Till known = Till::None;; known = till()) {
    co_await until([known] { return till() != known; });
    SetPriceTag();
  }
}

void Purchaser::SetPriceTag() {
  StorePacks& catalogue = *StorePacks::Instance;
  const bool isWeb = till() == Till::Web;
  // Counted afresh each time, so after a move to the web it is false and sellsAnything rests on
  // the web checkout alone.
  storeHasProducts_ = false;
  for (auto& [id, text] : catalogue.prices) {
    // A pack that the current till doesn't list keeps the price it had in the catalogue.
    if (const auto* onWeb = isWeb ? WebPaySDK::Instance().GetProduct(id) : nullptr) {
      text = toText(onWeb->price) + " " + localisation().textOr("Store/Currency_RUB", " ");
      catalogue.prices_numbers[id] = onWeb->price;
    } else if (const StoreProduct* inStore = isWeb ? nullptr : FindStoreProduct(id)) {
      text = inStore->priceText;
      catalogue.prices_numbers[id] = static_cast<float>(inStore->price);
      storeHasProducts_ = true;
    }
  }
  updatePrices = true;
}

const StoreProduct* Purchaser::FindStoreProduct(const std::string& a_idLong) {
  // Tries the id as given, then the store's own name for the same pack. Null means that neither is
  // known there.
  if (const StoreProduct* product = MobileInAppPurchaser::GetProduct(a_idLong)) return product;
  const PackConfig* config = StorePacks::Instance->storePacksConfig->find(a_idLong);
  return config ? MobileInAppPurchaser::GetProduct(config->idGP) : nullptr;
}

bool Purchaser::sellsAnything() const {
  return storeHasProducts_ || WebPaySDK::Instance().servesPlayer();
}

std::optional<Purchaser::Refusal> Purchaser::whyNot() const {
  // Checked before the connection, so a player without both is told that the shop is locked.
  if (!sellsAnything()) return Refusal::NothingIsSold;
  if (!GameManager::IsInternetAvailable()) return Refusal::NoConnection;
  return std::nullopt;
}

bool Purchaser::BuyPack(const std::string& _productID) {
  return BuyPack(EnumUtil::ToPack(_productID));
}

bool Purchaser::BuyPack(Pack pack) {
  if (const auto refusal = whyNot()) {
    refusal == Refusal::NothingIsSold ? StoreInit::sayLocked() : NoInternetConnectionPopup::show();
    return false;
  }
  const PackConfig& config = StorePacks::config(pack);
  if (config.pack == Pack::_unknown) return false;
  if (till() != Till::Web) return BuyProductID(config.idGP);

  // The web checkout is asked by idGP too. A product that it doesn't list is treated like a
  // payment that failed to start.
  const auto* product = WebPaySDK::Instance().GetProduct(config.idGP);
  const bool hasBegun = product && WebPaySDK::Instance().Buy(*product);
  if (!hasBegun) sayPurchaseFailed();
  return hasBegun;
}

bool Purchaser::BuyProductID(const std::string& productId) {
  kRunPurchaser.set(1);
  const bool isSubscription = productOf(productId).kind == ProductKind::Subscription;
  const bool replaces = isSubscription && SubscriptionController::Instance &&
                        SubscriptionController::Instance->SaveHoldsOtherStoreSubscription(productId);
  if (MobileInAppPurchaser::BuyProduct(productId, replaces)) return true;
  isSubscription ? NoInternetConnectionPopup::show() : sayPurchaseFailed();
  if (isSubscription) MobileInAppPurchaser::ForcePurchasesRefresh();
  return false;
}

void Purchaser::OnPurchaseResult(const StoreProduct* a_product) {
  // A null product is how a failed purchase is reported. The ads-free product is skipped here and
  // among the restored ones, so it never reaches receive.
  if (!a_product) {
    logError("Purchase unsuccessful");
    return sayPurchaseFailed();
  }
  if (a_product->id != MobileInAppPurchaser::Instance().AdsFreeSKU) receive(purchaseOf(*a_product));
}

void Purchaser::OnPurchasesRestored(const StoreProduct* a_product) {
  if (!a_product || a_product->id == MobileInAppPurchaser::Instance().AdsFreeSKU) return;
  Purchase purchase = purchaseOf(*a_product);
  purchase.isRestored = true;
  // The store may report a purchase again at each start, so only one without a receipt goes on.
  // The flag has to be set before receive, as a subscription is handed over differently when
  // restored.
  if (!hasReceived(purchase)) receive(purchase);
}

// A transaction of the store can pay for several products, a payment on the web for one alone.
bool Purchaser::hasReceived(const Purchase& purchase) {
  // The slash closes the transaction's id: without it, T1 would also match a receipt of T12.
  return purchase.isWebPay ? StoreSaver::HasTransactionOf(purchase.transactionID + "/")
                           : StoreSaver::HasTransactionID(receiptOf(purchase));
}

// An unknown product is told to the server but not delivered. A known one ends up either delivered
// or in the kept list, and gets its receipt in both cases.
void Purchaser::receive(const Purchase& purchase) {
  Store::Instance->purchase_received = true;
  // One that this version doesn't know gets no receipt: a later version may find it again.
  if (productOf(purchase.id).kind == ProductKind::Unknown) {
    logInfo("ProcessPurchase: FAIL. Unrecognized product: '{}'", purchase.id);
    return SendPaymentToServer(purchase);
  }
  if (canDeliver(purchase)) {
    deliver(purchase);
  } else {
    logWarning("The purchase of {} can't be delivered yet, and is kept", purchase.id);
    kept_.push_back(purchase);
    writeKept();
  }
  // A kept purchase needs its receipt as well, or the next report from the store would put it in
  // the list a second time.
  StoreSaver::AddTransactionID(receiptOf(purchase));
  SavedGame::askForSave();
}

// Must be true before deliver is called, because PurchaseSuccess uses the controllers without
// checking them. Promo packs are looked up by their full id, the other packs by the short one.
bool Purchaser::canDeliver(const Purchase& purchase) {
  switch (productOf(purchase.id).kind) {
    case ProductKind::BattlePass:
      return BattlePassController::Instance;
    case ProductKind::PremiumDailyReward:
      return DailyRewardController::Instance;
    case ProductKind::Subscription:
      return SubscriptionController::Instance;
    case ProductKind::PromoPack:
      return StorePacks::Instance->packs.contains(purchase.id);
    default:
      return StorePacks::Instance->packs.contains(shortIdOf(purchase.id));
  }
}

void Purchaser::deliver(const Purchase& purchase) {
  logInfo("ProcessPurchase: PASS. Product: '{}'", purchase.id);
  // The goods are given first and the listeners of Delivered called last, so they find the
  // purchase already in effect. The server hears of each delivery, the analytics only of those
  // that count as payments.
  if (PurchaseSuccess(purchase)) SendAnalytics(purchase);
  SendPaymentToServer(purchase);
  Delivered(purchase);
}

bool Purchaser::PurchaseSuccess(const Purchase& purchase) {
  const Product& product = productOf(purchase.id);
  switch (product.kind) {
    case ProductKind::LootBoxes:
      Store::Instance->BuyPack(product.id, product.boxes);
      return true;
    case ProductKind::StaticPack:
      Store::Instance->BuyStaticPack(product.id);
      return true;
    case ProductKind::PromoPack:
      Store::Instance->PromoPack(product.id, purchase.name);
      // A promo pack is given but not counted, which keeps it out of the payment analytics.
      return false;
    case ProductKind::BattlePass:
      BattlePassController::Instance->OnPurchase(product.id);
      return true;
    case ProductKind::PremiumDailyReward:
      DailyRewardController::Instance->model.ActivatePremiumSubscription();
      return true;
    case ProductKind::Subscription:
      purchase.isRestored ? SubscriptionController::Instance->OnOrderRestored(product.id)
                          : SubscriptionController::Instance->OnSubscriptionPurchased(product.id, purchase.isWebPay);
      return true;
    case ProductKind::Unknown:
      break;
  }
  return false;
}

// Delivers at most one purchase a second. It takes the first that can be delivered, not the first
// in the list, so one that waits for its controller doesn't hold up those behind it.
Routine Purchaser::deliverKept() {
  for (;; co_await realSeconds(kSecondsBetweenDeliveries)) {
    const auto due = std::ranges::find_if(kept_, &canDeliver);
    if (due == kept_.end()) continue;
    deliver(Purchase(*due));
    // Nothing between the delivery and the request to save waits for another frame, so the goods
    // and the shortened list belong to the same state. No receipt is added, since receive wrote it
    // when the purchase was kept.
    kept_.erase(due);
    writeKept();
    SavedGame::askForSave();
  }
}

// Writes the whole list under the key that onStart reads. It has to follow each change to kept_,
// or a restart would bring back the old list.
void Purchaser::writeKept() const {
  PlayerPrefsExtend::SetString(kKeptPurchasesKey, JsonHelper::ToJson(kept_));
}

void CheckInit::onFrame() {
  timer -= time().realDelta();
  // Waits one real second, then sets the colour on each frame, because the timer isn't wound up
  // again. A store that answers late therefore still turns the text from red to green.
  if (timer >= 0) return;
  object().find<Label>()->setColour(MobileInAppPurchaser::Instance().IsInitialized() ? kStoreIsReady : kStoreIsSilent);
}
