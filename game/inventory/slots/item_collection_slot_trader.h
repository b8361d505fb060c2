#pragma once

#include "game/inventory/slots/item_collection_slot.h"

namespace Corvane::Inventory {

// Waits for a certain thing, and shows how many of it are there and how many are wanted: 3/5.
class ItemCollectionSlotTrader : public ItemCollectionSlot {
 public:
  Ref<Image> iconInfo;
  std::string amountInfo = "0";

  void Repaint() override;

  FIELDS(iconInfo, amountInfo)
};

}  // namespace Corvane::Inventory
