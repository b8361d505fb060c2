#pragma once

#include <optional>
#include <string>

#include "engine/core/reflection.h"

namespace PaltrixWebPaySDK {

// A sum as the payment service writes it: "299.00", "RUB".
struct Amount {
  std::string value;
  std::string currency;

  FIELDS(value, currency)
};

// What the game reads of the service's answer about one payment. The rest, with the player's card, is passed over.
struct WebPayPaymentInfo {
  std::string id;
  std::string status;
  std::optional<Amount> amount;

  FIELDS(id, status, amount)
};

}  // namespace PaltrixWebPaySDK
