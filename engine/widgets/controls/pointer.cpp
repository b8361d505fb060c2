/*
 * Turns mouse and touch input into events for the listeners on objects, once at the beginning of
 * each frame. step() keeps a Press for each finger or mouse button, and stepTouch() and
 * stepButton() lead it through begin(), hold() and end(), out of which come presses, drags, long
 * presses and taps. offer() carries an event from an object up through its parents until one keeps
 * it; the object it returns for a press or a drag start is the one that later gets the release or
 * the drag. The presses share lastTap_, by which a series of fast taps is recognised.
 */
#include "engine/widgets/controls/pointer.h"

#include <algorithm>

#include "engine/core/run.h"
#include "engine/platform/window.h"
#include "engine/widgets/canvas.h"
#include "engine/widgets/controls/control.h"
#include "engine/widgets/controls/scroll_view.h"

namespace {

// Part of the window's height.
constexpr float kDragThreshold = 0.012f;
constexpr double kSecondsToNotice = 0.7;  // that something else lies under his hand now
constexpr double kSecondsOfLongPress = 0.5;

PerRun<Pointers> thePointers;

const FrameSystem pointing(Turn::Begin, [] { thePointers.step(); });

Object* topmostAt(Vector2 point) {
  const auto found = widgetsAt(point);
  return found.empty() ? nullptr : &found.front()->object();
}

std::vector<PointerListener*> listenersOn(const Object& object) {
  std::vector<PointerListener*> found;
  for (Component* component : object.components()) {
    // Components that are not running hear nothing.
    if (!component->isRunning()) continue;
    if (auto* listener = componentAs<PointerListener>(component)) found.push_back(listener);
  }
  return found;
}

// Climbs from a to the first object that b lies below. The result is null when b is null, as after
// a release over no widget.
Object* commonAbove(Object* a, const Object* b) {
  while (a && b && !b->isBelow(*a)) a = a->parent();
  return b ? a : nullptr;
}

ScrollView* listAround(const Object* object) {
  return object ? object->findAbove<ScrollView>() : nullptr;
}

}  // namespace

bool isInPlainSight(Object& widget) {
  const Vector2 middle = needRectangle(widget).worldArea().centre();
  const std::vector<Widget*> there = widgetsAt(middle);
  // A spot without any widget counts as in sight; something foreign on top, or a middle outside
  // the window, does not.
  return Area{{}, windowSize()}.contains(middle) && (there.empty() || there.front()->object().isBelow(widget));
}

Pointers& pointers() {
  return thePointers;
}

float Pointers::dragThreshold() const {
  // Without a value of its own, a window 1000 high gives a threshold of 12.
  return dragThreshold_ > 0 ? dragThreshold_ : windowSize().y * kDragThreshold;
}

void Pointers::select(Object* object) {
  if (selected_ == object) return;
  selected_ = object;
  selectionChanged(object);
}

bool Pointers::isOverWidget() const {
  return std::any_of(presses_.begin(), presses_.end(), [](const auto& press) { return press.event.over; });
}

bool Pointers::isOverWidget(int pointer) const {
  return std::any_of(presses_.begin(), presses_.end(),
                     [&](const auto& press) { return press.event.pointer == pointer && press.event.over; });
}

bool Pointers::isRestOfSeries() const {
  return std::ranges::any_of(presses_, [](const Press& press) { return press.down && press.isRest; });
}

Pointers::Press& Pointers::pressOf(int pointer) {
  for (auto& press : presses_) {
    if (press.event.pointer == pointer) return press;
  }
  presses_.emplace_back().event.pointer = pointer;
  return presses_.back();
}

Object* Pointers::offer(Object* from, Handler handler, PointerEvent& event) {
  for (Ref<Object> above = from; above;) {
    // Read before the handlers run, since they may destroy the object or move it elsewhere.
    const Ref<Object> next = above->parent();
    bool kept = false;
    for (PointerListener* listener : listenersOn(*above)) {
      event.passed_ = false;
      event.offeredTo_ = above;
      guarded("pointer handler", dynamic_cast<Referable*>(listener), [&] { (listener->*handler)(event); });
      // The other listeners on the same object still get the event after one has kept it; a single
      // one that does not pass it stops the climb.
      kept = kept || !event.passed_;
    }
    if (kept) return above;
    above = next;
  }
  return nullptr;
}

void Pointers::step() {
  // The back key leaves the field that somebody writes in, and not the window around it as well.
  if (selected_ && input().wasPressed(Key::Escape)) {
    input().take(Key::Escape);
    select(nullptr);
  }
  // A finger that was lifted hovers until the frame is over, so that the game still knows where its tap went.
  const bool fingersOnly = input().isTouchScreen();
  // Mouse presses outlive the button, because the mouse goes on hovering. On a touch screen they
  // are dropped too.
  const auto isGone = [&](const Press& press) { return !press.down && (fingersOnly || press.event.pointer >= 0); };
  for (auto& press : presses_) {
    // Whatever was entered is told of the leaving before the Press is erased.
    if (isGone(press)) hover(press, nullptr);
  }
  std::erase_if(presses_, isGone);
  if (!fingersOnly) return stepMouse();
  const auto touches = input().touches();
  for (const Touch& touch : touches) stepTouch(pressOf(touch.finger), touch);
}

void Pointers::stepMouse() {
  const Vector2 position = input().mousePosition();
  Press& press = pressOf(PointerEvent::kMouse);
  press.event.position = position;
  hover(press, topmostAt(position));

  press.event.scrolled = input().wheel();
  if (press.event.scrolled.squaredLength() > 0) offer(press.event.over, &PointerListener::onScroll, press.event);

  // The first touch stands for the left button here and shares its Press with the hovering mouse.
  if (const Touch* touch = input().touch(0)) stepTouch(press, *touch);
  stepButton(MouseButton::Right);
  stepButton(MouseButton::Middle);
}

void Pointers::stepButton(MouseButton button) {
  // Each further button has a Press of its own, so a right press does not disturb a drag with the
  // left.
  Press& press = pressOf(PointerEvent::kMouse - static_cast<int>(button));
  const bool down = input().isDown(button);
  // Must be worked out before the old position is overwritten below.
  const Vector2 moved = input().mousePosition() - press.event.position;
  press.event.button = button;
  press.event.position = input().mousePosition();
  if (down && !press.down) {
    press.hit = topmostAt(press.event.position);
    begin(press);
  } else if (down) {
    hold(press, moved);
  } else if (press.down) {
    end(press, false);
  }
}

void Pointers::stepTouch(Press& press, const Touch& touch) {
  press.event.position = touch.position;
  if (touch.phase == Touch::Phase::Began) {
    press.event.pressPosition = touch.position - touch.moved;
    // A finger seen at 110 after moving by 10 is looked up at 100, where it came down.
    hover(press, topmostAt(press.event.pressPosition));
    press.hit = press.event.over;
    begin(press);
    if (touch.moved.squaredLength() > 0) hold(press, touch.moved);
    return;
  }
  if (!press.down) return;
  hover(press, topmostAt(touch.position));
  // A finger may still have moved in the frame that lifts it, and that last bit of way belongs to
  // the drag.
  if (touch.isDown() || touch.moved.squaredLength() > 0) hold(press, touch.moved);
  if (!touch.isDown()) end(press, touch.phase == Touch::Phase::Cancelled);
}

// Which one it is of a series of fast taps, and whether it is meant for what lies under it.
void Pointers::placeInSeries(Press& press) {
  PointerEvent& event = press.event;
  // Measured from press to press, however long the earlier one was held.
  const bool isFast = event.pressTime - lastTap_.time < kSecondsOfFastTap;
  const bool isOnSame = press.hit && lastTap_.object == press.hit;
  const bool isOnSpot = distance(event.position, lastTap_.position) <= dragThreshold();
  event.taps = isFast && (isOnSame || isOnSpot) ? lastTap_.count + 1 : 1;
  // Whoever takes one row after the other means the next one, which has moved up.
  const bool isOnNextRow = lastTap_.list && lastTap_.list == listAround(press.hit);
  // A fight may begin under his hand, and then he strikes on.
  if (press.hit != lastTap_.underHand) {
    // The clock starts with the first press on something new and runs on while presses keep
    // hitting it.
    lastTap_.underHand = press.hit;
    lastTap_.underHandSince = event.pressTime;
  }
  const auto* button = press.hit ? press.hit->findAbove<Button>() : nullptr;
  const bool isNoticed = event.pressTime - lastTap_.underHandSince >= kSecondsToNotice;
  const bool isMeantByNow = isNoticed && button && button->countsEveryTap;
  // The rest of a series is a fast tap on the old spot that hits something else. If a window
  // closes under quick taps, the next one does not press what lay behind it. A button that counts
  // every tap takes them once 0.7 seconds have gone by since the first press on it.
  press.isRest = event.taps > 1 && !isOnSame && !isOnNextRow && !isMeantByNow;
}

void Pointers::begin(Press& press) {
  PointerEvent& event = press.event;
  press.down = true;
  press.longPressTold = false;
  event.pressPosition = event.position;
  // placeInSeries() reads this time, so it has to be set before that call.
  event.pressTime = time().realNow();
  event.dragging = false;
  event.dragged = nullptr;
  placeInSeries(press);

  // Whoever wrote in a field has finished when the player goes on to something else.
  if (selected_ && !(press.hit && press.hit->isBelow(*selected_))) select(nullptr);
  // Null here also means that end() will send no release.
  event.pressed = press.isRest ? nullptr : offer(press.hit, &PointerListener::onPress, event);
}

void Pointers::hold(Press& press, Vector2 moved) {
  PointerEvent& event = press.event;
  event.moved = moved;
  // Dragging can begin without a taker. Then no drag events follow and no long press either, but
  // end() may still make a tap of it.
  if (!event.dragging && distance(event.position, event.pressPosition) > dragThreshold()) startDrag(press);
  if (event.dragged) {
    if (moved.squaredLength() > 0) offer(event.dragged, &PointerListener::onDrag, event);
  } else if (!event.dragging && !press.longPressTold && time().realNow() - event.pressTime >= kSecondsOfLongPress) {
    press.longPressTold = true;
    offer(press.hit, &PointerListener::onLongPress, event);
  }
}

void Pointers::startDrag(Press& press) {
  PointerEvent& event = press.event;
  event.dragging = true;
  event.dragged = offer(press.hit, &PointerListener::onDragStart, event);
  // Somebody else has taken over: the press ends without a tap.
  if (event.dragged && event.pressed && event.pressed != event.dragged)
    offer(std::exchange(event.pressed, nullptr), &PointerListener::onRelease, event);
}

void Pointers::end(Press& press, bool cancelled) {
  PointerEvent& event = press.event;
  press.down = false;
  // The release comes before the tap or the end of the drag. event.pressed is cleared afterwards,
  // since tap() still compares with it.
  if (event.pressed) offer(event.pressed, &PointerListener::onRelease, event);
  if (event.dragged) {
    offer(event.dragged, &PointerListener::onDragEnd, event);
  } else if (!cancelled) {
    tap(press);
  }
  event.pressed = event.dragged = nullptr;
  event.dragging = false;
  event.moved = {};
}

void Pointers::tap(Press& press) {
  PointerEvent& event = press.event;
  // Kept for the rest of a series too, so that the series goes on. The object and its list are
  // noted for real taps alone, so what has just appeared does not pass for the thing tapped
  // before.
  lastTap_.position = event.pressPosition;
  lastTap_.time = event.pressTime;
  lastTap_.count = event.taps;
  if (press.isRest) return;
  lastTap_.object = press.hit;
  lastTap_.list = listAround(press.hit);
  const Ref<Object> over = topmostAt(event.position);
  // Pressed on a button's text and released on its picture, the tap starts at the button. Released
  // on its neighbour, it would start at their common parent, which the check below turns away if
  // the button had kept the press.
  Object* start = commonAbove(press.hit, over);
  if (!start) return;
  // Released on something else than what had taken the press: no tap.
  if (event.pressed && !start->isBelow(*event.pressed)) return;
  offer(start, &PointerListener::onTap, event);
}

void Pointers::hover(Press& press, Object* over) {
  PointerEvent& event = press.event;
  // If the object under the pointer has gone, both sides may be null while its parents still count
  // as entered; they must hear that the pointer left.
  if (event.over == over && (over || press.entered.empty())) return;
  event.over = over;

  // Leaving is told before entering. Going from one button to its neighbour, the first is left and
  // the second entered, while the panel around both hears nothing.
  for (const auto& left : std::exchange(press.entered, {})) {
    if (!left) continue;
    if (over && over->isBelow(*left)) {
      press.entered.push_back(left);
      continue;
    }
    for (PointerListener* listener : listenersOn(*left)) {
      guarded("pointer handler", dynamic_cast<Referable*>(listener), [&] { listener->onPointerLeave(event); });
    }
  }
  std::vector<Ref<Object>> chain;
  // The whole chain is gathered before a handler can change the tree.
  for (Object* above = over; above; above = above->parent()) chain.push_back(above);
  for (const auto& object : chain) {
    if (!object) continue;
    if (std::find(press.entered.begin(), press.entered.end(), object) != press.entered.end()) continue;
    press.entered.push_back(object);
    for (PointerListener* listener : listenersOn(*object)) {
      guarded("pointer handler", dynamic_cast<Referable*>(listener), [&] { listener->onPointerEnter(event); });
    }
  }
}
