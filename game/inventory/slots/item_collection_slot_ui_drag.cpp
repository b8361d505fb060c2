#include <cmath>

#include "engine/core/log.h"
#include "engine/platform/input.h"
#include "engine/widgets/controls/scroll_view.h"
#include "engine/widgets/rectangle.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/items/equippable_inventory_item.h"
#include "game/inventory/slots/slot_drag.h"
#include "game/ui/helpers/tap_sounds.h"

// Dragging an item from one slot to another.

namespace Framework::Inventory {

using Corvane::Inventory::kBagCollection;
using UI::InventoryUIDragUtility;
using UI::InventoryUIUtility;
using UI::UIDragModel;

namespace {

// A finger that wipes up or down a list with more rows than it shows means the rows, or those below a full bag could
// not be reached. To lift a thing it begins sideways.
bool isMeantForList(const ItemCollectionSlotUI& slot, const PointerEvent& event) {
  const Vector2 way = event.position - event.pressPosition;
  if (!input().isTouchScreen() || std::abs(way.x) >= std::abs(way.y)) return false;
  const auto* list = slot.object().findAbove<ScrollView>();
  return list && list->vertical && list->content && list->viewport &&
         list->content->worldArea().size().y > list->viewport->worldArea().size().y;
}

}  // namespace

bool ItemCollectionSlotUI::canDrag() const {
  // What hangs on the finger may have been used up or sorted away meanwhile, and something else lie here.
  const bool isExchanged =
      InventoryUIDragUtility::isDraggedFrom(*this) && InventoryUIDragUtility::draggingItem()->item() != item();
  return itemCollection() && item() && !isExchanged && itemCollection()->canDragInCollection;
}

void ItemCollectionSlotUI::passDragTo(ScrollView* view, void (PointerListener::*notice)(PointerEvent&),
                                      PointerEvent& event) {
  if (view) (view->*notice)(event);
}

void ItemCollectionSlotUI::onDragStart(PointerEvent& event) {
  passDragTo(scrollRect, &PointerListener::onDragStart, event);
  // What can't be dragged leaves the finger to the list around it.
  if (!canDrag() || isMeantForList(*this, event)) return event.pass();
  InventoryUIDragUtility::OnBeginDrag(*this, event);
}

void ItemCollectionSlotUI::onDrag(PointerEvent& event) {
  passDragTo(scrollRect, &PointerListener::onDrag, event);
  if (canDrag()) InventoryUIDragUtility::OnDrag(event);
}

void ItemCollectionSlotUI::onDragEnd(PointerEvent& event) {
  passDragTo(scrollRect, &PointerListener::onDragEnd, event);
  frameworkEndDrag(event);
}

void ItemCollectionSlotUI::frameworkEndDrag(PointerEvent& event) {
  if (!canDrag()) {
    // The item went while it was dragged; its copy must not stay behind.
    if (InventoryUIDragUtility::isDraggingItem()) InventoryUIDragUtility::OnEndDrag(event);
    return;
  }
  UIDragModel* ended = InventoryUIDragUtility::OnEndDrag(event);
  if (!ended) return;
  UIDragModel model = *ended;
  const ItemCollectionSlotUI* target = InventoryUIUtility::SlotAt(event.position);
  model.endItemCollection = target ? target->itemCollection() : nullptr;
  model.endIndex = target ? static_cast<int>(target->index()) : -1;
  if (!model.endOnSlot()) return endDragOutside(model);

  moveWithinItself(model, event);
  const auto start = static_cast<uint32_t>(model.startIndex), end = static_cast<uint32_t>(model.endIndex);
  ItemCollectionBase& from = *model.startItemCollection;
  ItemCollectionBase& to = *model.endItemCollection;
  const InventorySettingsDatabase& settings = InventorySettingsManager::database();
  if (settings.useUnstackDrag && !to.useReferences && to.canUnstackItemsInCollection &&
      settings.unstackKeys.AllPressed(&event, EventType::All)) {
    return TriggerUnstack(&to, model.endIndex);
  }

  const InventoryItemBase* there = to.itemAt(end);
  const bool isBig = item()->layoutSize() >= 2;
  if (from.SwapOrMerge(start, &to, end, true)) return TapSounds::accept();
  // A big item may have been dropped with its end on the free slot.
  if (isBig && to.collectionName == kBagCollection && !there && end >= 1 && !to.itemAt(end - 1) &&
      from.SwapOrMerge(start, &to, end - 1, true)) {
    return TapSounds::accept();
  }
  if (exchangeEquipment(model)) return TapSounds::accept();
  if (&from != &to || start != end) TapSounds::refuse();
}

void ItemCollectionSlotUI::endDragOutside(const UIDragModel& model) {
  if (model.startItemCollection->useReferences) {
    model.startItemCollection->SetItem(static_cast<uint32_t>(model.startIndex), nullptr, true);
  } else if (widgetsAt(InventoryUIUtility::mouseOrTouchPosition()).empty()) {
    TriggerDrop(true);
  }
}

// A big item that is moved by less than its own size ends on itself: what counts is how many cells it was moved.
void ItemCollectionSlotUI::moveWithinItself(UIDragModel& model, const PointerEvent& event) const {
  const ItemCollectionBase& to = *model.endItemCollection;
  if (to.itemAt(static_cast<uint32_t>(model.endIndex)) != item() || item()->layoutSize() < 2) return;
  const Vector2 size = screenSpaceRect().size();
  const Vector2 cell{size.x / static_cast<float>(item()->layoutSizeCols),
                     size.y / static_cast<float>(item()->layoutSizeRows)};
  const Vector2 moved = event.position - event.pressPosition;
  const int right = static_cast<int>(std::nearbyint(moved.x / cell.x)),
            down = static_cast<int>(std::nearbyint(-moved.y / cell.y));
  const int end = model.endIndex + right + static_cast<int>(to.colsCount()) * down;
  model.endIndex = clamp(end, 0, static_cast<int>(to.collectionSize()) - 1);
}

// Where two things to wear can't change places directly, the one that has to go passes through the bag.
bool ItemCollectionSlotUI::exchangeEquipment(const UIDragModel& model) {
  const auto start = static_cast<uint32_t>(model.startIndex), end = static_cast<uint32_t>(model.endIndex);
  ItemCollectionBase& from = *model.startItemCollection;
  ItemCollectionBase& to = *model.endItemCollection;
  auto* moved = dynamic_cast<EquippableInventoryItem*>(from.itemAt(start));
  auto* there = dynamic_cast<EquippableInventoryItem*>(to.itemAt(end));
  if (!moved || !there || moved == there || moved->equipmentType != there->equipmentType) return false;

  const bool fromBag = from.collectionName == kBagCollection, toBag = to.collectionName == kBagCollection;
  if (fromBag == toBag) return false;
  if (fromBag) return InventoryManager::AddItemAndRemove(there) && from.SwapOrMerge(start, &to, end, true);
  return InventoryManager::AddItemAndRemove(moved) && to.SwapOrMerge(end, &from, start, true);
}

}  // namespace Framework::Inventory
