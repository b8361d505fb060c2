#pragma once

#include "game/store/shop/pack_card.h"

// The cards of goods whose contents are certain.

// Fuel, which its button buys for gold.
class StoreItemForGold : public PackCard {
 public:
  void BuyWithGold();

  OPERATIONS(BuyWithGold)
};

// One kind of thing, which its button buys for money. Days of double experience wait on it until they are begun.
class StoreItemForMoney : public PackCard {
 public:
  void BuyWithMoney();
  void ApplyXP();
  bool isOfUse(const std::string& idShort) const override;

  Ref<Object> buyButton, applyButton;

  FIELDS(buyButton, applyButton)
  OPERATIONS(BuyWithMoney, ApplyXP)

 protected:
  void FillInfo() override;

 private:
  void SwitchButtons();
};

// Goods that come in several sizes.
class StoreItemMultiple : public PackCard {
 public:
  void BuyWithMoney();  // asks for the size
  void ShowContents();

  OPERATIONS(BuyWithMoney, ShowContents)
};

// Any of those three, for a page that mixes them.
class StoreItemPreview : public StoreItemForMoney {
 public:
  void Buy();

  OPERATIONS(Buy)
};

// Several things together. They are bought in the pack's window.
class StoreBoxPreview : public PackCard {
 public:
  void OpenBox();

  Ref<Object> new_tag;
  std::vector<std::string> newPacks;

  FIELDS(new_tag, newPacks)
  OPERATIONS(OpenBox)

 private:
  void FillInfo() override;
};
