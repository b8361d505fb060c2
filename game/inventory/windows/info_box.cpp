/*
 * Shows the details of an item in a floating box that closes itself after a few seconds.
 * HandleInfoBox turns away slots of ignored collections and passes the rest to HandleInfoBox2. The
 * preview paints on its own, but both ways end in Show, which resets two counters. onLateFrame
 * uses one to place the box in its first frames and the other to time its end.
 */
#include "game/inventory/windows/info_box.h"

#include <algorithm>

#include "engine/core/run.h"
#include "engine/localisation/localisation.h"
#include "engine/widgets/canvas.h"
#include "game/core/windows/ui_window.h"
#include "game/inventory/slots/item_collection_slot_ui.h"

REGISTER(Corvane::Inventory::InfoBox)

namespace Corvane::Inventory {

using Framework::Inventory::UI::InventoryUIUtility;

namespace {

constexpr int kFramesToPlace = 3;  // its size is only known when its rows have been laid out
constexpr std::string_view kBullet = "* ";

// Its rows have frames of their own, and need no other mark.
Framework::Inventory::InventoryItemBase::InfoRows withoutBullets(
    Framework::Inventory::InventoryItemBase::InfoRows rows) {
  for (auto& group : rows) {
    for (auto& row : group) {
      if (row.title.starts_with(kBullet)) row.title.erase(0, kBullet.size());
    }
  }
  return rows;
}

}  // namespace

void InfoBox::onCreate() {
  Instance = this;
  RaiseCanvas(object(), SORTING_ORDER_INFOBOX, false);
  if (!infoBoxClose) return;
  RaiseCanvas(infoBoxClose->object(), SORTING_ORDER_INFOBOX - 1, true);
  // The back key hides only the window, and what lies behind it would swallow the next tap.
  window().OnHide.add(this, [this] { infoBoxClose->Hide(); });
}

void InfoBox::RaiseCanvas(Object& go, int sortingOrder, bool withRaycaster) {
  auto* canvas = go.find<Canvas>();
  // A canvas made here starts without taking the pointer. One that was already there keeps its
  // setting, unless withRaycaster turns it on.
  if (!canvas) {
    canvas = &go.add<Canvas>();
    canvas->setTakesPointer(false);
  }
  canvas->setHasOwnOrder(true);
  canvas->setOrder(sortingOrder);
  if (withRaycaster) canvas->setTakesPointer(true);
}

void InfoBox::HandleInfoBox(Item* forItem) {
  const auto* hovered = InventoryUIUtility::currentlyHoveringSlot();
  // This dereferences hovered, so the null test has to stand before any_of.
  const auto isIgnored = [&](const auto& collection) { return collection && collection == hovered->itemCollection(); };
  if (hovered && std::any_of(collectionsToIgnore.begin(), collectionsToIgnore.end(), isIgnored)) return;
  HandleInfoBox2(forItem);
}

void InfoBox::HandleInfoBox2(Item* forItem) {
  if (!forItem) return;
  // The same item again skips the painting and just restarts the timer, which keeps calls on every
  // hovered frame cheap. Hide clears currentItem_, so a later request paints anew.
  if (forItem != currentItem_) {
    currentItem_ = forItem;
    Repaint(*forItem, withoutBullets(forItem->GetInfo2()));
  }
  Show();
}

void InfoBox::HandleInfoBoxPreview(Item* forItem, const std::vector<WeaponModification>& weaponMods,
                                   bool hideDisassemble) {
  if (!forItem) return;
  // Paints even when the item is the same, since weaponMods may differ between calls.
  currentItem_ = forItem;
  auto rows = withoutBullets(forItem->GetInfo2(weaponMods));
  const std::string hint = localisation().textOr("TipsPartsFind/Workbench_Item_286", " ");
  const auto isHint = [&](const auto& row) { return row.title == hint; };
  // Looks for the hint in the last group alone, and drops that whole group if one title matches.
  // The empty test guards back().
  if (hideDisassemble && !rows.empty() && std::any_of(rows.back().begin(), rows.back().end(), isHint)) rows.pop_back();
  Repaint(*forItem, rows);
  Show();
}

void InfoBox::Show() {
  if (!showHideWindow) return;
  if (const auto* hovered = InventoryUIUtility::currentlyHoveringSlot()) explained_ = hovered->screenSpaceRect();
  window().Show();
  showCounter = 0;
  counter = TIMER_SHOW;
  if (infoBoxClose) infoBoxClose->Show();
}

void InfoBox::Hide() {
  InfoBoxUI::Hide();
  if (infoBoxClose) infoBoxClose->Hide();
}

void InfoBox::onLateFrame() {
  if (!window().isVisible()) return;
  if (showCounter < kFramesToPlace) {
    layoutNow(object());
    PositionInfoBox();
    ++showCounter;
  }
  // The time also runs during the placing frames.
  counter -= time().realDelta();
  if (counter < 0) Hide();
}

}  // namespace Corvane::Inventory
