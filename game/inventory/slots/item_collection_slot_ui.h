#pragma once

#include "engine/widgets/controls/pointer.h"
#include "game/core/names/short_names.h"
#include "game/inventory/collections/item_collection_base.h"
#include "game/inventory/slots/inventory_action_input.h"
#include "game/inventory/slots/inventory_ui_drag_utility.h"
#include "game/ui/windows/ui_show_value.h"

class ScrollView;

namespace Framework::Inventory {

// A cell on the screen that shows one place of a collection.
class ItemCollectionSlotUIBase : public Component, public ICollectionItem {
 public:
  InventoryItemBase* item() const override { return item_; }
  void SetItem(InventoryItemBase* item) override { item_ = item; }
  uint32_t index() const override { return index_; }
  void SetIndex(uint32_t index) override { index_ = index; }
  ItemCollectionBase* itemCollection() const override { return itemCollection_; }
  void SetItemCollection(ItemCollectionBase* collection) override { itemCollection_ = collection; }
  // Empty again, for lists that use their slots several times.
  virtual void ResetStateForPool();

 private:
  Ref<InventoryItemBase> item_;
  uint32_t index_ = 0;
  Ref<ItemCollectionBase> itemCollection_;
};

// Shows an item with its amount, and turns taps, long presses and drags into what is done with it.
class ItemCollectionSlotUI : public ItemCollectionSlotUIBase, public PointerListener {
 public:
  static inline PerRun<Ref<ItemCollectionSlotUI>> currentlyHoveringSlot;
  static inline PerRun<Ref<ItemCollectionSlotUI>> pointerDownOnUIElement;  // where the press began

  Ref<Label> amountText;
  Ref<Label> itemName;
  Ref<Image> icon;
  UI::UIShowValue cooldownVisualizer;
  bool disableIconWhenEmpty = false;
  Ref<Object> modificationsParent;  // a row of marks, one for each part that a weapon can take
  Ref<Slider> sliderRepair;
  Ref<Object> brokenObject;
  Ref<ScrollView> scrollRect;  // moves along with a drag
  bool useCustomUpdate = true;

  virtual bool isEmpty() const { return !item(); }
  virtual Area screenSpaceRect() const;

  void Repaint() override;
  virtual void RepaintCooldown();
  void RepaintModifications();

  void TriggerUse() override;
  void TriggerUnstack(ItemCollectionBase* toCollection, int toIndex = -1) override;
  void TriggerDrop(bool useRaycast) override;
  void TriggerContextMenu() override;
  void Select() override;

  // What a gesture asks for; true when it was something.
  virtual bool CheckMobileInput(MobileUIActions tap, EventType eventUsed, const PointerEvent& eventData);
  virtual bool OnTap(const PointerEvent& eventData, EventType eventUsed);
  virtual bool OnDoubleTap(const PointerEvent& eventData, EventType eventUsed);
  virtual bool OnLongTap(const PointerEvent& eventData, EventType eventUsed);
  bool isPressingButton() const { return pointerDownOnUIElement; }
  bool isLongPress() const;
  bool isDoubleTap() const;

  void onCreate() override;
  void onStart() override;
  void onEnable() override;
  void onDisable() override;
  void onPointerEnter(PointerEvent& event) override;
  void onPointerLeave(PointerEvent& event) override;
  void onPress(PointerEvent& event) override;
  void onRelease(PointerEvent& event) override;
  void onDragStart(PointerEvent& event) override;
  void onDrag(PointerEvent& event) override;
  void onDragEnd(PointerEvent& event) override;

  FIELDS(amountText, itemName, icon, cooldownVisualizer, disableIconWhenEmpty, modificationsParent, sliderRepair,
         brokenObject, useCustomUpdate)

 protected:
  virtual void CustomUpdate();
  bool canDrag() const;
  // What a drag does where no window has rules of its own.
  void frameworkEndDrag(PointerEvent& event);
  void moveWithinItself(UI::UIDragModel& model, const PointerEvent& event) const;
  void passDragTo(ScrollView* view, void (PointerListener::*notice)(PointerEvent&), PointerEvent& event);

  void showAmount();
  std::string _startIcon;

  static void SetActive(Component* widget, bool on);
  static void SetActive(Object* widget, bool on);
  template <class T>
  static void SetActive(const Ref<T>& widget, bool on) {
    SetActive(widget.get(), on);
  }

 private:
  Routine customUpdates();
  bool asksForContextMenu(EventType phase, const PointerEvent& event) const;
  void Unstack(ItemCollectionBase* toCollection, int toIndex, uint32_t amount);
  void endDragOutside(const UI::UIDragModel& model);
  bool exchangeEquipment(const UI::UIDragModel& model);

  static inline PerRun<double> lastDownTime;
};

}  // namespace Framework::Inventory
