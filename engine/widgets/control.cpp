/*
 * Turns pointer events into taps, switches and slider values, and tells others of them. A change
 * first updates the stored state, then what shows it, then runs the calls listed by name, and last
 * `tapped` or `changed`. Calls by name go through runCall(), which looks for the operation on the
 * objects above or on a named object. Running toggles enter themselves into the list of their
 * group, through which set() finds the one to switch off. Sliders and scroll bars share their
 * value logic and differ in how showValue() places the handle.
 */
#include "engine/widgets/control.h"

#include <charconv>

#include "engine/core/log.h"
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

// 3 and 2.5 are numbers, true and false are flags, everything else is a text; quotes make a text of anything.
Argument readArgument(std::string_view text) {
  // The check of the size keeps a lone quote mark from counting as both the first and the last
  // one.
  if (text.size() > 1 && text.front() == '"' && text.back() == '"') return std::string(text.substr(1, text.size() - 2));
  if (text == "true" || text == "false") return text == "true";
  const char* const end = text.data() + text.size();
  int whole = 0;
  // A number counts only if it uses up the whole text: reading 2.5 as an int stops at the point
  // and leaves it to the float below, and 3px stays a text.
  if (std::from_chars(text.data(), end, whole).ptr == end) return whole;
  float number = 0;
  if (std::from_chars(text.data(), end, number).ptr == end) return number;
  return std::string(text);
}

bool has(const Object& object, std::string_view operation) {
  for (const Component* component : object.components()) {
    if (component->classInfo().operation(operation)) return true;
  }
  return false;
}

}  // namespace

// "Door.open(true)" calls `open` on the object Door with true in place of `value`. "open" alone
// goes to the nearest object, from `from` upwards, that has such an operation, and passes `value`
// on. Answers false if no object is found.
bool runCall(Object& from, std::string_view call, const Argument& value) {
  Argument argument = value;
  const auto bracket = call.find('(');
  if (bracket != std::string_view::npos && call.ends_with(')'))
    argument = readArgument(call.substr(bracket + 1, call.size() - bracket - 2));
  // The bracket is cut off before the dot is sought; otherwise the point in "set(2.5)" would be
  // taken for the end of a name.
  const std::string_view path = call.substr(0, bracket);
  const auto dot = path.rfind('.');
  const std::string_view operation = dot == std::string_view::npos ? path : path.substr(dot + 1);

  if (dot == std::string_view::npos) {
    for (Object* above = &from; above; above = above->parent()) {
      if (has(*above, operation)) return above->call(operation, argument);
    }
    return false;
  }
  const std::string_view name = path.substr(0, dot);
  // The tree of the caller comes first, so that with several copies of a window each one reaches
  // its own parts. Only then is the name sought elsewhere, among inactive objects too.
  Object* owner = from.root().descendant(name);
  if (!owner) owner = findObject(name, Inactive::Include);
  return owner && owner->call(operation, argument);
}

// Every enabled group on the way up can refuse. One that stands alone ends the search, but its own
// refusal is checked before that; disabled groups are passed over.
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
  if (interactive_ == interactive) return;
  interactive_ = interactive;
  showState();
}

void Control::runCalls(const std::vector<std::string>& calls, const Argument& value) {
  // Works on a copy, since a call may change the very list it came from.
  const std::vector<std::string> all = calls;
  for (const std::string& call : all) {
    if (!runCall(object(), call, value))
      logError("{}: there is no operation {} for it to call.", object().name(), call);
  }
}

void Control::showState() {
  Widget* shown = face ? face.get() : object().find<Widget>();
  // Locked hides pressed, and pressed hides hovered.
  if (shown) shown->setTint(!interactive_ ? kLocked : pressed_ ? kPressed : hovered_ ? kHovered : kIdle);
}

void Control::onDisable() {
  pressed_ = hovered_ = false;
}

void Control::onPress(PointerEvent& event) {
  if (event.button != MouseButton::Left) return event.pass();
  // A press on a locked control is taken but does not show as pressed.
  pressed_ = isInteractive();
  showState();
}

void Control::onRelease(PointerEvent&) {
  pressed_ = false;
  showState();
}

void Control::onPointerEnter(PointerEvent&) {
  hovered_ = true;
  showState();
}

void Control::onPointerLeave(PointerEvent&) {
  hovered_ = pressed_ = false;
  showState();
}

void Button::onTap(PointerEvent& event) {
  if (event.button != MouseButton::Left) return event.pass();
  if (isInteractive()) tap();
}

void Button::tap() {
  runCalls(onTapped, {});
  tapped();
}

void Toggle::onCreate() {
  showMark();
}

void Toggle::onEnable() {
  Control::onEnable();
  // Enters the toggle again after onDisable() has taken it out. setGroup() removes an old entry
  // first, so it stands in the list once.
  if (group_) setGroup(group_);
  showMark();
}

void Toggle::onDisable() {
  Control::onDisable();
  if (group_) std::erase_if(group_->toggles_, [&](const Ref<Toggle>& toggle) { return !toggle || toggle == this; });
}

void Toggle::setGroup(ToggleGroup* group) {
  if (group_) std::erase_if(group_->toggles_, [&](const Ref<Toggle>& toggle) { return !toggle || toggle == this; });
  group_ = group;
  // A toggle that is not running only remembers its group; onEnable() enters it later.
  if (!group || !isRunning()) return;
  // The one that comes last stays on.
  Toggle* other = on_ ? group->on() : nullptr;
  group->toggles_.push_back(this);
  if (other) other->set(false, true);
}

void Toggle::onTap(PointerEvent& event) {
  if (event.button != MouseButton::Left) return event.pass();
  if (isInteractive()) setOn(!on_);
}

void Toggle::set(bool on, bool tells) {
  if (on == on_) return;
  const Ref<ToggleGroup> group = isRunning() ? group_ : nullptr;
  // Where the group does not allow none, the one that is on cannot be switched off by itself;
  // switching on another one replaces it.
  if (!on && group && !group->allowsNone_ && group->on() == this) return;

  // Sought while on_ is still false, or the search could find this toggle itself.
  Toggle* const other = on && group ? group->on() : nullptr;
  on_ = on;
  showMark();
  if (other) {
    // Written directly, because set(false) on the other one may be refused by a group that does
    // not allow none.
    other->on_ = false;
    other->showMark();
    if (tells) other->tell();
  }
  // The calls of the other toggle may have switched this one back, and then its news is out of
  // date.
  if (tells && on_ == on) tell();
}

void Toggle::tell() {
  // Kept apart so that `changed` gets the same value as the calls, even if one of them switches
  // the toggle.
  const bool now = on_;
  runCalls(onChanged, now);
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

std::vector<Toggle*> ToggleGroup::toggles() const {
  std::vector<Toggle*> all;
  for (const auto& toggle : toggles_) {
    if (toggle) all.push_back(toggle);
  }
  return all;
}

void ToggleGroup::switchAllOff(bool tells) {
  // Lifts the rule for the length of the loop, as set() would refuse to switch off the last one.
  // The loop runs over the copy from toggles(), so calls may enter or leave the group meanwhile.
  const bool allowed = std::exchange(allowsNone_, true);
  for (Toggle* toggle : toggles()) toggle->set(false, tells);
  allowsNone_ = allowed;
}

void Slider::setRange(float least, float most) {
  least_ = least;
  most_ = most;
  set(value_, true);
  // The value may stay while its place changes: 5 lies halfway in 0 to 10 but at a quarter in 0 to
  // 20.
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
  // With `most` below `least` the range shrinks to `least` alone.
  value = clamp(value, least_, std::max(least_, most_));
  // By default halves go to the even neighbour: 2.5 becomes 2 and 3.5 becomes 4.
  if (wholeNumbers_) value = std::nearbyint(value);
  if (value == value_) return;
  value_ = value;
  showValue();
  if (!tells) return;
  runCalls(onChanged, value);
  changed(value);
}

void Slider::showValue() {
  const bool backwards = way_ == SliderWay::Left || way_ == SliderWay::Down;
  const float place = backwards ? 1 - part() : part();
  // At a part of 0.25, a slider to the right fills 0 to 0.25. One to the left has its place at
  // 0.75 and fills 0.75 to 1.
  const float from = backwards ? place : 0, to = backwards ? 1 : place;
  if (filled) isUpright() ? filled->setAnchors({0, from}, {1, to}) : filled->setAnchors({from, 0}, {to, 1});
  if (handle) isUpright() ? handle->setAnchors({0, place}, {1, place}) : handle->setAnchors({place, 0}, {place, 1});
}

void Slider::follow(const PointerEvent& event) {
  if (!isInteractive()) return;
  const Rectangle& track = needRectangle(object());
  const Area room = track.area();
  const Vector2 at = track.toLocal({event.position.x, event.position.y, 0});
  const float place = isUpright() ? partOfWay(room.low.y, room.high.y, at.y) : partOfWay(room.low.x, room.high.x, at.x);
  // The mirror image of showValue(), so that the handle lands under the pointer in all four ways.
  setPart(way_ == SliderWay::Left || way_ == SliderWay::Down ? 1 - place : place);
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
  if (handleSize_ == part) return;
  handleSize_ = part;
  showValue();
}

void ScrollBar::showValue() {
  if (!handle) return;
  const bool backwards = way_ == SliderWay::Left || way_ == SliderWay::Down;
  // The handle travels only the room it leaves free: with size 0.2 it covers 0.4 to 0.6 at part
  // 0.5 and 0.8 to 1 at part 1, so it stays on the track.
  const float from = (backwards ? 1 - part() : part()) * (1 - handleSize_), to = from + handleSize_;
  isUpright() ? handle->setAnchors({0, from}, {1, to}) : handle->setAnchors({from, 0}, {to, 1});
}
