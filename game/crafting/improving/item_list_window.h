#pragma once

#include <functional>

#include "engine/widgets/component_pool.h"
#include "game/core/names/short_names.h"
#include "game/inventory/collections/item_collection_base.h"
#include "game/inventory/slots/item_collection_slot_static.h"

namespace Corvane::Inventory {

// A window that lists things which lie elsewhere: what the survivor carries, to choose from, or what something needs.
// Its entries are copies of the `slotTemplate` below the `container`.
class ItemListWindow : public ItemCollectionBase {
 public:
  using Thing = InventoryItemBase;

  Ref<Thing> currentItem;
  Colour itemsAvailableColor{1, 1, 1, 1};
  Colour itemsNotAvailableColor{1, 0, 0, 1};

  UIWindow* window() const;
  // In the bag, on his body and in his pockets, in that order.
  static Items carried(const std::function<bool(const Thing&)>& suits);

  void onCreate() override;

  FIELDS(itemsAvailableColor, itemsNotAvailableColor)

 protected:
  virtual void OnWindowShown() = 0;

  void listToChoose(const Items& things, std::function<void(Thing&)> tapped);
  void mark(const std::function<bool(const Thing&)>& isChosen);
  void listNeeds(const Rows& needs, const std::function<uint32_t(uint32_t id)>& owned);

 private:
  ComponentPool<ItemCollectionSlotStatic> entries_;
};

}  // namespace Corvane::Inventory
