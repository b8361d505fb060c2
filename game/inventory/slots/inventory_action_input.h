#pragma once

#include "engine/content/asset.h"
#include "engine/core/enumeration.h"
#include "engine/platform/input.h"

struct PointerEvent;

namespace Framework::Inventory {

// What a finger did on a slot.
ENUM(MobileUIActions, LongTap, DoubleTap, SingleTap, None)

// The phase of a press in which something is asked for.
ENUM(EventType, OnPointerUp, OnPointerDown, None, All)

// One thing that can be asked of a slot, and how: by a gesture of the finger, or by a button of the mouse, if need be
// with a key held down.
struct InventoryActionInput {
  EventType eventType = EventType::OnPointerUp;
  MouseButton button = MouseButton::Left;
  Key keyCode = Key::None;
  bool alwaysTriggerMobileActions = false;  // gestures count for the mouse too
  MobileUIActions mobileAction = MobileUIActions::None;

  bool AllPressed(MobileUIActions actionPerformed, EventType eventUsed, const PointerEvent* data) const;
  bool AllPressed(const PointerEvent* data, EventType eventUsed) const {
    return AllPressed(MobileUIActions::None, eventUsed, data);
  }
  bool FitsButton(const PointerEvent* data) const;

  FIELDS(eventType, button, keyCode, alwaysTriggerMobileActions, mobileAction)
};

// How item slots answer; content/inventory/settings.json has it.
class InventorySettingsDatabase : public Asset {
 public:
  bool useContextMenu = false;
  bool useUnstackClick = false;
  bool useUnstackDrag = true;
  bool useUnstackDialog = true;
  bool showConfirmationDialogWhenDroppingItem = true;
  InventoryActionInput unstackKeys;
  InventoryActionInput useItemKeys;
  InventoryActionInput triggerContextMenuKeys;
  float mobileLongPressTime = 0.5f;
  float mobileDoubleTapTime = 0.3f;

  FIELDS(useContextMenu, useUnstackClick, useUnstackDrag, useUnstackDialog, showConfirmationDialogWhenDroppingItem,
         unstackKeys, useItemKeys, triggerContextMenuKeys, mobileLongPressTime, mobileDoubleTapTime)
};

// The way to the one set of settings for slots and their windows.
class InventorySettingsManager {
 public:
  static InventorySettingsDatabase& database();
};

}  // namespace Framework::Inventory
