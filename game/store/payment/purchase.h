#pragma once

#include <string>

#include "engine/core/reflection.h"

// Something that has been paid for with money.
struct Purchase {
  std::string id;  // the long one
  std::string transactionID;
  std::string name;
  double price = 0;
  std::string currency;
  bool isWebPay = false;
  bool isRestored = false;  // the store has told of it at the start, not when it was paid

  FIELDS(id, transactionID, name, price, currency, isWebPay, isRestored)
};

// Tell the analytics and the game server of a purchase that has been delivered. What fails there is logged.
void SendAnalytics(const Purchase& purchase);
void SendPaymentToServer(const Purchase& purchase);
