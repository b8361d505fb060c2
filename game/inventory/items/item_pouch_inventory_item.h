#pragma once

#include "game/inventory/collections/item_collection_base.h"
#include "game/inventory/items/inventory_item_filters.h"

class Sound;

namespace Framework::Inventory {

// Some of the items that a filter lets through.
struct ItemGeneratorFilterGroup {
  InventoryItemFilters filters;
  int minAmount = 0;
  int maxAmount = 1;  // how many of them there may be in one generation
  uint32_t minStackSize = 1;
  uint32_t maxStackSize = 1;

  FIELDS(filters, minAmount, maxAmount, minStackSize, maxStackSize)
};

// A box that turns into what is in it. Its contents are fixed, or drawn once when it is opened.
class ItemPouchInventoryItem : public InventoryItemBase {
 public:
  Ref<Sound> audioClipWhenUsed;
  std::vector<ItemAmountRow> contents;
  bool generateItems = false;
  std::vector<ItemGeneratorFilterGroup> filterGroups;
  int minAmountTotal = 1;
  int maxAmountTotal = 1;

  int Use() override;
  std::vector<ItemAmountRow> GenerateItems() const;
  const std::vector<ItemAmountRow>& drawn() const { return drawn_; }

  FIELDS(audioClipWhenUsed, contents, generateItems, filterGroups, minAmountTotal, maxAmountTotal, drawn_, isDrawn_)

 private:
  bool Replace(const std::vector<ItemAmountRow>& rows);
  bool becomeSingleItem(const ItemAmountRow& row);

  std::vector<ItemAmountRow> drawn_;  // what a full bag could not take yet
  bool isDrawn_ = false;
};

}  // namespace Framework::Inventory
