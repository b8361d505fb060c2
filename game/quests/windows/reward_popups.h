#pragma once

#include <vector>

#include "game/quests/actions/reward_actions.h"
#include "game/ui/popups/popup.h"

class Item;
class Label;
class QuestItemsJournalController;

// Shows what a quest has just sent to the mail box, once. The game waits meanwhile.
class ShowQuestItemsToMail_Popup : public Popup {
 public:
  void onCreate() override;

  Ref<Object> items;
  Ref<Item> itemTemplate;

  FIELDS(items, itemTemplate)

 protected:
  void onClosed() override;
  virtual std::vector<MailItemInfo>& delivery() const { return SendItemsByMailQuestAction::lastLoot; }
};

// The same with two more things on offer, which go the same way: one for gold, one for watching an advert.
class ShowQuestRewardsToMail_Popup : public ShowQuestItemsToMail_Popup {
 public:
  static constexpr int price = 25;

  void OnClickBuyItemForGold();
  void OnClickTakeItemForAds();
  void GiveQuestRewardForAds();

  void onCreate() override;
  void onDestroy() override;

  Ref<Item> additionalItemForGold, additionalItemForAds;
  Ref<Button> goldButton, adsButton;
  Ref<Label> goldPrice;
  Ref<Object> end;  // where they fly to
  float endScale = 1.25f;  // of the icon that pulses when it is claimed
  float speed = 0.5f;

  FIELDS(additionalItemForGold, additionalItemForAds, goldButton, adsButton, goldPrice, end, endScale, speed)
  OPERATIONS(OnClickBuyItemForGold, OnClickTakeItemForAds)

 protected:
  std::vector<MailItemInfo>& delivery() const override { return SendLootByMailQuestAction::lastLoot; }

 private:
  void claim(std::vector<MailItemInfo>& bonus, const Item& slot, Button& button);
  Routine ScaleIconInAnimation(Ref<Object> icon);

  std::vector<MailItemInfo> forGold_, forAds_;  // until they are claimed
};

// Shows one thing that somebody asks for, with how many of it the survivor has.
class GiveSuppliesDialogUI : public Component {
 public:
  void Show(uint32_t itemId, uint32_t count);

  Ref<QuestItemsJournalController> container;

  FIELDS(container)
};
