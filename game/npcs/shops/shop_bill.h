#pragma once

#include <optional>
#include <vector>

#include "engine/core/ref.h"
#include "game/core/names/short_names.h"
#include "game/core/records/cap_shop_item.h"

namespace Corvane::Inventory {

// The credit shop's regular pays more: from his fourth purchase within a day, each costs an extra that keeps rising.
namespace CreditDay {

int purchases();
int ExtraPay();             // on the next purchase; 0 for the first three
void ExtraPayCalculate();   // counts a purchase
void ResetData4ExtraPay();  // a day begins, with one purchase

}  // namespace CreditDay

// What one thing of a basket costs.
struct ShopCharge {
  int SurchargeGoldPerItem = 0;
  int ShopCurrencyValue = 0;
  int ExtraPayPerValue = 0;  // the part of that which is the regular's extra
};

// What a basket costs in a shop right now, and whether the survivor can pay it. Caps and credits that he is short of
// can be made up in gold, at a bad rate.
class ShopBill {
 public:
  using Basket = std::vector<Ref<InventoryItemBase>>;
  static constexpr int surchageMinValue = 12;
  static constexpr int surchageCreditLimitInPercent = 50;  // so much of a price has to be paid in credits
  static constexpr int priceInGoldToUpdateMenu = 10;

  ShopBill(TypeShop shop, const Basket& basket);

  static int GetItemPrice(TypeShop shop, const InventoryItemBase& item);

  // The term of what the trader says instead; none when he agrees.
  std::optional<const char*> whyNot() const;
  static std::optional<const char*> whyNoNewStock(TypeShop shop);

  // One for each thing, so that what finds no room in the bag stays unpaid. Together they are the whole bill.
  std::vector<ShopCharge> charges() const;

  int fund = 0;   // what he has of the shop's money
  int total = 0;  // with the extra
  int extraPay = 0;
  int surcharge = 0;  // in gold
  bool isLackCreditLimit = false;

 private:
  TypeShop shop_;
  std::vector<int> prices_;
};

// While the adventurer waits for the errands of her share, she sells nothing.
bool isCapShopWaitingForShare();

}  // namespace Corvane::Inventory
