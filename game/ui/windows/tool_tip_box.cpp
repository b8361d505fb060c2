/*
 * Opens one shared box with a stat's explanation after a long press, and closes it some seconds
 * after the release. The press starts a clock, the frames compare it with the threshold, and the
 * box is then filled, laid out and moved clear of the row. The release starts a countdown in the
 * late frames that ends in hiding the box.
 */
#include "game/ui/windows/tool_tip_box.h"

#include "engine/platform/window.h"
#include "game/core/if_present.h"
#include "game/core/windows/ui_window.h"
#include "game/inventory/slots/inventory_ui_drag_utility.h"
#include "game/inventory/windows/info_box_ui.h"
#include "game/inventory/windows/stat_row_ui.h"

REGISTER(Corvane::Inventory::ToolTipBox)
REGISTER(Corvane::Inventory::ObjectLongPress)

namespace Corvane::Inventory {

using Framework::General::UI::windowOf;

namespace {

constexpr Vector2 kBesideFinger{-80, 30};

// Above the value that it explains, or below where there is no room.
void standClearOf(Rectangle& tip, const Area& value) {
  // With a window 1080 high and a tip 100 high, a value whose top is at 530 gets the tip's lower
  // edge at 530. With its top at 1000 the tip would reach 1100, so the tip's upper edge goes to
  // the value's bottom instead.
  const Area now = tip.worldArea();
  const bool fitsAbove = value.high.y + now.size().y <= windowSize().y;
  const float by = fitsAbove ? value.high.y - now.low.y : value.low.y - now.high.y;
  tip.object().setPosition(tip.object().position() + Vector3{0, by, 0});
}

}  // namespace

void ToolTipBox::onCreate() {
  Instance = this;
}

void ToolTipBox::Show(Vector3, const std::string& title, const std::string& description) {
  showText(uiTitle, title);
  showText(uiDescription, description);
  windowOf(*this)->Show();
  // The placing works on the box's rectangle, so the layout has to take in the new texts first.
  layoutNow(object());
  Framework::Inventory::placeBesidePointer(
      needRectangle(object()), Framework::Inventory::UI::InventoryUIUtility::mouseOrTouchPosition(), kBesideFinger);
  if (infoBoxClose) infoBoxClose->Show();
}

void ToolTipBox::Hide() {
  windowOf(*this)->Hide();
  if (infoBoxClose) infoBoxClose->Hide();
}

void ObjectLongPress::onPress(PointerEvent& event) {
  delayTimer = false;
  timePressStarted = time().realNow();
  isPointerDown = true;
  longPressTriggered = false;
  infoBoxPos = {event.position.x, event.position.y, 0};
}

void ObjectLongPress::onFrame() {
  if (!isPointerDown || longPressTriggered || time().realNow() - timePressStarted <= DURATION_THRESHOLD) return;
  // Set before the row is looked for, so a press that finds no row or no box does not search again
  // in each frame.
  longPressTriggered = true;
  const auto* row = object().findAbove<Framework::Inventory::UI::StatRowUI>();
  if (!row || !ToolTipBox::Instance) return;
  ToolTipBox::Instance->Show(infoBoxPos, "", row->statToolTip());
  standClearOf(needRectangle(ToolTipBox::Instance->object()), needRectangle(row->object()).worldArea());
}

void ObjectLongPress::onRelease(PointerEvent&) {
  isPointerDown = false;
  delayTimer = true;
  counter = TIMER_SHOW;
}

void ObjectLongPress::onLateFrame() {
  if (!delayTimer) return;
  counter -= time().realDelta();
  if (counter < 0) endTip();
}

void ObjectLongPress::endTip() {
  isPointerDown = delayTimer = false;
  // The flag is cleared while it is read, so a second call, as when onDisable follows the
  // countdown, does not hide the shared box again.
  if (std::exchange(longPressTriggered, false) && ToolTipBox::Instance) ToolTipBox::Instance->Hide();
}

}  // namespace Corvane::Inventory
