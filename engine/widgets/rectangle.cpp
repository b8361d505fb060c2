/*
 * Keeps the size and place of a rectangle in step with the rectangle above it and with code that
 * moves the object itself. Setters change a field and call settle, which takes up any move made
 * from outside, works out size and position from anchors, offset and extra size, and hands a new
 * size down to the children. size() settles on demand, so a child that asks early pulls the
 * rectangle above along. settledAt_ holds the position set last; standing elsewhere counts as
 * having been moved.
 */
#include "engine/widgets/rectangle.h"

#include "engine/widgets/canvas.h"
#include "engine/widgets/layout.h"

REGISTER(Rectangle)

namespace {

Vector2 flat(Vector3 v) {
  return {v.x, v.y};
}

bool same(Vector2 a, Vector2 b) {
  return a.x == b.x && a.y == b.y;
}

}  // namespace

Area Area::cut(const Area& other) const {
  const Vector2 from{std::max(low.x, other.low.x), std::max(low.y, other.low.y)};
  const Vector2 to{std::min(high.x, other.high.x), std::min(high.y, other.high.y)};
  // The upper corner is held at or above the lower one: 0 to 10 cut with 20 to 30 gives 20 to 20,
  // a size of zero and not of minus ten.
  return {from, {std::max(from.x, to.x), std::max(from.y, to.y)}};
}

Rectangle* rectangleOf(const Object& object) {
  static const ClassInfo& wanted = ClassInfo::of(typeid(Rectangle));
  for (Component* component : object.components()) {
    // Rectangle is final, so comparing the class itself misses no subclass, and the static_cast
    // holds.
    if (&component->classInfo() == &wanted) return static_cast<Rectangle*>(component);
  }
  return nullptr;
}

Rectangle& needRectangle(Object& object) {
  Rectangle* found = rectangleOf(object);
  return found ? *found : object.add<Rectangle>();
}

Rectangle* Rectangle::above() const {
  return object().parent() ? rectangleOf(*object().parent()) : nullptr;
}

void Rectangle::onEnable() {
  settle();
  queueLayoutAround(object());
}

void Rectangle::onDisable() {
  // Taken off its object alone: the canvas must not go on with it.
  Canvas* sheet = object().activeInScene() ? Canvas::around(object()) : nullptr;
  if (sheet) sheet->treeChanged();
  queueLayoutAround(object());
}

// Where the pivot lies when there is no offset, as the object above counts.
Vector2 Rectangle::anchorPoint() const {
  const Rectangle* outer = above();
  if (!outer) return {};
  // Anchors 0 and 1 with pivot 0.5 give a part of 0.5. Under a rectangle 200 wide whose own pivot
  // is 0 that lies 100 to the right of that pivot.
  const Vector2 part = lowAnchor_ + (highAnchor_ - lowAnchor_) * pivot_;
  return (part - outer->pivot_) * outer->size();
}

Vector2 Rectangle::roomBetweenAnchors() const {
  const Rectangle* outer = above();
  return outer ? (highAnchor_ - lowAnchor_) * outer->size() : Vector2();
}

void Rectangle::followObject() {
  const Vector3 place = object().localPosition();
  if (place.x == settledAt_.x && place.y == settledAt_.y) return;
  // The move becomes part of the offset, so the next settle computes the same place again instead
  // of pulling the object back.
  offset_ = flat(place) - anchorPoint();
  settledAt_ = place;
}

void Rectangle::settle() {
  // What was moved by hand keeps the place where it was put.
  followObject();
  settled_ = true;
  settledIn_ = object().parent();

  const Vector2 size = roomBetweenAnchors() + extraSize_;
  const Vector2 place = anchorPoint() + offset_;
  const Vector3 before = object().localPosition();
  if (place.x != before.x || place.y != before.y) object().setLocalPosition({place.x, place.y, before.z});
  settledAt_ = object().localPosition();

  if (same(size, size_)) return;
  // Stored before the children settle, because they read it through size(). An unchanged size has
  // returned above, without touching children, layout or sizeChanged.
  size_ = size;
  for (Object* child : object().children()) {
    if (Rectangle* inner = rectangleOf(*child)) inner->settle();
  }
  if (object().activeInScene()) queueLayout(object());
  sizeChanged();
}

Vector2 Rectangle::offset() const {
  const_cast<Rectangle*>(this)->followObject();
  return offset_;
}

Vector2 Rectangle::size() const {
  // Hanging the object under another parent makes the known size stale, as the anchors then refer
  // to a different rectangle.
  if (!settled_ || settledIn_ != object().parent()) const_cast<Rectangle*>(this)->settle();
  return size_;
}

void Rectangle::setAnchors(Vector2 low, Vector2 high) {
  if (same(low, lowAnchor_) && same(high, highAnchor_)) return;
  // Has to come before the anchors change: a move made from outside is measured from the old
  // anchor point.
  followObject();
  lowAnchor_ = low;
  highAnchor_ = high;
  settle();
}

void Rectangle::setPivot(Vector2 pivot) {
  if (same(pivot, pivot_)) return;
  followObject();
  pivot_ = pivot;
  settle();
  // Children count their place from this pivot, yet settle passes nothing down while the size
  // stays the same, so they are settled here.
  for (Object* child : object().children()) {
    if (Rectangle* inner = rectangleOf(*child)) inner->settle();
  }
}

void Rectangle::setOffset(Vector2 offset) {
  // Comes before the comparison. Otherwise an object that was moved away, and is now given its old
  // offset again, would stay where it is.
  followObject();
  if (settled_ && same(offset, offset_)) return;
  offset_ = offset;
  settle();
}

void Rectangle::setExtraSize(Vector2 extraSize) {
  if (settled_ && same(extraSize, extraSize_)) return;
  extraSize_ = extraSize;
  settle();
}

void Rectangle::setSize(Vector2 size) {
  // Between anchors that lie 200 apart, a size of 150 becomes an extra size of -50.
  setExtraSize(size - roomBetweenAnchors());
}

void Rectangle::setCorners(Vector2 low, Vector2 high) {
  const Vector2 extra = high - low;
  followObject();
  // Corners 20 and -20 with pivot 0.5 give an extra size of -40 and an offset of 0: under a
  // rectangle 200 wide, 160 wide and centred.
  offset_ = low + extra * pivot_;
  extraSize_ = extra;
  settle();
}

void Rectangle::fill(float margin) {
  followObject();
  lowAnchor_ = {0, 0};
  highAnchor_ = {1, 1};
  setCorners({margin, margin}, {-margin, -margin});
}

Area Rectangle::area() const {
  const Vector2 size = this->size();
  const Vector2 low = -(size * pivot_);
  return {low, low + size};
}

Area Rectangle::areaIn(const Matrix& placement) const {
  const Area own = area();
  const Vector2 first = flat(placement.point({own.low.x, own.low.y, 0}));
  Area around{first, first};
  // All four corners count, since a turned rectangle may reach furthest with any of them.
  for (const Vector2 corner : {Vector2{own.high.x, own.low.y}, own.high, Vector2{own.low.x, own.high.y}}) {
    const Vector2 point = flat(placement.point({corner.x, corner.y, 0}));
    around.low = {std::min(around.low.x, point.x), std::min(around.low.y, point.y)};
    around.high = {std::max(around.high.x, point.x), std::max(around.high.y, point.y)};
  }
  return around;
}

Vector2 Rectangle::toLocal(Vector3 point) const {
  return flat(object().toWorld().inverse().point(point));
}

Vector3 Rectangle::toWorld(Vector2 point) const {
  return object().toWorld().point({point.x, point.y, 0});
}
