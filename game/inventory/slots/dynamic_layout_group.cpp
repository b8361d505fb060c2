/*
 * Lays slots out in a grid of fixed columns and lets a slot grow over its neighbours when its item
 * spans several cells. The setters report a change only if a value really differs. need() gives
 * the size of the whole grid, and arrange() then places the slots one axis at a time, hiding the
 * covered ones in the height pass.
 */
#include "game/inventory/slots/dynamic_layout_group.h"

#include <vector>

#include "game/inventory/slots/item_collection_slot_ui.h"

REGISTER(Framework::Inventory::UI::DynamicLayoutGroup)

namespace Framework::Inventory::UI {

template <class T>
void DynamicLayoutGroup::Set(T& value, const T& to) {
  if (value == to) return;
  value = to;
  changed();
}

void DynamicLayoutGroup::SetCellSize(Vector2 size) {
  Set(cellSize_, size);
}

void DynamicLayoutGroup::SetSpacing(Vector2 spacing) {
  Set(spacing_, spacing);
}

void DynamicLayoutGroup::SetColumnsCount(int columns) {
  // At least one column, because Rows() and arrange() divide by this number.
  Set(columnsCount_, std::max(columns, 1));
}

void DynamicLayoutGroup::SetStartCorner(Vector2 corner) {
  Set(startCorner_, corner);
}

int DynamicLayoutGroup::Rows() const {
  const int slots = static_cast<int>(object().children().size());
  // Rounds up, so a part-filled row counts: 12 slots in 5 columns give (12 + 4) / 5 = 3.
  return (slots + columnsCount_ - 1) / columnsCount_;
}

Need DynamicLayoutGroup::need(Axis axis) const {
  const bool across = axis == Axis::Width;
  const float cells = static_cast<float>(across ? columnsCount_ : Rows());
  const float cell = across ? cellSize_.x : cellSize_.y, gap = across ? spacing_.x : spacing_.y;
  // There is one gap fewer than cells, and none for an empty grid, where the bound at 0 keeps the
  // gap from being subtracted.
  const float length = cells * cell + std::max(cells - 1, 0.0f) * gap + padding().along(axis);
  return {length, length, 0};
}

void DynamicLayoutGroup::arrange(Axis axis) {
  const bool across = axis == Axis::Width;
  const auto slots = object().children();
  std::vector<bool> covered(slots.size());
  for (std::size_t place = 0; place < slots.size(); ++place) {
    const auto* slot = slots[place]->find<ItemCollectionSlotUI>();
    // The item of a covered slot is ignored, so it covers nothing itself. Covering reaches only
    // later places, so the flag is already settled here.
    const InventoryItemBase* item = slot && !covered[place] ? slot->item() : nullptr;
    const auto columns = item ? static_cast<int>(item->layoutSizeCols) : 1,
               rows = item ? static_cast<int>(item->layoutSizeRows) : 1;
    for (int row = 0; row < rows; ++row) {
      for (int column = 0; column < columns; ++column) {
        // With 5 columns, a 2 by 2 item at place 7 covers 8, 12 and 13.
        const std::size_t below = place + static_cast<std::size_t>(row * columnsCount_ + column);
        if (below != place && below < slots.size()) covered[below] = true;
      }
    }

    const int index = static_cast<int>(place), cells = across ? columns : rows;
    const float cell = across ? cellSize_.x : cellSize_.y, gap = across ? spacing_.x : spacing_.y;
    int at = across ? index % columnsCount_ : index / columnsCount_;
    // Counting from the far side has to allow for the span: column 2 of 5 with 2 cells starts at 5
    // - 2 - 2 = 1.
    if (across && startCorner_.x > 0.5f) at = columnsCount_ - at - cells;
    if (!across && startCorner_.y < 0.5f) at = Rows() - at - cells;
    const float start = (across ? padding().left : padding().top) + static_cast<float>(at) * (cell + gap);
    const float length = static_cast<float>(cells) * cell + static_cast<float>(cells - 1) * gap;
    Layout::place(needRectangle(*slots[place]), axis, start, length);
  }
  if (across) return;
  for (std::size_t place = 0; place < slots.size(); ++place) {
    if (slots[place]->active() == covered[place]) slots[place]->setActive(!covered[place]);
  }
}

}  // namespace Framework::Inventory::UI
