#pragma once

#include "game/inventory/slots/item_collection_slot.h"

namespace Framework::Inventory {

// Shows an item of a recipe or a list. It can't be taken or dragged; the list around it moves instead.
class ItemCollectionSlotUIStatic : public ItemCollectionSlotUI {
 public:
  Ref<Image> amountBg;
  Ref<Object> highlight;  // an animation
  Ref<Image> tierImg;
  Ref<Label> tierText;
  Ref<Image> tierIcon;
  Ref<Image> questIcon;

  void Repaint() override;
  void RepaintCooldown() override {}
  bool CheckMobileInput(MobileUIActions tap, EventType eventUsed, const PointerEvent& eventData) override;

  void onStart() override;
  void onDragStart(PointerEvent& event) override;
  void onDrag(PointerEvent& event) override;
  void onDragEnd(PointerEvent& event) override;

  FIELDS(amountBg, highlight, tierImg, tierText, tierIcon, questIcon)
};

}  // namespace Framework::Inventory

namespace Corvane::Inventory {

// The same where wear counts: things in a repair kit, and lists of what somebody has.
class ItemCollectionSlotStatic : public Framework::Inventory::ItemCollectionSlotUIStatic {
 public:
  Ref<Button> button;
  Ref<Label> description;
  Ref<Slider> sliderDurability;
  bool hideSliderWhenFull = true;

  void Repaint() override;

  FIELDS(button, description, sliderDurability, hideSliderWhenFull)
};

}  // namespace Corvane::Inventory
