/*
 * Runs the dragging of an item from slot to slot. At the start the best fitting handler is chosen,
 * a copy of the slot is hung at the pointer and the handler notes the start in its model; later
 * calls move the copy and finally note the target. Each stage fires an event with that model, on
 * which other code can act. The state is shared by all slots, so one drag runs at a time, and a
 * move or an end before the first successful start returns null.
 */
#include "game/inventory/slots/inventory_ui_drag_utility.h"

#include <algorithm>

#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "engine/platform/input.h"
#include "engine/widgets/canvas.h"
#include "engine/widgets/widget_group.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/slots/inventory_action_input.h"
#include "game/inventory/slots/item_collection_slot_ui.h"

namespace Framework::Inventory::UI {

namespace {

// The item hangs a little larger above everything, so that the finger does not hide it.
constexpr float kDraggedSize = 1.12f;
constexpr float kShade = 0.25f;
constexpr const char* kDraggedPlate = "slot_dragged";

// The handlers are created once and reused, so a model returned from a drag stays readable until
// its handler begins the next one.
struct State {
  Ref<ItemCollectionSlotUI> origin;
  std::vector<std::shared_ptr<DragHandlerBase>> dragHandlers;
  std::shared_ptr<DragHandlerBase> currentDragHandler;
  InventoryUIDragUtility::Drag started, dragged, ended;
};
PerRun<State> state;

const std::vector<std::shared_ptr<DragHandlerBase>>& handlers() {
  if (state.dragHandlers.empty()) {
    state.dragHandlers = {std::make_shared<StandardSlotDragHandler>(), std::make_shared<UnstackSlotDragHandler>(),
                          std::make_shared<MobileSlotDragHandler>()};
  }
  return state.dragHandlers;
}

// The item is with the finger now; where it lay it only leaves a shade.
void shade(ItemCollectionSlotUI* slot, bool shaded) {
  if (slot && slot->icon) slot->icon->setAlpha(shaded ? kShade : 1);
}

void moveTo(ItemCollectionSlotUI& dragged, Vector2 position) {
  // Only x and y follow the pointer; z stays as it was.
  dragged.object().setPosition({position.x, position.y, dragged.object().position().z});
}

}  // namespace

UIDragModel& DragHandlerBase::OnBeginDrag(ItemCollectionSlotUI& wrapperToDrag, const PointerEvent& eventData) {
  currentlyDragging = &wrapperToDrag;
  dragModel.Reset();
  // Index and collection are read from the copy, so CreateDragObject has to set them before this
  // runs.
  dragModel.startIndex = static_cast<int>(wrapperToDrag.index());
  dragModel.startItemCollection = wrapperToDrag.itemCollection();
  moveTo(wrapperToDrag, eventData.position);
  return dragModel;
}

UIDragModel& DragHandlerBase::OnDrag(const PointerEvent& eventData) {
  if (currentlyDragging) moveTo(*currentlyDragging, eventData.position);
  return dragModel;
}

UIDragModel& DragHandlerBase::OnEndDrag(ItemCollectionSlotUI* currentlyHoveringWrapper, const PointerEvent&) {
  if (!currentlyDragging) return dragModel;
  // Without a slot under the pointer the end fields keep what Reset() gave them, which is how a
  // drop outside any slot can be told.
  if (currentlyHoveringWrapper) {
    dragModel.endIndex = static_cast<int>(currentlyHoveringWrapper->index());
    dragModel.endItemCollection = currentlyHoveringWrapper->itemCollection();
  }
  destroyNow(&currentlyDragging->object());
  currentlyDragging = nullptr;
  return dragModel;
}

bool StandardSlotDragHandler::CanUse(const ItemCollectionSlotUI&, const PointerEvent& eventData) const {
  return eventData.button == MouseButton::Left;
}

bool UnstackSlotDragHandler::CanUse(const ItemCollectionSlotUI&, const PointerEvent& eventData) const {
  // The phase is left open with All, so only the button, key or gesture settings count.
  return InventorySettingsManager::database().unstackKeys.AllPressed(&eventData, EventType::All);
}

bool MobileSlotDragHandler::CanUse(const ItemCollectionSlotUI&, const PointerEvent& eventData) const {
  // A finger has to be down on a touch screen; pointers with a negative number are turned away.
  return input().isTouchScreen() && eventData.pointer >= 0 && !input().touches().empty();
}

InventoryUIDragUtility::Drag& InventoryUIDragUtility::OnStartDragging() {
  return state.started;
}

InventoryUIDragUtility::Drag& InventoryUIDragUtility::OnDragging() {
  return state.dragged;
}

InventoryUIDragUtility::Drag& InventoryUIDragUtility::OnEndDragging() {
  return state.ended;
}

ItemCollectionSlotUI* InventoryUIDragUtility::draggingItem() {
  return state.currentDragHandler ? state.currentDragHandler->currentlyDragging.get() : nullptr;
}

bool InventoryUIDragUtility::isDraggedFrom(const ItemCollectionSlotUI& slot) {
  return isDraggingItem() && state.origin == &slot;
}

DragHandlerBase* InventoryUIDragUtility::FindBestDragHandler(const ItemCollectionSlotUI& wrapper,
                                                             const PointerEvent& eventData) {
  DragHandlerBase* best = nullptr;
  for (const auto& handler : handlers()) {
    // On equal priority the handler that stands earlier in the list wins, because only a higher
    // one replaces it.
    if (handler->CanUse(wrapper, eventData) && (!best || handler->priority > best->priority)) best = handler.get();
  }
  return best;
}

// The slot has to hold an item and InventoryManager::instance has to exist, since both are used
// without a check.
ItemCollectionSlotUI& InventoryUIDragUtility::CreateDragObject(ItemCollectionSlotUI& from) {
  const Vector2 size = from.object().find<Rectangle>()->size();
  // At least 1, because the width is divided by it below.
  const uint32_t columns = std::max(from.item()->layoutSizeCols, 1u);
  ItemCollectionSlotUI& copy = instantiate(from, InventoryManager::instance->uiRoot);
  copy.useCustomUpdate = false;
  copy.SetIndex(from.index());
  copy.SetItemCollection(from.itemCollection());
  copy.SetItem(from.item());
  copy.Repaint();

  // The finger holds the first cell of a big item.
  Rectangle& rectangle = needRectangle(copy.object());
  const float half = size.x / static_cast<float>(columns) / 2;
  rectangle.setAnchor({0.5f, 0.5f});
  // Puts the pivot in the middle of the upper left cell. A 2 by 2 item of 200 by 200 has half =
  // 200 / 2 / 2 = 50, so the pivot is (0.25, 0.75).
  rectangle.setPivot({half / size.x, 1 - half / size.y});
  rectangle.setSize(size);
  copy.object().setLocalScale(kOne * kDraggedSize);

  auto* group = copy.object().find<WidgetGroup>();
  if (!group) group = &copy.object().add<WidgetGroup>();
  group->setInteractive(false);
  // The copy hangs right under the pointer; if it took the pointer, it would hide the slot below
  // that is to become the target.
  group->setTakesPointer(false);
  if (auto* plate = copy.object().find<Image>()) plate->setSprite(kDraggedPlate);
  return copy;
}

UIDragModel* InventoryUIDragUtility::OnBeginDrag(ItemCollectionSlotUI& originalWrapper, const PointerEvent& eventData) {
  if (isDraggingItem()) {
    logWarning("Item still attached to cursor, can only drag one item at a time");
    return nullptr;
  }
  const DragHandlerBase* best = FindBestDragHandler(originalWrapper, eventData);
  // Looks up the shared pointer that belongs to the raw one, so that the state can share
  // ownership. If no handler fits, best is null, nothing is found and no drag starts.
  const auto found =
      std::find_if(handlers().begin(), handlers().end(), [&](const auto& one) { return one.get() == best; });
  if (found == handlers().end()) return nullptr;
  state.currentDragHandler = *found;
  ItemCollectionSlotUI& copy = CreateDragObject(originalWrapper);
  UIDragModel& model = state.currentDragHandler->OnBeginDrag(copy, eventData);
  // Set before the event fires, so that listeners can already ask isDraggedFrom().
  state.origin = &originalWrapper;
  // Faded only after the copy is made, so that the copy is taken from a slot at full strength.
  shade(&originalWrapper, true);
  state.started(model, &copy, eventData);
  return &model;
}

UIDragModel* InventoryUIDragUtility::OnDrag(const PointerEvent& eventData) {
  if (!state.currentDragHandler) return nullptr;
  UIDragModel& model = state.currentDragHandler->OnDrag(eventData);
  state.dragged(model, draggingItem(), eventData);
  return &model;
}

UIDragModel* InventoryUIDragUtility::OnEndDrag(const PointerEvent& eventData) {
  if (!state.currentDragHandler) return nullptr;
  shade(state.origin, false);
  // The handler destroys the copy here, so draggingItem() is null for the listeners below; they
  // have to work from the model.
  UIDragModel& model = state.currentDragHandler->OnEndDrag(InventoryUIUtility::currentlyHoveringSlot(), eventData);
  state.ended(model, draggingItem(), eventData);
  return &model;
}

ItemCollectionSlotUI* InventoryUIUtility::currentlyHoveringSlot() {
  return ItemCollectionSlotUI::currentlyHoveringSlot;
}

Vector2 InventoryUIUtility::mouseOrTouchPosition() {
  const auto& touches = input().touches();
  // On a touch screen the first finger counts; with none down, the mouse position is used.
  return input().isTouchScreen() && !touches.empty() ? touches.front().position : input().mousePosition();
}

ItemCollectionSlotUI* InventoryUIUtility::SlotAt(Vector2 position) {
  // Takes the first widget at this point that belongs to a slot, so hitting an icon or another
  // part inside a slot is enough. Null if there is none.
  for (const Widget* widget : widgetsAt(position)) {
    if (auto* slot = widget->object().findAbove<ItemCollectionSlotUI>()) return slot;
  }
  return nullptr;
}

}  // namespace Framework::Inventory::UI
