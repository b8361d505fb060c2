/*
 * Works out what a basket costs in the shop's own money, how much gold covers a shortfall, and how
 * the sum falls on the single things. The constructor does the reckoning once, and the later
 * questions mostly use its results, so a bill has to be made anew when the basket or the purse
 * changes. The credit shop's extra comes from stored counters, which move on when a purchase is
 * counted, not when a bill is made.
 */
#include "game/npcs/shops/shop_bill.h"

#include <algorithm>

#include "engine/maths/rounding.h"
#include "game/core/game_clock.h"
#include "game/core/saving/stored_value.h"
#include "game/core/share_manager.h"
#include "game/events/arena/arena_shop_loot_handler.h"
#include "game/inventory/items/inventory_item_base.h"
#include "game/npcs/shops/shop_profile.h"
#include "game/store/server_data.h"

namespace Corvane::Inventory {

namespace {

constexpr int kPurchasesWithoutExtra = 3;
constexpr int kExtraBefore = 20, kExtraStep = 5, kMostExtra = 100'000;
constexpr StoredValue<int> kCreditDayStart{"CreditTradeData"};
constexpr StoredValue<int> kCreditPurchases{"CountCreditTradeADay"};
constexpr StoredValue<int> kExtraPay{"ExtraPay", kExtraBefore};

constexpr float kGoldRateForShortfall = 2;
constexpr int kShareOfTheScavenger = 7;  // the only one that leaves the shop alone

bool isCreditDayRunning() {
  return lasts(kCreditDayStart.get(), kSecondsInDay);
}

// A durability below 2 counts as full value; from 2 on it is a percentage. Three things at 10
// coins with durability 50 come to 15.
int goldValueOf(const InventoryItemBase& item) {
  const float factor = item.durability() < 2 ? 1 : static_cast<float>(item.durability()) / 100;
  return roundedUp(factor * item.Coins() * static_cast<float>(item.currentStackSize));
}

bool runsShareOfTheShop() {
  const int share = ShareManager::Instance ? ShareManager::Instance->CurrentShare() : 0;
  return share != 0 && share != kShareOfTheScavenger;
}

}  // namespace

// Once the day is over this gives 0, though the old count stays stored until the next purchase.
int CreditDay::purchases() {
  return isCreditDayRunning() ? std::clamp(kCreditPurchases.get(), 0, kMostExtra) : 0;
}

int CreditDay::ExtraPay() {
  return purchases() >= kPurchasesWithoutExtra ? std::clamp(kExtraPay.get(), 0, kMostExtra) : 0;
}

void CreditDay::ExtraPayCalculate() {
  // The reset already counts this purchase as the first of the new day.
  if (!isCreditDayRunning()) return ResetData4ExtraPay();
  // The count must be stored first, since ExtraPay() gives 0 below three purchases. The third one
  // raises 20 to 25, so the fourth costs 25 extra and the fifth 30.
  kCreditPurchases.set(purchases() + 1);
  if (purchases() >= kPurchasesWithoutExtra) kExtraPay.set(ExtraPay() + kExtraStep);
}

void CreditDay::ResetData4ExtraPay() {
  kCreditDayStart.set(currentDate());
  kCreditPurchases.set(1);
  kExtraPay.set(kExtraBefore);
}

bool isCapShopWaitingForShare() {
  // The first check also makes sure that there is a share manager, so the order matters.
  return runsShareOfTheShop() && !ShareManager::Instance->CurrentShareTask();
}

int ShopBill::GetItemPrice(TypeShop shop, const InventoryItemBase& item) {
  switch (shop) {
    case TypeShop::CapShop:
      return item.CapCoins();
    case TypeShop::CreditShop:
      return item.CreditCoins();
    case TypeShop::Bar:
      return roundedUp(ServerData::BarData.CostMultiplier * static_cast<float>(goldValueOf(item)));
    default:
      return ArenaShopLootHandler::GetPriseWithModification(item);
  }
}

ShopBill::ShopBill(TypeShop shop, const Basket& basket)
    : fund(Purse::amountOf(ShopProfile::of(shop).currency)), shop_(shop) {
  int goldValue = 0;
  for (const auto& item : basket) {
    prices_.push_back(GetItemPrice(shop, *item));
    total += prices_.back();
    goldValue += goldValueOf(*item);
  }
  if (shop == TypeShop::CreditShop && !basket.empty()) extraPay = CreditDay::ExtraPay();
  total += extraPay;

  const bool takesGold = shop == TypeShop::CapShop || shop == TypeShop::CreditShop;
  // With an empty basket the total is 0 and it ends here, before anything is divided by it.
  if (fund >= total || !takesGold) return;
  // With a total of 100, a fund of 60 and things worth 50 gold, a missing coin costs 1 gold and
  // the surcharge is 40. A fund of 95 would give 5, which is lifted to the least surcharge of 12.
  const float goldPerCoin = kGoldRateForShortfall * static_cast<float>(goldValue) / static_cast<float>(total);
  surcharge = std::max(surchageMinValue, roundedUp(static_cast<float>(total - fund) * goldPerCoin));
  isLackCreditLimit =
      shop == TypeShop::CreditShop && int64_t{100} * fund < int64_t{surchageCreditLimitInPercent} * total;
}

std::optional<const char*> ShopBill::whyNot() const {
  if (prices_.empty()) return "Inventory/Exchange_MoveItemText";
  if (shop_ == TypeShop::CapShop && isCapShopWaitingForShare()) return "Trader/Adventurer/Msg_Share";
  // Shops that take no gold leave the surcharge at 0, so there gold never helps.
  const bool goldHelps = surcharge > 0 && !isLackCreditLimit && Purse::amountOf(TypeShopCurrency::Gold) >= surcharge;
  if (fund < total && !goldHelps) return "Inventory/Exchange_EnoughMoneyText";
  return std::nullopt;
}

std::optional<const char*> ShopBill::whyNoNewStock(TypeShop shop) {
  if (shop == TypeShop::Bar) return std::nullopt;
  if (Purse::amountOf(TypeShopCurrency::Gold) < priceInGoldToUpdateMenu) return "Inventory/UpdateMenu_EnoughMoneyText";
  if (shop == TypeShop::CapShop && runsShareOfTheShop()) return "Inventory/UpdateMenu_DisableText";
  return std::nullopt;
}

std::vector<ShopCharge> ShopBill::charges() const {
  // The extra is spread by the prices too, so the parts are measured against the sum without it.
  const int64_t sumOfPrices = total - extraPay;
  const ShopCharge whole{surcharge, std::min(fund, total), extraPay};
  ShopCharge left = whole;

  std::vector<ShopCharge> all;
  for (const int price : prices_) {
    // Each thing bears its part, rounded up; the last one bears what is left.
    const bool isLast = all.size() + 1 == prices_.size();
    const auto partOf = [&](int ShopCharge::*kind) {
      // For prices 10, 20 and 30 and 50 coins to pay, the parts are 9, 17 and 24. If all prices
      // are 0, everything falls on the last thing.
      const int64_t fair = sumOfPrices > 0 ? (int64_t{whole.*kind} * price + sumOfPrices - 1) / sumOfPrices : 0;
      // Rounding up can ask for more than is left, so the part is capped to keep the sum exact.
      const int part = isLast ? left.*kind : static_cast<int>(std::min<int64_t>(fair, left.*kind));
      left.*kind -= part;
      return part;
    };
    all.push_back({partOf(&ShopCharge::SurchargeGoldPerItem), partOf(&ShopCharge::ShopCurrencyValue),
                   partOf(&ShopCharge::ExtraPayPerValue)});
  }
  return all;
}

}  // namespace Corvane::Inventory
