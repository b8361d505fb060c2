#pragma once

#include <memory>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/per_run.h"
#include "engine/maths/vector2.h"
#include "game/core/names/short_names.h"

struct PointerEvent;

namespace Framework::Inventory::UI {

// One drag of an item: from where to where.
struct UIDragModel {
  int startIndex = -1;
  Ref<ItemCollectionBase> startItemCollection;
  int endIndex = -1;
  Ref<ItemCollectionBase> endItemCollection;

  bool endOnSlot() const { return endItemCollection; }
  void Reset() { *this = {}; }
};

// A way of dragging. Of those that fit the pointer the one with the highest priority is used.
class DragHandlerBase {
 public:
  explicit DragHandlerBase(int priority) : priority(priority) {}
  virtual ~DragHandlerBase() = default;

  const int priority;
  Ref<ItemCollectionSlotUI> currentlyDragging;  // the copy under the finger
  UIDragModel dragModel;

  virtual bool CanUse(const ItemCollectionSlotUI& wrapper, const PointerEvent& eventData) const = 0;
  virtual UIDragModel& OnBeginDrag(ItemCollectionSlotUI& wrapperToDrag, const PointerEvent& eventData);
  virtual UIDragModel& OnDrag(const PointerEvent& eventData);
  virtual UIDragModel& OnEndDrag(ItemCollectionSlotUI* currentlyHoveringWrapper, const PointerEvent& eventData);
};

// Drags a stack with the left button of the mouse.
class StandardSlotDragHandler : public DragHandlerBase {
 public:
  StandardSlotDragHandler() : DragHandlerBase(0) {}
  bool CanUse(const ItemCollectionSlotUI& wrapper, const PointerEvent& eventData) const override;
};

// Takes part of a stack along.
class UnstackSlotDragHandler : public DragHandlerBase {
 public:
  UnstackSlotDragHandler() : DragHandlerBase(10) {}
  bool CanUse(const ItemCollectionSlotUI& wrapper, const PointerEvent& eventData) const override;
};

// Drags a stack with a finger.
class MobileSlotDragHandler : public DragHandlerBase {
 public:
  MobileSlotDragHandler() : DragHandlerBase(20) {}
  bool CanUse(const ItemCollectionSlotUI& wrapper, const PointerEvent& eventData) const override;
};

// The item that hangs on the finger, and everybody who wants to know of it.
class InventoryUIDragUtility {
 public:
  using Drag = Event<const UIDragModel&, ItemCollectionSlotUI*, const PointerEvent&>;
  static Drag& OnStartDragging();
  static Drag& OnDragging();
  static Drag& OnEndDragging();

  static ItemCollectionSlotUI* draggingItem();
  static bool isDraggingItem() { return draggingItem(); }
  static bool isDraggedFrom(const ItemCollectionSlotUI& slot);

  static UIDragModel* OnBeginDrag(ItemCollectionSlotUI& originalWrapper, const PointerEvent& eventData);
  static UIDragModel* OnDrag(const PointerEvent& eventData);
  // May be called again for the same drag, and answers the same then.
  static UIDragModel* OnEndDrag(const PointerEvent& eventData);
  static DragHandlerBase* FindBestDragHandler(const ItemCollectionSlotUI& wrapper, const PointerEvent& eventData);
  static ItemCollectionSlotUI& CreateDragObject(ItemCollectionSlotUI& from);
};

// Where the player points, and at which slot.
class InventoryUIUtility {
 public:
  static ItemCollectionSlotUI* currentlyHoveringSlot();
  static Vector2 mouseOrTouchPosition();
  // The slot that lies under a point of the screen, or none.
  static ItemCollectionSlotUI* SlotAt(Vector2 position);
};

}  // namespace Framework::Inventory::UI
