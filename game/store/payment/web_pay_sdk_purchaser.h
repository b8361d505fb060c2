#pragma once

#include "engine/core/component.h"

class Label;
struct Purchase;

namespace PaltrixWebPaySDK {

struct Transaction;

// The game's side of the checkout: it keeps asking about the payments that have begun, hands those that were made to
// the purchaser, and tells the player how each has ended.
class WebPaySDKPurchaser : public Component {
 public:
  void Close();

  void onStart() override;

  Ref<Object> waitingPanel;  // the page is done, and the payment service has not been heard yet
  Ref<Object> successPanel, errorPanel;
  Ref<Label> _textDescriptionSus, _textDescriptionError;

  FIELDS(waitingPanel, successPanel, errorPanel, _textDescriptionSus, _textDescriptionError)
  OPERATIONS(Close)

 private:
  Routine CheckTransactions();
  void BuySuccess();
  void OnTransactionSuccess(const Transaction& transaction);
  void OnTransactionCanceled(const Transaction& transaction);
  void showDelivered(const Purchase& purchase);
};

}  // namespace PaltrixWebPaySDK
