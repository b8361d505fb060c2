#pragma once

#include "game/inventory/items/inventory_item_base.h"

namespace Framework::Inventory {

// Money that lies about: whoever picks it up has the currency, not the item.
class CurrencyInventoryItem : public InventoryItemBase {
 public:
  float amount = 0;
  Ref<CurrencyDefinition> currency;

  bool PickupItem() override;
  int Use() override { return kRefused; }

  FIELDS(amount, currency)
};

// Something that is carried and sold, and does nothing when it is used.
class UnusableInventoryItem : public InventoryItemBase {
 public:
  int Use() override;
};

}  // namespace Framework::Inventory
