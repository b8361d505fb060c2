/*
 * Opens the checkout's page for one product and follows it by the addresses it goes to.
 * BuyProduct() notes the product and connects the handlers, pageHasStarted() completes the note
 * with the payment's id and reports it, and HideView() undoes what BuyProduct() set up. The active
 * bar is the sign that a page is open.
 */
#include "game/store/payment/web_pay_web_view.h"

#include "engine/core/log.h"
#include "engine/platform/services.h"
#include "engine/text/strings.h"
#include "engine/widgets/controls/control.h"
#include "game/store/payment/web_pay_sdk.h"

REGISTER(PaltrixWebPaySDK::WebPayWebView)

namespace PaltrixWebPaySDK {
namespace {

constexpr std::size_t kLengthOfPaymentId = 36;
constexpr float kScreenAbovePage = 1.0f / 3;

}  // namespace

void WebPayWebView::onCreate() {
  Instance = this;
}

bool WebPayWebView::BuyProduct(const WebPaySDKProduct& product, const std::string& url) {
  // The payment of an open page must not be taken for that of another product.
  WebView& view = *services().webView;
  if (bar->active() || !view.open(url, kScreenAbovePage)) return false;
  // The id stays empty until the page goes to an address that holds it.
  buying_ = {.Item = product.id, .price = product.price};
  view.pageStarted.add(this, &WebPayWebView::pageHasStarted);
  view.pageLoaded.add(this, &WebPayWebView::pageHasLoaded);
  view.closed.add(this, &WebPayWebView::HideView);
  // There is nothing to go back to yet; pageHasLoaded() decides again after each page.
  goBackButton->setInteractive(false);
  bar->setActive(true);
  return true;
}

void WebPayWebView::pageHasStarted(const std::string& address) {
  logInfo("CallOnStarted[{}]", address);
  // The id is the last 36 characters. The length is checked because the subtraction below is
  // unsigned and would wrap on a shorter address.
  if (contains(address, "contract?orderId=") && address.size() > kLengthOfPaymentId) {
    buying_.ID = address.substr(address.size() - kLengthOfPaymentId);
    TransactionCreatedEvent(buying_);
  }
  const bool isPaid = contains(address, "success");
  // The page is hidden before success is announced, so that listeners open their panels on a free
  // screen.
  if (isPaid || contains(address, "pay_error")) HideView();
  if (isPaid) OnBuySuccess();
}

void WebPayWebView::pageHasLoaded(const std::string& address) {
  logInfo("CallOnLoaded[{}]", address);
  goBackButton->setInteractive(services().webView->canGoBack());
}

void WebPayWebView::GoBack() {
  services().webView->goBack();
}

void WebPayWebView::HideView() {
  WebView& view = *services().webView;
  // The handlers go before the page is closed, so that a closed event raised by close() doesn't
  // lead back into this method.
  view.pageStarted.remove(this);
  view.pageLoaded.remove(this);
  view.closed.remove(this);
  view.close();
  bar->setActive(false);
}

}  // namespace PaltrixWebPaySDK
