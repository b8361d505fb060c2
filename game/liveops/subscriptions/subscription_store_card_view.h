#pragma once

#include "game/liveops/subscriptions/subscription_config.h"
#include "game/liveops/subscriptions/subscription_saver.h"
#include "game/store/shop/store_tabs.h"

class Label;
class Translation;

namespace SubscriptionSystem {

class CategoryView;
class SubscriptionModel;
class SubscriptionOnceItemSlotUI;

// What the player can do about one product, given what runs.
struct SubscriptionOffer {
  SubscriptionOffer(const SubscriptionModel& model, const SubscriptionConfig& config);
  // "50₽/day", from the store's price and its words for it.
  static std::string pricePerDayText(float price, std::string_view priceText, int days);

  bool runs = false;
  bool anotherIsPaid = false;
  bool isSwitch = false;  // from a shorter one, in the same store
  bool canBuy = false;
  bool canManage = false;
  bool bringsBonus = false;
};

// One subscription in the shop: what it brings and costs, whether it runs, and the way to its calendar.
class SubscriptionStoreCardView : public Component {
 public:
  // While nothing is sold, only the one that runs is.
  bool isOnShelf() const;
  void Refresh();

  void OnBuyClicked();
  void OnManageClicked();
  void OnCalendarClicked();

  void onEnable() override;
  void onDisable() override;

  std::string productId;
  Ref<Translation> packName;
  Ref<Label> priceText, pricePerDayText, dailyItemsTitleText, infoText;
  Ref<Object> buyButton, manageButton, oneTimeBonusBlock, categoryIcons, onceItems;
  Ref<CategoryView> categoryTemplate;
  Ref<SubscriptionOnceItemSlotUI> slotTemplate;

  FIELDS(productId, packName, priceText, pricePerDayText, dailyItemsTitleText, infoText, buyButton, manageButton,
         oneTimeBonusBlock, categoryIcons, onceItems, categoryTemplate, slotTemplate)
  OPERATIONS(OnBuyClicked, OnManageClicked, OnCalendarClicked)

 private:
  void showPrice(const SubscriptionConfig& config, const SubscriptionOffer& offer);
  void showGoods(const SubscriptionConfig& config, const SubscriptionOffer& offer);
  void UpdateInfoText(const SubscriptionOffer& offer);
  void OnOneTimeItemsGranted(const std::string& grantedId, const Stacks& items);
  Routine showCalendarAfterFlight();
};

// The page with those cards.
class SubscriptionShelf : public StoreShelf {
 public:
  bool hasGoods() const override;

  void onEnable() override;

  std::vector<Ref<SubscriptionStoreCardView>> cards;

  FIELDS(cards)
};

// The small print below them. Each button is there while it has a page to lead to.
class SubscriptionIOSTermsPrivacyPanel : public Component {
 public:
  void OnClickPrivacyPolicy();
  void OnClickTermsOfUse();

  void onEnable() override;

  Ref<Object> privacyButton, termsButton;

  FIELDS(privacyButton, termsButton)
  OPERATIONS(OnClickPrivacyPolicy, OnClickTermsOfUse)
};

}  // namespace SubscriptionSystem
