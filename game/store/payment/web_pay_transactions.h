#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/core/event.h"
#include "engine/core/routine.h"

class WebAnswer;

namespace PaltrixWebPaySDK {

class WebPaySDKSettings;

constexpr const char* kCurrency = "RUB";

// A payment that has begun.
struct Transaction {
  std::string ID;              // the payment service's
  std::string Item;            // the product
  std::optional<float> price;  // when it began

  bool operator==(const Transaction& other) const { return ID == other.ID && Item == other.Item; }
};

// The payments that have begun and not ended. They are written down on the device, and the payment service is asked
// about each until it says that it has succeeded or was cancelled: the checkout's page is never taken at its word.
class WebPayTransactionsManager {
 public:
  WebPayTransactionsManager(const WebPaySDKSettings& settings, const std::string& privateKey);

  void LoadTransaction();
  void AddTransaction(const Transaction& transaction);
  const std::vector<Transaction>& Transactions() const { return _transactions; }

  // Asks about all of them at once, and ends when the last answer has been acted on.
  Routine CheckTransactions();

  // Each is raised in the frame in which the payment leaves the list.
  Event<const Transaction&> TransactionSucceededEvent, TransactionCanceledEvent;

 private:
  WebAnswer GetRequest(const Transaction& transaction) const;
  void CheckTransaction(const Transaction& transaction, const WebAnswer& answer);
  void SaveTransaction() const;

  const WebPaySDKSettings& settings_;
  std::string _authorizationHeader;
  std::vector<Transaction> _transactions;
};

}  // namespace PaltrixWebPaySDK
