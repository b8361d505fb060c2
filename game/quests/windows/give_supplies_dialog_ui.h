#pragma once

#include "engine/maths/colour.h"
#include "engine/widgets/component_pool.h"
#include "game/core/names/short_names.h"
#include "game/inventory/items/inventory_item_base.h"

class Item;

// Shows one thing that somebody asks for, with how many of it the survivor has.
class GiveSuppliesDialogUI : public Component {
 public:
  void Show(uint32_t itemId, uint32_t count);

  Ref<Item> rowTemplate;
  Ref<Object> container;
  Colour itemsAvailableColor{1, 1, 1, 1};
  Colour itemsNotAvailableColor{1, 0, 0, 1};
  ItemAmountRow item;

  FIELDS(rowTemplate, container, itemsAvailableColor, itemsNotAvailableColor)

 private:
  ComponentPool<Item> RequiredItemsPool;
};
