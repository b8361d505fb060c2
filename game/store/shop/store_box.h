#pragma once

#include "game/store/shop/pack_window.h"

class Item;
class PriceTag;

// Lists everything that a pack holds, and sells it.
class StoreBox : public PackWindow {
 public:
  void FillInfo(const std::string& packID, const std::string& icon);
  void OnBuy();

  Ref<Object> slots;
  Ref<Item> slotTemplate;
  Ref<PriceTag> price;

  FIELDS(slots, slotTemplate, price)
  OPERATIONS(OnBuy)
};
