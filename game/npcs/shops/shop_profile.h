#pragma once

#include "game/core/records/cap_shop_item.h"
#include "game/core/saving/stored_value.h"
#include "game/npcs/purse.h"

namespace Corvane::Inventory {

// What tells the five shops apart: their money, and who stands behind the counter.
struct ShopProfile {
  static constexpr StoredValue<bool> kHasMetAdventurer{"TraderFlagFirstMessage"};
  static constexpr StoredValue<bool> kHasMetLarson{"LarsonFlagFirstMessage"};

  static const ShopProfile& of(TypeShop shop);
  std::string drawGreeting() const;  // a term

  TypeShopCurrency currency;
  const char* priceSuffix;
  const char* fundCaption;  // a term, like the name
  const char* face;
  const char* name;
  const char* greetings;  // their terms end with 1, 2, …
  int greetingCount;
  const char* shopKeyHint;       // stored: he has had a customer
  std::string_view greetingKey;  // stored: he has introduced himself
};

}  // namespace Corvane::Inventory
