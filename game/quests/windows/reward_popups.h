#pragma once

#include <vector>

#include "game/quests/actions/reward_actions.h"
#include "game/ui/popups/popup.h"

class Item;
class MoveScaleEffect;
class Translation;

// Shows what a quest has just sent to the mail box, once. The game waits meanwhile.
class ShowQuestItemsToMail_Popup : public Popup {
 public:
  static void SetItemFromStoreItem(Item& item, const MailItemInfo& thing);
  // A copy of its icon flies to the mail box, and the icon itself swells for a moment.
  void CreateAnimationForPremiumItem(const Item& slot);

  void onEnable() override;

  Ref<Object> parent;            // all that is to be seen of it
  std::vector<Ref<Item>> items;  // the last is copied where they are too few
  Ref<MoveScaleEffect> moveScaleEffect;
  Ref<Object> end;  // where that flies to
  float endScale = 1.25f;
  float speed = 0.5f;  // of the swelling

  FIELDS(parent, items, moveScaleEffect, end, endScale, speed)

 protected:
  void onClosed() override;
  virtual std::vector<MailItemInfo>& delivery() const { return SendItemsByMailQuestAction::lastLoot; }

 private:
  void showItems(const std::vector<MailItemInfo>& things);
  Routine ScaleIconInAnimation(Ref<Object> icon);
};

// The same with two more things on offer, which go the same way: one for gold, one for watching an advert.
class ShowQuestRewardsToMail_Popup : public ShowQuestItemsToMail_Popup {
 public:
  static constexpr int price = 25;

  void OnClickBuyItemForGold();
  void OnClickTakeItemForAds();
  void GiveQuestRewardForAds();

  void onCreate() override;
  void onEnable() override;
  void onDestroy() override;

  Ref<Item> additionalItemForGold, additionalItemForAds;
  Ref<Button> goldButton, adsButton;
  Ref<Object> fakeGoldButton, fakeAdsButton;  // in a button's place once its thing is his
  std::vector<Ref<Translation>> paramsGoldPrice;

  FIELDS(additionalItemForGold, additionalItemForAds, goldButton, adsButton, fakeGoldButton, fakeAdsButton,
         paramsGoldPrice)

 protected:
  std::vector<MailItemInfo>& delivery() const override { return SendLootByMailQuestAction::lastLoot; }

 private:
  void showOffers();
  void claim(std::vector<MailItemInfo>& bonus, const Item& slot);

  std::vector<MailItemInfo> forGold_, forAds_;  // until they are claimed
};
