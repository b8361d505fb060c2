#pragma once

#include "engine/widgets/image.h"
#include "game/inventory/slots/inventory_ui_drag_utility.h"

namespace Framework::Inventory {
class EquippableSlot;
class InventoryItemBase;
}  // namespace Framework::Inventory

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
  using Slot = Framework::Inventory::ItemCollectionSlotUI;

  using Item = Framework::Inventory::InventoryItemBase;

  bool isPlaceFor(Item& item, const Model& model) const;
  void OnStartDragging(const Model& model, Slot* dragging, const PointerEvent& eventData);
  void OnEndDragging(const Model& model, Slot* dragging, const PointerEvent& eventData);

  Ref<Slot> slot;
  Ref<Framework::Inventory::EquippableSlot> equippableSlot;
};

}  // namespace Corvane::Inventory
