#pragma once

#include "engine/widgets/image.h"
#include "game/core/names/short_names.h"
#include "game/inventory/slots/inventory_ui_drag_utility.h"

namespace Corvane::Inventory {

// Lights up around a slot while something is dragged out of another collection that would find room there.
class DraggingBorder : public Component {
 public:
  Ref<Image> border;

  virtual void SetBorderValues();
  virtual void RemoveBorderValues();

  void onStart() override;

  FIELDS(border)

 private:
  using Model = Framework::Inventory::UI::UIDragModel;
  using Slot = ItemCollectionSlotUI;

  using Item = InventoryItemBase;

  bool isPlaceFor(Item& item, const Model& model) const;
  void OnStartDragging(const Model& model, Slot* dragging, const PointerEvent& eventData);
  void OnEndDragging(const Model& model, Slot* dragging, const PointerEvent& eventData);

  Ref<Slot> slot;
  Ref<EquippableSlot> equippableSlot;
};

}  // namespace Corvane::Inventory
