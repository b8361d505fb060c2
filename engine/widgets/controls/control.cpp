/*
 * Turns pointer events into taps, switches and values for widgets that share one locking rule and
 * one set of state colours. The handlers ask isInteractive() and then end in tap() or a private
 * set(), which tells the content's Binding before the code's Event. A toggle keeps its group while
 * it is disabled, but the group lists it only between onEnable() and onDisable(), so the rules of
 * a group bind running toggles alone.
 */
#include "engine/widgets/controls/control.h"

#include "engine/core/scene.h"
#include "engine/widgets/widget_group.h"

REGISTER(Control)
REGISTER(Button)
REGISTER(Toggle)
REGISTER(ToggleGroup)
REGISTER(Slider)
REGISTER(ScrollBar)

namespace {

constexpr Colour kIdle{0.93f, 0.93f, 0.93f, 1};
constexpr Colour kHovered{1, 1, 1, 1};
constexpr Colour kPressed{0.7f, 0.7f, 0.7f, 1};
constexpr Colour kLocked{0.5f, 0.5f, 0.5f, 0.75f};
constexpr Colour kLockedWords{1, 1, 1, 0.4f};
constexpr const char* kCaption = "Label";

}  // namespace

// Groups are asked from the control upwards. One that stands alone ends the walk, so locks further
// up do not count, but its own lock does, since that is tested first.
bool Control::isInteractive() const {
  if (!interactive_ || !isRunning()) return false;
  for (const Object* above = &object(); above; above = above->parent()) {
    const auto* group = above->find<WidgetGroup>();
    if (!group || !group->isEnabled()) continue;
    if (!group->isInteractive()) return false;
    if (group->standsAlone()) return true;
  }
  return true;
}

void Control::setInteractive(bool interactive) {
  if (std::exchange(interactive_, interactive) != interactive) showState();
}

// The first match wins: locked, pressed, hovered, idle. It reads the control's own flag, so a lock
// from a group above does not change these colours.
void Control::showState() {
  Widget* shown = face ? face.get() : object().find<Widget>();
  if (shown) shown->setTint(!interactive_ ? kLocked : pressed_ ? kPressed : hovered_ ? kHovered : kIdle);
  // Bright words on a grey plate would still ask to be pressed.
  const Object* caption = object().child(kCaption);
  if (auto* words = caption ? caption->find<Widget>() : nullptr) words->setTint(interactive_ ? kHovered : kLockedWords);
}

void Control::onDisable() {
  // No redraw is needed, since Control::onEnable() paints the state afresh.
  pressed_ = hovered_ = false;
}

void Control::onPress(PointerEvent& event) {
  if (event.button != MouseButton::Left) return event.pass();
  pressed_ = isInteractive();
  showState();
  if (pressed_) held(true);
}

void Control::onRelease(PointerEvent&) {
  pressed_ = false;
  showState();
  held(false);
}

void Control::onPointerEnter(PointerEvent&) {
  hovered_ = true;
  showState();
}

void Control::onPointerLeave(PointerEvent&) {
  // Coming back with the button still down gives the hovered colour, not the pressed one.
  hovered_ = pressed_ = false;
  showState();
}

void Button::onTap(PointerEvent& event) {
  if (event.button != MouseButton::Left) return event.pass();
  if (event.taps > 1 && !countsEveryTap) return;
  isInteractive() ? tap() : anyTapped(*this, false);
}

// It does not ask isInteractive(), so a call from code also works on a locked button.
void Button::tap() {
  anyTapped(*this, true);
  onTapped(*this);
  tapped();
}

void Toggle::onCreate() {
  showMark();
}

void Toggle::onEnable() {
  Control::onEnable();
  // Joins again after onDisable() has taken it out. If it is still on, a toggle switched on
  // meanwhile goes off.
  if (group_) setGroup(group_);
  showMark();
}

void Toggle::onDisable() {
  Control::onDisable();
  leaveGroup();
}

void Toggle::leaveGroup() {
  // group_ stays set, which is what lets onEnable() join again.
  if (group_) std::erase_if(group_->toggles_, [&](const Ref<Toggle>& toggle) { return !toggle || toggle == this; });
}

void Toggle::setGroup(ToggleGroup* group) {
  leaveGroup();
  group_ = group;
  if (!group || !isRunning()) return;
  // It must join first: the other refuses to go off unless it finds a toggle on beside itself, and
  // that is this one.
  group->toggles_.push_back(this);
  // The one that comes last stays on.
  Toggle* const other = on_ ? group->onBeside(*this) : nullptr;
  if (other) other->set(false, true);
}

void Toggle::onTap(PointerEvent& event) {
  if (event.button != MouseButton::Left) return event.pass();
  anyTapped(*this, isInteractive());
  if (isInteractive()) setOn(!on_);
}

void Toggle::set(bool on, bool tells) {
  if (on == on_) return;
  const Ref<ToggleGroup> group = isRunning() ? group_ : nullptr;
  if (!on && group && !group->allowsNone_ && !group->onBeside(*this)) return;

  Toggle* const other = on && group ? group->on() : nullptr;
  // Both states are written before either is told. With A on, switching B on gives B on and A off,
  // then A tells false and B tells true.
  on_ = on;
  showMark();
  if (other) {
    other->on_ = false;
    other->showMark();
    if (tells) other->tell();
  }
  // A listener of the other toggle may have switched this one back, and then there is no "on" left
  // to tell.
  if (tells && on_ == on) tell();
}

void Toggle::tell() {
  // Copied, so that both receivers hear the same value even if the first one flips the toggle.
  const bool now = on_;
  onChanged(*this, now);
  changed(now);
}

void Toggle::showMark() {
  if (mark) mark->setEnabled(on_);
}

Toggle* ToggleGroup::on() const {
  for (const auto& toggle : toggles_) {
    if (toggle && toggle->on_) return toggle;
  }
  return nullptr;
}

Toggle* ToggleGroup::onBeside(const Toggle& toggle) const {
  for (const auto& other : toggles_) {
    if (other && other->on_ && other != &toggle) return other;
  }
  return nullptr;
}

std::vector<Toggle*> ToggleGroup::toggles() const {
  std::vector<Toggle*> all;
  for (const auto& toggle : toggles_) {
    if (toggle) all.push_back(toggle);
  }
  return all;
}

void ToggleGroup::switchAllOff(bool tells) {
  // Without this the last toggle that is on would refuse to go off.
  const bool allowed = std::exchange(allowsNone_, true);
  for (Toggle* toggle : toggles()) toggle->set(false, tells);
  allowsNone_ = allowed;
}

void Slider::setRange(float least, float most) {
  least_ = least;
  most_ = most;
  set(value_, true);
  // set() returns early when the value still fits, yet its place may have moved: 5 lies at 0.5
  // between 0 and 10, but at 0.25 between 0 and 20.
  showValue();
}

void Slider::setWholeNumbers(bool whole) {
  wholeNumbers_ = whole;
  set(value_, true);
}

void Slider::setWay(SliderWay way) {
  way_ = way;
  showValue();
}

void Slider::set(float value, bool tells) {
  // If the ends are the wrong way round, least_ wins.
  value = clamp(value, least_, std::max(least_, most_));
  if (wholeNumbers_) value = std::nearbyint(value);
  if (value == value_) return;
  value_ = value;
  showValue();
  if (!tells) return;
  onChanged(*this, value);
  changed(value);
}

void Slider::showValue() {
  const float place = placeOf(part());
  // The bar runs between the start and the value. For Left the start is at 1, so a part of 0.25
  // fills 0.75 to 1.
  const auto [from, to] = std::minmax({placeOf(0), place});
  if (filled) isUpright() ? filled->setAnchors({0, from}, {1, to}) : filled->setAnchors({from, 0}, {to, 1});
  if (handle) putHandle(place, place);
}

// Across its way the handle keeps the place that it has.
void Slider::putHandle(float from, float to) {
  const Vector2 low = handle->lowAnchor(), high = handle->highAnchor();
  isUpright() ? handle->setAnchors({low.x, from}, {high.x, to}) : handle->setAnchors({from, low.y}, {to, high.y});
}

void Slider::follow(const PointerEvent& event) {
  if (!isInteractive()) return;
  const Rectangle& track = needRectangle(object());
  const Area room = track.area();
  const Vector2 at = track.toLocal({event.position.x, event.position.y, 0});
  const float place = isUpright() ? partOfWay(room.low.y, room.high.y, at.y) : partOfWay(room.low.x, room.high.x, at.x);
  // placeOf() undoes itself: on a Left slider a finger at 0.8 gives a part of 0.2.
  setPart(placeOf(place));
}

void Slider::onPress(PointerEvent& event) {
  Control::onPress(event);
  follow(event);
}

void Slider::onDragStart(PointerEvent& event) {
  // What only shows a value does not stop the list around it.
  if (!isInteractive()) return event.pass();
  follow(event);
}

void Slider::onDrag(PointerEvent& event) {
  follow(event);
}

void ScrollBar::setHandleSize(float part) {
  part = clamp01(part);
  if (std::exchange(handleSize_, part) != part) showValue();
}

void ScrollBar::showValue() {
  if (!handle) return;
  // The handle travels over the room it leaves free, so it stays inside the bar: at size 0.3 a
  // part of 0.5 covers 0.35 to 0.65, and a part of 1 covers 0.7 to 1.
  const float from = placeOf(part()) * (1 - handleSize_);
  putHandle(from, from + handleSize_);
}
