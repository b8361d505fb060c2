#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/per_run.h"

class Image;
class Label;
class Toggle;

// Small parts of the store's canvas.

// Knows the windows of the boxes, for whoever opens one. Those that the canvas lacks are none.
class StoreCore : public Component {
 public:
  static inline PerRun<Ref<StoreCore>> Instance;

  void onCreate() override;

  std::string item_1;  // the template of a cell, below "UI/Store/"
  Ref<Object> secretBox, rewardSecretBox, storeLuckyBox, storeLootBox, storeLootBoxBuy, storeBox, storeMultipleBoxBuy;
  Ref<Object> giftLootBox, infoBox, notEnoughGoldWnd, notEnoughGoldWnd_Offer;

  FIELDS(item_1, secretBox, rewardSecretBox, storeLuckyBox, storeLootBox, storeLootBoxBuy, storeBox,
         storeMultipleBoxBuy, giftLootBox, infoBox, notEnoughGoldWnd, notEnoughGoldWnd_Offer)
};

// One prize on the wheel.
class WheelItem : public Component {
 public:
  Ref<Image> icon;
  Ref<Label> counter;

  FIELDS(icon, counter)
};

// On the toggle of a tab: shows its goods while it is on.
class StoreCategory : public Component {
 public:
  void SwitchCategory(bool value);

  void onCreate() override;

  Ref<Object> categoryList;

  FIELDS(categoryList)
};

// The tabs within one tab.
class StoreSubcategoriesControll : public Component {
 public:
  void OnSubcategory(int category);

  std::vector<Ref<Toggle>> subcategories;

  FIELDS(subcategories)
  OPERATIONS(OnSubcategory)
};

// Marks a popup that closes with the store, and when the tab changes.
class ExitStorePopup : public Component {};

// Has a word more to say while the double experience runs.
class SpeedUpWindow : public Component {
 public:
  void onEnable() override;

  Ref<Object> description;

  FIELDS(description)
};

// Offers what the shepherd needs from the day that the alchemist has sent the survivor to him.
class SetActivePanelForShepherd : public Component {
 public:
  void onEnable() override;

  Ref<Object> button;

  FIELDS(button)
};

// Takes the reanimator's icon off the screen when it is called by name.
class HideReanimatorIcon : public Component {
 public:
  void HideReanimator() { object().setActive(false); }

  OPERATIONS(HideReanimator)
};

// Lets what lies on it stand over its edge.
class BorderMask : public Component {
 public:
  void onEnable() override;
};
