#pragma once

#include "game/inventory/collections/item_collection_base.h"

namespace Framework::Inventory {

class ICharacterStats;

// Items as rows of a kind and an amount, rows as items, and both in stacks that are no bigger than they may be.
class InventoryItemUtility {
 public:
  using Items = ItemCollectionBase::Items;
  using Rows = ItemCollectionBase::Rows;
  enum class SetItemPropertiesAction { Use, UnUse };

  static Rows ItemsToRows(const Items& items);
  static Items RowsToItems(const Rows& rows, bool abideMaxStackSize);  // new ones
  static Rows EnforceMaxStackSize(const Rows& rows);
  // The item itself, or new ones in its place.
  static Items EnforceMaxStackSize(InventoryItemBase* item);
  static Items EnforceMaxStackSize(const Items& items);

  static void SetItemProperties(ICharacterStats* character, const std::vector<StatDecorator>& stats,
                                SetItemPropertiesAction action);
  static void SetItemProperty(ICharacterStats* character, const StatDecorator& stat, SetItemPropertiesAction action);
  static float GetMultiplier(SetItemPropertiesAction action);
};

}  // namespace Framework::Inventory
