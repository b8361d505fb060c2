#pragma once

#include "engine/widgets/rectangle.h"

// What knows how much room it needs: texts, pictures, rows.
class Measured {
 public:
  virtual ~Measured() = default;
  virtual Need need(Axis axis) const = 0;
};

// Says it for an object in place of its content. Values below 0 leave the matter to the content.
class LayoutHint : public Component {
 public:
  Vector2 least{-1, -1};
  Vector2 wanted{-1, -1};
  Vector2 stretch{-1, -1};
  bool ignored = false;     // rows and grids pass it over
  bool beginsLine = false;  // in a flow

  void set(Vector2 wantedSize, Vector2 share = {-1, -1});
  void onEnable() override;
  void onFieldsWritten() override { onEnable(); }

  FIELDS(least, wanted, stretch, ignored, beginsLine)
};

// Makes its rectangle as large as its content wants to be.
class FitContent : public Component {
 public:
  bool width = true;
  bool height = true;

  void onEnable() override;
  void onFieldsWritten() override { onEnable(); }

  FIELDS(width, height)
};

struct Padding {
  float left = 0, right = 0, top = 0, bottom = 0;

  static Padding all(float room) { return {room, room, room, room}; }
  float along(Axis axis) const { return axis == Axis::Width ? left + right : top + bottom; }
  float before(Axis axis) const { return axis == Axis::Width ? left : top; }

  FIELDS(left, right, top, bottom)
};

// Places the rectangles of its children. That happens once a frame, where something has changed, or on demand.
class Layout : public Component, public Measured {
 public:
  const Padding& padding() const { return padding_; }
  void setPadding(Padding padding);
  // Where the content stands when there is room left: (0, 1) is the upper left corner.
  Vector2 align() const { return align_; }
  void setAlign(Vector2 align);

  // Places the children along one axis; the widths are settled everywhere before the first height.
  virtual void arrange(Axis axis) = 0;

  void onEnable() override { changed(); }
  void onLateFrame() override;
  void onFieldsWritten() override { changed(); }

  FIELDS(padding_, align_)

 protected:
  void changed();
  std::vector<Rectangle*> entries() const;
  // Where the content begins when that much room is left over.
  float startWith(float leftOver, Axis axis) const;
  // Puts a child at a distance from the left or the top edge.
  static void place(Rectangle& child, Axis axis, float start, float length);

  Padding padding_;
  Vector2 align_{0, 1};

 private:
  unsigned seenTree_ = 0;
};

// One after the other: a Row from left to right, a Column from top to bottom.
class LineLayout : public Layout {
 public:
  float spacing() const { return spacing_; }
  void setSpacing(float spacing);
  // Gives children the length they want and the full breadth; otherwise they keep their own size.
  void setResizes(bool length, bool breadth);

  Need need(Axis axis) const override;
  void arrange(Axis axis) override;

  FIELDS(spacing_, resizesLength_, resizesBreadth_, reversed_)

 protected:
  virtual Axis direction() const = 0;

 private:
  void arrangeAlong(Axis axis, const std::vector<Rectangle*>& children);
  void arrangeAcross(Axis axis, const std::vector<Rectangle*>& children);

  float spacing_ = 0;
  bool resizesLength_ = true;
  bool resizesBreadth_ = true;
  bool reversed_ = false;
};

class Row : public LineLayout {
 protected:
  Axis direction() const override { return Axis::Width; }
};

class Column : public LineLayout {
 protected:
  Axis direction() const override { return Axis::Height; }
};

// Cells of one size.
class Grid : public Layout {
 public:
  Vector2 cellSize() const { return cellSize_; }
  void setCellSize(Vector2 cellSize);
  Vector2 spacing() const { return spacing_; }
  void setSpacing(Vector2 spacing);
  // 0: as many as there is room for.
  int columns() const { return columns_; }
  void setColumns(int columns);

  Need need(Axis axis) const override;
  void arrange(Axis axis) override;

  FIELDS(cellSize_, spacing_, columns_, rows_, fromRight_, fromBottom_, downFirst_)

 private:
  // Columns and rows for that many cells.
  GridPoint shape(int cells) const;

  Vector2 cellSize_{100, 100};
  Vector2 spacing_;
  int columns_ = 0;
  int rows_ = 0;
  bool fromRight_ = false;
  bool fromBottom_ = false;
  bool downFirst_ = false;
};

// Fills line after line from the left, each part as large as it wants to be. What stretches shares the rest of its
// line.
class Flow : public Layout {
 public:
  void setSpacing(Vector2 spacing);

  Need need(Axis axis) const override;
  void arrange(Axis axis) override;

  FIELDS(spacing_)

 private:
  // Which line each part stands in.
  std::vector<int> lines(const std::vector<Rectangle*>& parts) const;

  Vector2 spacing_;
};

// What an object needs: by its hint, or else the most that any of its components asks for.
Need needOf(const Object& object, Axis axis);

// Has the layout of this object, and whatever around it depends on its size, worked out in this frame.
void queueLayout(Object& object);
// The same, where the object came, went or has a new need.
void queueLayoutAround(Object& object);
// At once, for code that has to know the sizes now.
void layoutNow(Object& object);
void layoutQueued();
