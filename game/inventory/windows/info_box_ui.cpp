/*
 * Fills the item panel and keeps it in a readable place on the screen. onFrame watches the hovered
 * slot and hands its item to HandleInfoBox, which a derived class supplies. Repaint empties the
 * container, sets the heading parts and lets the two Draw methods add blocks of rows copied from
 * templates. PositionInfoBox leads to placeBesidePointer and keepOff, which work on the panel's
 * size and so need its layout to be done.
 */
#include "game/inventory/windows/info_box_ui.h"

#include <fmt/format.h>

#include "engine/core/scene.h"
#include "engine/localisation/localisation.h"
#include "engine/platform/input.h"
#include "engine/text/numbers.h"
#include "engine/widgets/canvas.h"
#include "engine/widgets/controls/pointer.h"
#include "game/core/if_present.h"
#include "game/core/utility.h"
#include "game/core/windows/ui_window.h"
#include "game/inventory/slots/item_collection_slot.h"
#include "game/inventory/survivor/player_manager.h"

REGISTER(Framework::Inventory::InfoBoxUI)

namespace Framework::Inventory {

using UI::InventoryUIUtility;

namespace {

constexpr float kNarrow = 540, kWide = 940;
constexpr float kBefore = 1.3f, kBehind = -0.3f;  // pivots of a panel left of or below the pointer, or else beyond it
constexpr float kMargin = 14;

// How far a pivot has to move so that the panel stays on the canvas along one axis.
float OffsetingPivotCoord(float size, float anchoredPos, float pivot, float canvasSize, float canvasScale) {
  // Both values are overhangs in panel sizes: before is the low edge, behind is how far the high
  // edge passes the canvas. With size 400, position 100 and pivot 1.3, before is 0.25 - 1.3 =
  // -1.05, and the new pivot 0.25 puts the low edge at 0. With position 900, pivot -0.3 and canvas
  // 1000, behind is 1.05, and the new pivot 0.75 puts the high edge at 1000.
  const float before = anchoredPos / size - pivot, behind = before + 1 - canvasSize / size;
  if (before * canvasScale < 0) return pivot + before;
  return behind * canvasScale > 0 ? pivot + behind : pivot;
}

std::string nameLine(const InventoryItemBase& item) {
  const uint32_t tier = item.rarity ? item.rarity->ID : 0;
  // No rarity and a rarity with ID 0 are treated alike: the line is the bare name.
  if (!tier) return item.nameLocalize();
  std::string line = fmt::format("{},  {} {}", item.nameLocalize(), localisation().textOr("Inventory/Tier_Name", " "),
                                 Corvane::Utility::ToRoman(static_cast<int>(tier)));
  if (item.IsBroken()) line += " - " + localisation().textOr("Inventory/Broken_Title", "");
  return line;
}

}  // namespace

void placeBesidePointer(Rectangle& panel, Vector2 pointer, Vector2 shift) {
  // The panel may be a canvas itself, to lie above the others; what counts is the one that fills the screen.
  const Canvas* canvas = nullptr;
  // Goes on to the top instead of stopping at the first hit, so the outermost canvas is the one
  // that remains.
  for (const Object* above = &panel.object(); above; above = above->parent()) {
    if (const auto* found = above->find<Canvas>()) canvas = found;
  }
  const Rectangle* sheet = canvas ? rectangleOf(canvas->object()) : nullptr;
  if (!sheet || sheet == &panel) return;
  const float scale = canvas->scale(), own = panel.object().localScale().x;
  const Vector2 margin{kMargin, kMargin}, room = sheet->size() - margin * 2;
  // Measured from a corner moved in by the margin, so that 0 and room are the limits for the
  // panel's edges. The margin is added back when the offset is set.
  const Vector2 at = pointer / scale + shift - margin, size = panel.size() * own;
  panel.setAnchor({0, 0});
  const bool isRight = pointer.x / (sheet->width() * scale) >= 0.5f;
  // In the upper half it hangs below the pointer, where it does not hide the heads of windows.
  const bool isHigh = pointer.y / (sheet->height() * scale) >= 0.5f;
  // Before any correction, pivot 1.3 leaves a gap of 0.3 panel sizes between the pointer and a
  // panel on its low side, and -0.3 leaves the same gap on the high side.
  panel.setPivot({OffsetingPivotCoord(size.x, at.x, isRight ? kBefore : kBehind, room.x, scale),
                  OffsetingPivotCoord(size.y, at.y, isHigh ? kBefore : kBehind, room.y, scale)});
  panel.setOffset(at + margin);
}

void keepOff(Rectangle& panel, const Area& explained) {
  const Area covered = panel.worldArea();
  // Without an overlap on both axes nothing is covered, and the panel stays where it is.
  if (covered.cut(explained).size().x <= 0 || covered.cut(explained).size().y <= 0) return;
  const bool isLeft = covered.centre().x < explained.centre().x;
  // Leaves by the side on which its centre already lies. A panel from 300 to 700 over a slot from
  // 600 to 680 has its centre left of the slot's, so it moves by 600 - 700 = -100 and ends at the
  // slot's edge.
  const float by = isLeft ? explained.low.x - covered.high.x : explained.high.x - covered.low.x;
  panel.object().setPosition(panel.object().position() + Vector3{by, 0, 0});
}

UIWindow& InfoBoxUI::window() const {
  return *object().find<UIWindow>();
}

void InfoBoxUI::onFrame() {
  auto* hovered = InventoryUIUtility::currentlyHoveringSlot();
  if (!hovered || !hovered->item()) return;
  if (showWhenHoveringSlot || (showWhenClickSlot && input().isDown(MouseButton::Left))) HandleInfoBox(hovered->item());
}

void InfoBoxUI::PositionInfoBox() {
  if (positionAtMouse) HandleBorders();
}

void InfoBoxUI::HandleBorders() {
  // The order matters: keepOff measures the panel where placeBesidePointer has just put it.
  placeBesidePointer(needRectangle(object()), InventoryUIUtility::mouseOrTouchPosition());
  keepOff(needRectangle(object()), explained_);
}

void InfoBoxUI::Hide() {
  currentItem_ = nullptr;
  if (showHideWindow) window().Hide();
}

void InfoBoxUI::Repaint(InventoryItemBase& item, const InventoryItemBase::InfoRows& itemInfo) {
  // Both Draw methods only append, so rows of the former item would stay without this.
  if (container) clearChildren(*container);
  if (uiIcon) uiIcon->setSprite(item.icon());
  setShown(uiTierIcon, item.rarity && item.rarity->ID == Corvane::Inventory::kBestRarity);
  showText(uiName, nameLine(item));
  showText(uiDescription, item.description());
  if (showItemInfo) {
    needRectangle(object()).setWidth(itemInfo.empty() ? kNarrow : kWide);
    DrawItemInfo(item, itemInfo);
  }
  // Runs after DrawItemInfo, so the requirements come below the other blocks.
  if (showUsageRequirements && !item.usageRequirement.empty()) DrawUsageRequirements(item);
  OnRepainted();
}

void InfoBoxUI::DrawItemInfo(const InventoryItemBase&, const InventoryItemBase::InfoRows& itemInfo) {
  if (!container || !categoryBox) return;
  for (const auto& rows : itemInfo) {
    // A block that is only a title repeats the name above.
    const bool isTitle = rows.size() == 1 && rows.front().text.empty() && !rows.front().stat;
    if (rows.empty() || isTitle) continue;
    Object& block = instantiate(*categoryBox, container);
    block.setActive(true);
    for (const ItemInfoRow& row : rows) addRow(block, row.title, row.text);
  }
}

void InfoBoxUI::DrawUsageRequirements(const InventoryItemBase& item) {
  if (!container || !categoryBox) return;
  Object& block = instantiate(*categoryBox, container);
  block.setActive(true);
  const auto* player = PlayerManager::inventoryPlayer();
  for (const StatRequirement& requirement : item.usageRequirement) {
    if (!requirement.stat) continue;
    Label& value = addRow(block, requirement.stat->statNameLocalize(), toText(requirement.value));
    value.setColour(requirement.CanUse(player) ? usageRequirementHighEnoughColor : usageRequirementToLowColor);
  }
}

// A row has a title on the left and a value on the right.
Label& InfoBoxUI::addRow(Object& block, const std::string& title, const std::string& value) {
  // infoRow must be set and hold at least one Label. With just one, the value is not shown and the
  // returned label is the title, which is then what a caller colours.
  Object& row = instantiate(*infoRow, &block);
  row.setActive(true);
  const auto labels = row.findAllBelow<Label>(Inactive::Include);
  labels.front()->setText(title);
  if (labels.size() > 1) labels.back()->setText(value);
  return *labels.back();
}

}  // namespace Framework::Inventory
