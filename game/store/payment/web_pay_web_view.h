#pragma once

#include <string>

#include "engine/core/component.h"
#include "engine/core/per_run.h"
#include "game/store/payment/web_pay_transactions.h"

class Button;

namespace PaltrixWebPaySDK {

struct WebPaySDKProduct;

// Shows the checkout's page below a bar of the game's own, and learns from the page's address which payment it has
// begun.
class WebPayWebView : public Component {
 public:
  static inline PerRun<Ref<WebPayWebView>> Instance;

  bool BuyProduct(const WebPaySDKProduct& product, const std::string& url);  // whether the page has opened
  void GoBack();
  void HideView();

  void onCreate() override;

  Event<const Transaction&> TransactionCreatedEvent;
  Event<> OnBuySuccess;  // the page says so; only the payment service knows

  Ref<Object> bar;
  Ref<Button> goBackButton;

  FIELDS(bar, goBackButton)
  OPERATIONS(GoBack, HideView)

 private:
  void pageHasStarted(const std::string& address);
  void pageHasLoaded(const std::string& address);

  Transaction buying_;
};

}  // namespace PaltrixWebPaySDK
