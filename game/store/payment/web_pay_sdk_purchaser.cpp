/*
 * Carries a web payment from the page to the goods. The web view reports a payment that has begun,
 * the transaction manager keeps it and asks the service about it, a success goes to Purchaser, and
 * the Delivered event of Purchaser brings up the message to the player. onStart() makes these
 * connections before it starts the endless routine that does the asking. Each handler that opens a
 * panel calls Close() first, so one panel shows at a time.
 */
#include "game/store/payment/web_pay_sdk_purchaser.h"

#include "engine/localisation/localisation.h"
#include "engine/widgets/label.h"
#include "game/store/payment/purchaser.h"
#include "game/store/payment/web_pay_sdk.h"
#include "game/store/payment/web_pay_web_view.h"

REGISTER(PaltrixWebPaySDK::WebPaySDKPurchaser)

namespace PaltrixWebPaySDK {
namespace {

constexpr double kSecondsBetweenPasses = 30;

// With the number that the player needs if he has to ask for help.
std::string withPaymentId(const std::string& words, const std::string& id) {
  return words + "\n\n" + localisation().textOrTerm("Store/WebPay_Id") + "\n" + id;
}

Purchase purchaseBy(const Transaction& transaction) {
  const WebPaySDKProduct* product = WebPaySDK::Instance().GetProduct(transaction.Item);
  // The price noted when the payment began wins: a payment of 299 stays 299 though the product now
  // costs 349. Without a noted price the present one is taken, and 0 if the product is no longer
  // sold.
  return {.id = transaction.Item,
          .transactionID = transaction.ID,
          .name = transaction.Item,
          .price = transaction.price.value_or(product ? product->price : 0),
          .currency = kCurrency,
          .isWebPay = true};
}

}  // namespace

void WebPaySDKPurchaser::onStart() {
  // With the checkout off there is no manager, and transactions() would dereference null.
  if (!WebPaySDK::Instance().canAskService()) return;
  WebPayTransactionsManager& pending = WebPaySDK::Instance().transactions();
  pending.TransactionSucceededEvent.add(this, &WebPaySDKPurchaser::OnTransactionSuccess);
  pending.TransactionCanceledEvent.add(this, &WebPaySDKPurchaser::OnTransactionCanceled);
  WebPayWebView& page = *WebPayWebView::Instance;
  page.TransactionCreatedEvent.add(this, [&pending](const Transaction& begun) {
    // AddTransaction() knows only the payments still on the list. One whose goods have already
    // come has left it, and would be taken up again if the page named it once more.
    if (!Purchaser::hasReceived(purchaseBy(begun))) pending.AddTransaction(begun);
  });
  page.OnBuySuccess.add(this, &WebPaySDKPurchaser::BuySuccess);
  Purchaser::Instance->Delivered.add(this, &WebPaySDKPurchaser::showDelivered);
  start(CheckTransactions());
}

// One pass at a time, and in real time: the game may stand still while the player waits for his goods.
Routine WebPaySDKPurchaser::CheckTransactions() {
  for (;;) {
    // The wait comes first, so payments loaded from the device are asked about 30 seconds after
    // the start. The next wait begins only when the pass has ended.
    co_await realSeconds(kSecondsBetweenPasses);
    co_await WebPaySDK::Instance().transactions().CheckTransactions();
  }
}

void WebPaySDKPurchaser::Close() {
  for (Object* panel : {waitingPanel, successPanel, errorPanel}) panel->setActive(false);
}

void WebPaySDKPurchaser::BuySuccess() {
  Close();
  // An empty list means that nothing is left to wait for, as when the service answered before the
  // page reported success.
  if (!WebPaySDK::Instance().transactions().Transactions().empty()) waitingPanel->setActive(true);
}

void WebPaySDKPurchaser::OnTransactionSuccess(const Transaction& transaction) {
  const Purchase purchase = purchaseBy(transaction);
  // No panel opens here: the player is told in showDelivered(), once the purchaser reports the
  // goods.
  if (!Purchaser::hasReceived(purchase)) Purchaser::Instance->receive(purchase);
}

void WebPaySDKPurchaser::showDelivered(const Purchase& purchase) {
  if (!purchase.isWebPay) return;
  const WebPaySDKProduct* product = WebPaySDK::Instance().GetProduct(purchase.id);
  // A product that has since left the list is named by its id.
  const std::string bought = localisation().filled(localisation().textOrTerm("Store/WebPay_Bought"),
                                                   {{"title", product ? product->title : purchase.id}});
  Close();
  _textDescriptionSus->setText(withPaymentId(bought, purchase.transactionID));
  successPanel->setActive(true);
}

void WebPaySDKPurchaser::OnTransactionCanceled(const Transaction& transaction) {
  Close();
  _textDescriptionError->setText(withPaymentId(localisation().textOrTerm("Store/WebPay_Failed"), transaction.ID));
  errorPanel->setActive(true);
}

}  // namespace PaltrixWebPaySDK
