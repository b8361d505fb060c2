#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/per_run.h"

class GiftLootBox;
class Rectangle;
class StoreBox;
class StoreLootBox;
class StoreLuckyBox;
class StoreMultipleBox;
class StoreMultipleBoxBuy;

// Small parts of the store's canvas.

// Knows the windows over the shop, for the cards that open them.
class StoreCore : public Component {
 public:
  static inline PerRun<Ref<StoreCore>> Instance;

  void onCreate() override;

  Ref<StoreBox> storeBox;
  Ref<StoreMultipleBox> storeMultipleBox;
  Ref<StoreMultipleBoxBuy> storeMultipleBoxBuy;
  Ref<StoreLootBox> storeLootBox;
  Ref<StoreLuckyBox> storeLuckyBox;
  Ref<GiftLootBox> giftLootBox;

  FIELDS(storeBox, storeMultipleBox, storeMultipleBoxBuy, storeLootBox, storeLuckyBox, giftLootBox)
};

// A window over the shop. It closes with the shop, and when the tab changes.
class ExitStorePopup : public Component {
 public:
  void Close() { object().setActive(false); }

  OPERATIONS(Close)
};

// Has one face for a store that sells for money, and another for one that doesn't.
class SwitchByStoreLock : public Component {
 public:
  void onEnable() override;

  std::vector<Ref<Object>> whileSelling, whileLocked;

  FIELDS(whileSelling, whileLocked)
};

// On a frame: makes it as high as the list in it needs.
class HeightOfList : public Component {
 public:
  void onLateFrame() override;

  Ref<Rectangle> list;

  FIELDS(list)
};

// Has a word more to say while the double experience runs.
class SpeedUpWindow : public Component {
 public:
  void onFrame() override;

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
