/*
 * Moves content about behind its window by changing the content's offset; drags, the wheel, the
 * bars and outside calls all end in moveContent(). A drag shifts the content directly and builds
 * up a speed. Once the drag is over, glide() uses up that speed frame by frame and takes back what
 * overshoot() measures. Then onLateFrame() reads the position, tells `moved` if it has changed,
 * and sets the bars. contentArea() and overshoot() need content to be there, so their callers
 * check it first.
 */
#include "engine/widgets/controls/scroll_view.h"

#include "engine/core/run.h"

REGISTER(ScrollView)

namespace {

constexpr float kSlowing = 0.06f;       // what is left of the speed after a second
constexpr float kSpringSeconds = 0.1f;  // to halve the way back from beyond an end
constexpr float kPullBeyondEnd = 0.4f;  // of the finger's way
constexpr float kResting = 0.6f;        // of the speed is left after each frame without a push
constexpr float kWheelStep = 120;
// One limit for three things: a speed in units a second, a distance beyond an end, and the surplus
// size above which a bar appears.
constexpr float kRest = 0.5f;

}  // namespace

Rectangle& ScrollView::window() const {
  return viewport ? *viewport : needRectangle(object());
}

// Adds only the local position, no scale or turn, so it matches window().area() when the content
// lies directly on the window's object, unscaled.
Area ScrollView::contentArea() const {
  const Area own = content->area();
  const Vector3 place = content->object().localPosition();
  const Vector2 at{place.x, place.y};
  return {own.low + at, own.high + at};
}

Vector2 ScrollView::position() const {
  if (!content) return {};
  const Area inner = contentArea(), room = window().area();
  // With 1000 of content in a window of 400, 600 are hidden; content that begins 150 before the
  // window's low edge stands at 0.25.
  const Vector2 hidden = inner.size() - room.size();
  return {hidden.x > 0 ? clamp01((room.low.x - inner.low.x) / hidden.x) : 0,
          hidden.y > 0 ? clamp01((room.low.y - inner.low.y) / hidden.y) : 1};
}

void ScrollView::setPosition(Vector2 part) {
  if (!content) return;
  stop();
  const Area inner = contentArea(), room = window().area();
  const Vector2 hidden = inner.size() - room.size();
  // What is smaller than its window lies at the upper left.
  const Vector2 low = {hidden.x > 0 ? room.low.x - hidden.x * clamp01(part.x) : room.low.x,
                       hidden.y > 0 ? room.low.y - hidden.y * clamp01(part.y) : room.high.y - inner.size().y};
  moveContent({horizontal ? low.x - inner.low.x : 0, vertical ? low.y - inner.low.y : 0});
}

void ScrollView::show(const Rectangle& entry) {
  if (!content) return;
  stop();
  const Area target = entry.worldArea(), room = window().worldArea();
  // An entry larger than the window is aligned by its low edge, since both edges cannot fit.
  auto into = [](float low, float high, float from, float to) {
    return low < from || high - low > to - from ? from - low : high > to ? to - high : 0;
  };
  const Vector2 pixels = {into(target.low.x, target.high.x, room.low.x, room.high.x),
                          into(target.low.y, target.high.y, room.low.y, room.high.y)};
  const float unit = window().object().worldScale().x;
  moveContent({horizontal ? pixels.x / unit : 0, vertical ? pixels.y / unit : 0});
}

void ScrollView::moveContent(Vector2 by) {
  if (by.squaredLength() > 0) content->setOffset(content->offset() + by);
}

Vector2 ScrollView::overshoot() const {
  const Area inner = contentArea(), room = window().area();
  // A window from 0 to 400 over content from -620 to 380 gives -20: moving by the negative of the
  // result puts the content right.
  auto beyond = [](float low, float high, float from, float to, bool restsHigh) {
    if (high - low <= to - from) return restsHigh ? high - to : low - from;
    return low > from ? low - from : high < to ? high - to : 0.0f;
  };
  return {horizontal ? beyond(inner.low.x, inner.high.x, room.low.x, room.high.x, false) : 0,
          vertical ? beyond(inner.low.y, inner.high.y, room.low.y, room.high.y, true) : 0};
}

void ScrollView::onStart() {
  auto follow = [this](ScrollBar* bar, bool upright) {
    if (!bar) return;
    // While showBars() writes to the bars, showing_ is set and their changes are ignored;
    // otherwise they would come back as setPosition(), which stops the glide.
    bar->changed.add(this, [this, upright](float part) {
      if (!showing_) upright ? setVertical(part) : setHorizontal(part);
    });
  };
  follow(horizontalBar, false);
  follow(verticalBar, true);
}

void ScrollView::onPress(PointerEvent& event) {
  stop();
  event.pass(object());
}

void ScrollView::onDragStart(PointerEvent& event) {
  const Vector2 way = event.position - event.pressPosition;
  const bool sideways = std::abs(way.x) > std::abs(way.y);
  // A list of rows inside a sideways list leaves the sideways swipes to that.
  if (!content || event.button != MouseButton::Left || !(sideways ? horizontal : vertical)) return event.pass(object());
  dragging_ = true;
  onDrag(event);
}

void ScrollView::onDrag(PointerEvent& event) {
  if (!content) return;
  Vector2 way = event.moved / window().object().worldScale().x;
  const Vector2 beyond = overshoot();
  if (beyond.x != 0) way.x *= kPullBeyondEnd;
  if (beyond.y != 0) way.y *= kPullBeyondEnd;
  way = {horizontal ? way.x : 0, vertical ? way.y : 0};
  moveContent(way);
  const float seconds = time().realDelta();
  // Averages with the speed so far, so one uneven frame counts by half: from rest, 10 units in
  // 0.02 seconds give 250, not 500.
  if (seconds > 0) speed_ = lerp(speed_, way / seconds, 0.5f);
  pushed_ = true;
}

void ScrollView::onDragEnd(PointerEvent&) {
  dragging_ = false;
}

void ScrollView::onScroll(PointerEvent& event) {
  if (!content) return event.pass(object());
  stop();
  moveContent({horizontal ? event.scrolled.x * -kWheelStep : 0, vertical ? event.scrolled.y * -kWheelStep : 0});
  // The wheel gets no spring: what went beyond an end is taken back at once.
  moveContent(-overshoot());
}

void ScrollView::glide() {
  const float seconds = time().realDelta();
  moveContent(speed_ * seconds);
  // A power of the frame's length, so that the slowing does not depend on the frame rate.
  speed_ *= std::pow(kSlowing, seconds);
  const Vector2 beyond = overshoot();
  if (beyond.squaredLength() == 0) {
    if (speed_.length() < kRest) stop();
    return;
  }
  speed_ *= 0.5f;
  // After 0.1 seconds half the way is left, after 0.2 a quarter. The last bit goes in one move, as
  // halving alone would never arrive.
  moveContent(-beyond * (beyond.length() < kRest ? 1 : 1 - std::pow(0.5f, seconds / kSpringSeconds)));
}

void ScrollView::onLateFrame() {
  if (!content) return;
  // Needed even without speed: it also brings content to its place after its size or its window's
  // has changed.
  if (!dragging_) glide();
  // A finger that rests before it is lifted has stopped the list.
  if (dragging_ && !std::exchange(pushed_, false)) speed_ *= kResting;
  const Vector2 now = position();
  // seen_ begins at -1, which position() cannot return, so the first frame with content always
  // tells.
  if (now.x != seen_.x || now.y != seen_.y) {
    seen_ = now;
    moved(now);
  }
  showBars();
}

void ScrollView::showBars() {
  const Vector2 room = window().size(), whole = content->size();
  showing_ = true;
  auto show = [](ScrollBar* bar, float part, float seen, float all) {
    if (!bar) return;
    bar->setHandleSize(all > 0 ? std::min(1.0f, seen / all) : 1);
    bar->setValue(part);
    bar->object().setActive(all > seen + kRest);
  };
  show(horizontalBar, seen_.x, room.x, whole.x);
  show(verticalBar, seen_.y, room.y, whole.y);
  showing_ = false;
}
