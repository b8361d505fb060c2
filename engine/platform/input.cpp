/*
 * Gathers what arrives between two frames into state that the game then reads. Feeding calls such
 * as `beginTouch` and `pressKey` fill the touches, the held sets and the one-frame sets;
 * `endFrame`, run at the draw turn, moves each touch on to its next phase and empties what
 * belonged to the frame.
 */
#include "engine/platform/input.h"

#include <algorithm>

#include "engine/core/run.h"

namespace {

constexpr int kMouseFinger = 0;

PerRun<Input> theInput;

const FrameSystem endingFrames(Turn::Draw, [] { theInput.endFrame(); });

}  // namespace

Input& input() {
  return theInput;
}

Touch* Input::find(int finger) {
  const auto found =
      std::find_if(touches_.begin(), touches_.end(), [&](const Touch& touch) { return touch.finger == finger; });
  return found == touches_.end() ? nullptr : &*found;
}

const Touch* Input::touch(int finger) const {
  return const_cast<Input*>(this)->find(finger);
}

void Input::beginTouch(int finger, Vector2 position) {
  // Without the erase, the note of the earlier lift would make `endFrame` end the new touch after
  // its first frame.
  if (Touch* touch = find(finger)) {
    // The last tap of this finger has not been seen to its end yet: it ends here.
    ending_.erase(finger);
    *touch = {.finger = finger, .position = position};
  } else {
    touches_.push_back({.finger = finger, .position = position});
  }
}

void Input::moveTouch(int finger, Vector2 position) {
  Touch* touch = find(finger);
  if (!touch || !touch->isDown()) return;
  // Adds up over several events: from 10 to 12 to 15 gives 5. A touch in Began keeps that phase
  // all the same.
  touch->moved += position - touch->position;
  touch->position = position;
  if (touch->phase == Touch::Phase::Still) touch->phase = Touch::Phase::Moved;
}

void Input::endTouch(int finger, bool cancelled) {
  Touch* touch = find(finger);
  if (!touch || !touch->isDown()) return;
  // A lift in the first frame is only noted, so that Began can still be seen; `endFrame` sets the
  // final phase.
  if (touch->phase == Touch::Phase::Began) {
    ending_[finger] = cancelled;
  } else {
    touch->phase = cancelled ? Touch::Phase::Cancelled : Touch::Phase::Ended;
  }
}

void Input::moveMouse(Vector2 position) {
  mouse_ = position;
  if (!touchScreen_) moveTouch(kMouseFinger, position);
}

void Input::pressMouse(MouseButton button) {
  mouseDown_.insert(button);
  if (!touchScreen_ && button == MouseButton::Left) beginTouch(kMouseFinger, mouse_);
}

void Input::releaseMouse(MouseButton button) {
  mouseDown_.erase(button);
  if (!touchScreen_ && button == MouseButton::Left) endTouch(kMouseFinger);
}

void Input::pressKey(Key key) {
  // The insertion fails for a key already held, so a repeat is typed again but not pressed again.
  if (keysDown_.insert(key).second) keysPressed_.insert(key);
  typedKeys_.push_back(key);
}

void Input::releaseAll() {
  keysDown_.clear();
  mouseDown_.clear();
  buttons_.clear();
  axes_.clear();
  for (const Touch& touch : touches_) endTouch(touch.finger, true);
}

// A set value other than 0 wins over the keys. Right and D together still give 1, Left with Right
// gives 0.
float Input::axis(std::string_view name) const {
  const auto found = axes_.find(name);
  if (found != axes_.end() && found->second != 0) return found->second;
  auto between = [&](Key low, Key otherLow, Key high, Key otherHigh) {
    return static_cast<float>((isDown(high) || isDown(otherHigh)) - (isDown(low) || isDown(otherLow)));
  };
  if (name == "Horizontal") return between(Key::Left, Key::A, Key::Right, Key::D);
  if (name == "Vertical") return between(Key::Down, Key::S, Key::Up, Key::W);
  return 0;
}

void Input::setAxis(std::string_view name, float value) {
  axes_.insert_or_assign(std::string(name), value);
}

bool Input::wasButtonPressed(std::string_view name) const {
  const auto found = buttons_.find(name);
  return (found != buttons_.end() && found->second) || (name == "Jump" && wasPressed(Key::Space));
}

void Input::setButton(std::string_view name, bool down) {
  if (down) {
    // An existing entry is left alone, so a button reported down again while held is no new press.
    buttons_.emplace(name, true);
  } else if (const auto found = buttons_.find(name); found != buttons_.end()) {
    buttons_.erase(found);
  }
}

void Input::endFrame() {
  // Finished touches go before the noted lifts are applied; the other way round, a quick tap would
  // vanish before its last phase was seen.
  std::erase_if(touches_, [](const Touch& touch) { return !touch.isDown(); });
  for (Touch& touch : touches_) {
    const auto ending = ending_.find(touch.finger);
    touch.phase = ending == ending_.end() ? Touch::Phase::Still
                  : ending->second        ? Touch::Phase::Cancelled
                                          : Touch::Phase::Ended;
    touch.moved = {};
  }
  ending_.clear();
  wheel_ = {};
  keysPressed_.clear();
  typedKeys_.clear();
  typedText_.clear();
  for (auto& [name, pressed] : buttons_) pressed = false;
}
