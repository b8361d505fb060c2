#pragma once

#include "engine/widgets/layout.h"

namespace Framework::Inventory::UI {

// The slots of a collection in rows. A slot with a big item is as big as that, and those below it are out of sight.
class DynamicLayoutGroup : public Layout {
 public:
  Vector2 cellSize() const { return cellSize_; }
  void SetCellSize(Vector2 size);
  Vector2 spacing() const { return spacing_; }
  void SetSpacing(Vector2 spacing);
  int columnsCount() const { return columnsCount_; }
  void SetColumnsCount(int columns);
  Vector2 startCorner() const { return startCorner_; }
  void SetStartCorner(Vector2 corner);  // (0, 1) is the upper left one

  Need need(Axis axis) const override;
  void arrange(Axis axis) override;

  FIELDS(cellSize_, spacing_, columnsCount_, startCorner_)

 private:
  template <class T>
  void Set(T& value, const T& to);
  int Rows() const;

  Vector2 cellSize_{100, 100};
  Vector2 spacing_;
  int columnsCount_ = 5;
  Vector2 startCorner_{0, 1};
};

}  // namespace Framework::Inventory::UI
