#pragma once

#include "engine/core/component.h"
#include "engine/maths/vector2.h"

// An upright rectangle between two corners.
struct Area {
  Vector2 low;
  Vector2 high;

  Vector2 size() const { return high - low; }
  Vector2 centre() const { return (low + high) / 2; }
  bool contains(Vector2 point) const {
    return point.x >= low.x && point.x < high.x && point.y >= low.y && point.y < high.y;
  }
  // What lies in both; without any, a size of zero.
  Area cut(const Area& other) const;
  Area grown(float margin) const { return {{low.x - margin, low.y - margin}, {high.x + margin, high.y + margin}}; }
};

// Larger than any window.
constexpr Area kEverywhere{{-1e9f, -1e9f}, {1e9f, 1e9f}};

enum class Axis { Width, Height };

// How much room something needs along one axis: at least, at best, and its share of what is left over.
struct Need {
  float least = 0;
  float wanted = 0;
  float stretch = 0;
};

// The room that a widget takes: y runs upwards, and sizes are those of its canvas.
// Two anchors hold its corners to the rectangle above, (0, 0) being that one's lower left corner and (1, 1) its upper
// right one. The size is what lies between the anchors plus `extraSize`, and the pivot lies `offset` away from its
// place between them. All of it stays true at once, whatever is changed: also when code moves the object itself.
class Rectangle final : public Component {
 public:
  Vector2 lowAnchor() const { return lowAnchor_; }
  Vector2 highAnchor() const { return highAnchor_; }
  void setAnchors(Vector2 low, Vector2 high);
  void setAnchor(Vector2 both) { setAnchors(both, both); }
  Vector2 pivot() const { return pivot_; }
  void setPivot(Vector2 pivot);
  Vector2 offset() const;
  void setOffset(Vector2 offset);
  Vector2 extraSize() const { return extraSize_; }
  void setExtraSize(Vector2 extraSize);

  Vector2 size() const;
  float width() const { return size().x; }
  float height() const { return size().y; }
  void setSize(Vector2 size);
  void setWidth(float width) { setSize({width, height()}); }
  void setHeight(float height) { setSize({width(), height}); }

  // How far each corner lies from its anchor.
  Vector2 lowCorner() const { return offset() - extraSize_ * pivot_; }
  Vector2 highCorner() const { return offset() + extraSize_ * (Vector2{1, 1} - pivot_); }
  void setCorners(Vector2 low, Vector2 high);
  // Takes all the room of the rectangle above, less a margin.
  void fill(float margin = 0);

  // Around the pivot, as children see it.
  Area area() const;
  // In the world; on a canvas that lies on the screen, that is in pixels from the lower left corner.
  Area worldArea() const { return areaIn(object().toWorld()); }
  // The upright area that it covers under any placement.
  Area areaIn(const Matrix& placement) const;
  Vector2 worldSize() const { return worldArea().size(); }
  // A point of the world as `area` counts, and back.
  Vector2 toLocal(Vector3 point) const;
  Vector3 toWorld(Vector2 point) const;

  Event<> sizeChanged;

  void onCreate() override { settle(); }
  void onEnable() override;
  void onDisable() override;
  void onFieldsWritten() override { settle(); }

  // Takes up its place again after the object was moved or hung elsewhere.
  void settle();

  FIELDS(lowAnchor_, highAnchor_, pivot_, offset_, extraSize_, settledAt_)

 private:
  friend Need needOf(const Object& object, Axis axis);

  Rectangle* above() const;
  Vector2 anchorPoint() const;
  Vector2 roomBetweenAnchors() const;
  void followObject();

  Vector2 lowAnchor_{0.5f, 0.5f};
  Vector2 highAnchor_{0.5f, 0.5f};
  Vector2 pivot_{0.5f, 0.5f};
  Vector2 offset_;
  Vector2 extraSize_{100, 100};

  Vector2 size_;
  bool settled_ = false;
  const Object* settledIn_ = nullptr;
  // Where the object was put last. If it stands elsewhere, somebody has moved it.
  Vector3 settledAt_;

  // What its content needs, worked out once in each round of a layout.
  struct KnownNeed {
    Need need;
    unsigned round = 0;
  };
  KnownNeed needs_[2];
};

// The rectangle of an object, or none.
Rectangle* rectangleOf(const Object& object);
// The same, added when missing.
Rectangle& needRectangle(Object& object);
