#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/content/asset.h"
#include "game/store/payment/web_pay_transactions.h"

namespace PaltrixWebPaySDK {

// One thing that the checkout sells.
struct WebPaySDKProduct {
  std::string id;
  std::string title;
  float price = 0;  // in roubles

  FIELDS(id, title, price)
};

// Where the checkout is, whom it serves and what it sells: `content/WebPaySDKSettings.json`.
class WebPaySDKSettings : public Asset {
 public:
  // The shop's secret key stands in no file.
  static constexpr const char* kKeyInEnvironment = "ASHMOOR_WEBPAY_KEY";

  std::string shopId;
  std::string serverUrl;  // of the checkout's page
  std::string apiUrl;     // of the payment service
  double answerSeconds = 20;
  std::vector<std::string> WebPayCountryCodeList;
  std::vector<WebPaySDKProduct> products;
  float roublesPerDollar = 0;  // above 0, every pack that `products` leaves out is sold too, at this rate

  FIELDS(shopId, serverUrl, apiUrl, answerSeconds, WebPayCountryCodeList, products, roublesPerDollar)
};

// Paying on a web page inside the game, for players in countries where the platform's store takes no money. Without a
// key, the two addresses or a web view it is off.
class WebPaySDK {
 public:
  static WebPaySDK& Instance();  // made on first use
  WebPaySDK();

  bool canAskService() const { return _transactionsManager != nullptr; }
  bool servesPlayer() const;

  const WebPaySDKProduct* GetProduct(const std::string& productID) const;
  bool Buy(const WebPaySDKProduct& product) const;  // whether the page has opened

  WebPayTransactionsManager& transactions() const { return *_transactionsManager; }

 private:
  void addPacksOfCatalogue();

  Ref<WebPaySDKSettings> _webpaySDKSettings;
  std::vector<WebPaySDKProduct> products_;
  std::unique_ptr<WebPayTransactionsManager> _transactionsManager;
};

}  // namespace PaltrixWebPaySDK
