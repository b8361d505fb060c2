/*
 * Turns the checkout on when its settings, key and addresses are all there, works out what it
 * sells and opens its page for one product. The constructor does the setting up and returns at the
 * first missing piece, which leaves the product list empty and the payment manager null. For that
 * reason canAskService() has to be asked before transactions(), which dereferences the manager.
 */
#include "game/store/payment/web_pay_sdk.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

#include "engine/content/content.h"
#include "engine/core/log.h"
#include "engine/localisation/localisation.h"
#include "engine/platform/services.h"
#include "engine/text/encodings.h"
#include "engine/text/numbers.h"
#include "engine/web/web.h"
#include "game/start/locating.h"
#include "game/store/catalogue/store_packs.h"
#include "game/store/payment/web_pay_web_view.h"

REGISTER(PaltrixWebPaySDK::WebPaySDKSettings)

namespace PaltrixWebPaySDK {

WebPaySDK& WebPaySDK::Instance() {
  static PerRun<std::unique_ptr<WebPaySDK>> instance;
  if (!instance) instance = std::make_unique<WebPaySDK>();
  return *instance;
}

WebPaySDK::WebPaySDK() : _webpaySDKSettings(loadAsset<WebPaySDKSettings>("WebPaySDKSettings")) {
  if (!_webpaySDKSettings) {
    logError("<b>WebPaySDK:</b> The settings file was not found! Go to Tools/WebPaySDK/Settings to configure the SDK.");
    return;
  }
  const WebPaySDKSettings& settings = *_webpaySDKSettings;
  const char* const privateKey = std::getenv(WebPaySDKSettings::kKeyInEnvironment);
  if (!privateKey || !*privateKey || settings.shopId.empty()) return;
  if (!isSafeAddress(settings.serverUrl) || !isSafeAddress(settings.apiUrl)) return;

  web().noteAddress(settings.apiUrl);
  // The settings' own products go in first, because addPacksOfCatalogue() fills in only what they
  // leave out.
  products_ = settings.products;
  if (settings.roublesPerDollar > 0) addPacksOfCatalogue();
  _transactionsManager = std::make_unique<WebPayTransactionsManager>(settings, privateKey);
  _transactionsManager->LoadTransaction();
}

void WebPaySDK::addPacksOfCatalogue() {
  for (const PackConfig& config : StorePacks::Instance->storePacksConfig->packs) {
    // GetProduct() searches the list that is being built, so a pack with a price of its own in the
    // settings keeps it and isn't listed twice.
    if (!config.costsMoney() || GetProduct(config.idLong)) continue;
    const PackData* data = StorePacks::Instance->packs.find(config.idShort);
    // Whole roubles: a pack of 4.99 dollars at a rate of 90 comes to 449.1 and is sold for 449.
    products_.push_back({config.idLong, data ? localisation().textOrTerm(data->namePack) : config.idLong,
                         std::round(config.priceUSD * _webpaySDKSettings->roublesPerDollar)});
  }
}

bool WebPaySDK::servesPlayer() const {
  const std::string& country = Locating::LocatingCountry;
  // The empty list has to be ruled out first: without a settings file it is empty, and the country
  // list below would be read through a null reference.
  return !products_.empty() && services().webView->isAvailable() &&
         std::ranges::count(_webpaySDKSettings->WebPayCountryCodeList, country) > 0;
}

const WebPaySDKProduct* WebPaySDK::GetProduct(const std::string& productID) const {
  const auto found = std::ranges::find(products_, productID, &WebPaySDKProduct::id);
  // The pointer leads into products_, which nothing changes once the constructor is done.
  return found == products_.end() ? nullptr : &*found;
}

bool WebPaySDK::Buy(const WebPaySDKProduct& product) const {
  logInfo("<b>WebPaySDK:</b> Start of product purchase = {}.", product.id);
  const std::string address =
      fmt::format("{}/index.php?price={}&title_product={}&shopID={}", _webpaySDKSettings->serverUrl,
                  toText(product.price), urlEscaped(product.title), urlEscaped(_webpaySDKSettings->shopId));
  return WebPayWebView::Instance->BuyProduct(product, address);
}

}  // namespace PaltrixWebPaySDK
