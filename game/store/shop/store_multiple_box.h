#pragma once

#include "game/store/shop/pack_window.h"

enum class Pack : int;
enum class PackForm : int;
class Item;
class Label;
class PriceTag;
struct PackConfig;

// One size of goods that come in several, with the button that buys it.
class StoreMultipleBoxInfo : public Component {
 public:
  void show(const PackConfig& config, int count);
  void BuyLootBox();

  Ref<Image> icon;
  Ref<Label> number;
  Ref<PriceTag> price;

  FIELDS(icon, number, price)
  OPERATIONS(BuyLootBox)

 private:
  Pack pack_{};
};

// Asks how many the player wants: the sizes of a family, or the lots of a box.
class StoreMultipleBoxBuy : public PackWindow {
 public:
  void FillInfoItems(PackForm packForm);
  void FillInfoItems(const std::string& boxID);

  Ref<Object> infoItems;
  Ref<StoreMultipleBoxInfo> infoTemplate;

  FIELDS(infoItems, infoTemplate)
};

// Tells what the smallest size of a family holds.
class StoreMultipleBox : public PackWindow {
 public:
  void FillInfo(PackForm form);
  void Buy();

  Ref<Object> slots;
  Ref<Item> slotTemplate;

  FIELDS(slots, slotTemplate)
  OPERATIONS(Buy)

 private:
  PackForm packForm{};
};
