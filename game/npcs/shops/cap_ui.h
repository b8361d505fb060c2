#pragma once

#include <array>

#include "engine/core/per_run.h"
#include "game/core/records/cap_shop_item.h"
#include "game/npcs/shops/shop_counter.h"

class Dropdown;
class Image;
class Label;
class Translation;

namespace Corvane::Inventory {

class ShopBill;
struct ShopCharge;

// The window of the five shops that take money: the adventurer's, Larson's, the bar, and those of the arenas.
class CapUI : public ShopCounter {
 public:
  static inline PerRun<Ref<CapUI>> Instance;

  void ClickOnExchangeButton();
  void ClickOnButtonUpdateMenu();
  void ClickOnButtonUpdateBar();
  void ClickOnAdsButton();
  void RepaintLayout() override;

  void onCreate() override { Instance = this; }
  void onStart() override;
  void onFrame() override;

  Corvane::Inventory::TypeShop TypeShop = Corvane::Inventory::TypeShop::CapShop;  // set before it opens

  Ref<Image> IconTrader;
  Ref<Translation> traderName;
  Ref<Label> messageText;
  Ref<Translation> fundCaption;
  Ref<Image> fundIcone;
  std::vector<Ref<Image>> coinIcons;
  Ref<Label> shopCurrencyText, totalPriceValueSelectedItemsText, balanceText;
  Ref<Object> surchargeBox;
  Ref<Label> surchargeBalanceText;
  Ref<Label> CrediLimitInfoPanel;  // on a plate that is only shown with it

  Ref<Button> updateMenuButton;
  Ref<Object> UpdateFree, Update4Coins;
  Ref<Dropdown> dropdown;  // how many servings the bar makes of each dish
  Ref<Button> addCoins4AdsButton;
  Ref<Object> timerContainer;  // in its place during the pause
  Ref<Label> timer;

  Colour itemsAvailableColor{1, 1, 1, 1};
  Colour itemsNotAvailableColor{1, 0, 0, 1};

  FIELDS(IconTrader, traderName, messageText, fundCaption, fundIcone, coinIcons, shopCurrencyText,
         totalPriceValueSelectedItemsText, balanceText, surchargeBox, surchargeBalanceText, CrediLimitInfoPanel,
         updateMenuButton, UpdateFree, Update4Coins, dropdown, addCoins4AdsButton, timerContainer, timer,
         itemsAvailableColor, itemsNotAvailableColor)
  OPERATIONS(ClickOnExchangeButton, ClickOnButtonUpdateMenu, ClickOnButtonUpdateBar, ClickOnAdsButton)

 protected:
  void OnWindowShown() override;
  void OnWindowHidden() override;

 private:
  bool isArena() const;
  int servings() const;
  void FillTraderProfile();
  void SetRandomShopMessage();
  void stockUp();
  void ShopRepaint();
  std::array<int, 3> figures() const;
  void showBill(const ShopBill& bill);
  void UpdateAllButtonsState();
  bool sell(InventoryItemBase& item, const ShopCharge& charge);
  void refuse(const char* reason) const;
  void AdsReward();

  std::array<int, 3> told_{};  // the figures by which the prices were last written on the goods
};

}  // namespace Corvane::Inventory
