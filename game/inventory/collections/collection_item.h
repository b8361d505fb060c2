#pragma once

#include <cstdint>

#include "game/core/names/short_names.h"

namespace Framework::Inventory {

// One place of a collection. Windows show it as a widget; a collection that nobody sees has plain ones.
class ICollectionItem {
 public:
  virtual ~ICollectionItem() = default;

  virtual InventoryItemBase* item() const = 0;
  virtual void SetItem(InventoryItemBase* item) = 0;
  virtual ItemCollectionBase* itemCollection() const = 0;
  virtual void SetItemCollection(ItemCollectionBase* collection) = 0;
  virtual uint32_t index() const = 0;
  virtual void SetIndex(uint32_t index) = 0;

  virtual void TriggerContextMenu() {}
  virtual void TriggerUnstack(ItemCollectionBase* toCollection, int toIndex = -1) { (void)toCollection, (void)toIndex; }
  virtual void TriggerDrop(bool useRaycast) { (void)useRaycast; }
  virtual void TriggerUse() {}
  virtual void Repaint() {}
  virtual void Select() {}
};

}  // namespace Framework::Inventory
