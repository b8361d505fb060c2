/*
 * Lets keys and gamepad buttons tap the buttons of windows, and shows which key belongs to which.
 * Each `ButtonKey` checks its key every frame, drops presses that were not meant for it and taps
 * its button; they share `lastPress`, so a quick series is noticed across buttons. Its `KeyCap`
 * hangs below the button and changes its sign with the device in use. `LearningOfKeys` counts the
 * minutes after which caps for learners disappear.
 */
#include "game/ui/helpers/button_keys.h"

#include <algorithm>

#include "engine/content/content.h"
#include "engine/core/clock.h"
#include "engine/core/scene.h"
#include "engine/platform/gamepad.h"
#include "engine/widgets/controls/control.h"
#include "engine/widgets/controls/joystick.h"
#include "engine/widgets/controls/text_input.h"
#include "engine/widgets/label.h"
#include "engine/widgets/rectangle.h"
#include "engine/widgets/translation.h"
#include "engine/widgets/widget_group.h"
#include "game/core/saving/stored_value.h"
#include "game/ui/popups/exit_game.h"

REGISTER(LearningOfKeys)
REGISTER(KeyCap)
REGISTER(ButtonKey)
REGISTER(StickForFingers)
REGISTER(NumberedButtons)

namespace {

constexpr const char* kCapTemplate = "hud/KeyCap";
constexpr float kCapBelowWords = 10;  // lower than on a round button, whose sign leaves more room
constexpr float kOpacityWithoutKey = 0.15f, kOpacityWithKey = 0.5f;
constexpr float kSecondsOfStickFading = 0.3f;
constexpr StoredValue<int> kMinutesWithKeys{"MinutesWithKeys", 0}, kMinutesWithGamepad{"MinutesWithGamepad", 0};
constexpr int kMinutesOfLearning = 60;
constexpr Key kNumbers[] = {Key::Digit1, Key::Digit2, Key::Digit3};
constexpr double kSecondsOfBlow = 0.8;

// Fast presses of one key are a series, like fast taps on one spot, and may also meet another button than the first.
struct LastPress {
  Key key = Key::None;
  double time = 0;
};
PerRun<LastPress> lastPress;

const StoredValue<int>& minutesPlayed() {
  // The two are learnt apart: an hour with keys says nothing about the gamepad.
  return Gamepad::isInUse ? kMinutesWithGamepad : kMinutesWithKeys;
}

std::string signOnKeyboard(Key key) {
  // "Digit2" becomes "2"; other names stay whole.
  const std::string name = textOf(key);
  return name.starts_with("Digit") ? name.substr(name.size() - 1) : name;
}

std::string signOnGamepad(Key key) {
  const auto* button = std::ranges::find(Gamepad::kButtons, key, &Gamepad::Button::key);
  // A key that no gamepad button stands for gets an empty sign, and `showFor` then hides the
  // plate.
  return button == std::end(Gamepad::kButtons) ? "" : button->sign;
}

// Whether the player sees that he can't press it now, and not merely a window that is covered by another one.
bool isGreyOnTop(const Button& button) {
  const auto* menu = button.object().findAbove<MenuExit>();
  return !button.interactive() && menu && menu->isOnTop();
}

}  // namespace

bool wasPressedAsCommand(Key key) {
  return input().wasPressed(key) && std::ranges::none_of(findEvery<TextInput>(), &TextInput::isSelected);
}

bool LearningOfKeys::isOver() {
  return minutesPlayed().get() >= kMinutesOfLearning;
}

void LearningOfKeys::onFrame() {
  seconds_ += time().realDelta();
  if (seconds_ < 60 || isOver()) return;
  // Only full minutes are stored, so this writes once a minute and not in every frame.
  seconds_ = 0;
  minutesPlayed().set(minutesPlayed().get() + 1);
}

KeyCap& KeyCap::putOn(Object& button, Key key) {
  // The cap has to be a child of the button, since it takes its fading and its place under the
  // mouse from its parent.
  KeyCap& cap = *instantiate(*loadTemplate(kCapTemplate), &button).find<KeyCap>();
  cap.key = key;
  return cap;
}

void KeyCap::onFrame() {
  // What he knows comes first, even with a gamepad. A touch screen only counts while no gamepad is
  // in use.
  const bool isKnown = isForLearners && LearningOfKeys::isOver() && !isUnderMouse();
  const Hands hands = isKnown || (input().isTouchScreen() && !Gamepad::isInUse) ? Hands::Screen
                      : Gamepad::isInUse                                        ? Hands::Gamepad
                                                                                : Hands::Keyboard;
  // Writes the sign only when the device changes. An empty `shownFor_` differs from every device,
  // so the first frame and the one after `turnTo` write it too.
  if (std::exchange(shownFor_, hands) != hands) showFor(hands);
  // On a button that fades, the sign would be lost long before its plate.
  const auto* button = object().parent()->findAbove<WidgetGroup>();
  const float faded = button ? button->opacity() : 1;
  object().find<WidgetGroup>()->setOpacity(partOfWay(kOpacityWithoutKey, kOpacityWithKey, faded));
}

void KeyCap::turnTo(Key other) {
  key = other;
  shownFor_.reset();
}

bool KeyCap::isUnderMouse() const {
  return !Gamepad::isInUse && needRectangle(*object().parent()).worldArea().contains(input().mousePosition());
}

void KeyCap::showFor(Hands hands) {
  const std::string sign = hands == Hands::Keyboard ? signOnKeyboard(key) : signOnGamepad(key);
  // The plate may be hidden from the last time, so inactive parts must be searched as well.
  plate->findBelow<Label>(Inactive::Include)->setText(sign);
  // Few keys have another name in another language.
  plate->findBelow<Translation>(Inactive::Include)->setTerm("Hud/Key_" + sign);
  plate->setActive(hands != Hands::Screen && !sign.empty());
}

void ButtonKey::onEnable() {
  shownIn_ = time().frame();
  shownAt_ = time().realNow();
}

void ButtonKey::onStart() {
  if (!showsKey) return;
  cap_ = &KeyCap::putOn(object(), key);
  Rectangle& place = needRectangle(cap_->object());
  place.setOffset(place.offset() - Vector2{0, kCapBelowWords});
  // `rest` may have been called before there was a cap, so its answer is applied here.
  cap_->object().setActive(!rests_);
}

void ButtonKey::rest(const Button& button, bool rests) {
  // A button can carry several keys, and they rest together.
  for (ButtonKey* one : button.object().findAll<ButtonKey>()) {
    one->rests_ = rests;
    if (one->cap_) one->cap_->object().setActive(!rests);
  }
}

void ButtonKey::turnTo(const Button& button, Key other) {
  for (ButtonKey* one : button.object().findAll<ButtonKey>()) {
    one->key = other;
    if (one->cap_) one->cap_->turnTo(other);
  }
}

// Whoever strikes or drinks while a window comes up does not answer what he hasn't read. It is as old as its first key.
bool ButtonKey::isMeantForFight() const {
  const auto* menu = object().findAbove<MenuExit>();
  const bool isKeyOfFight = key == Key::Space || std::ranges::count(kNumbers, key) > 0;
  if (!menu || !isKeyOfFight) return false;
  const auto keys = menu->object().findAllBelow<ButtonKey>();
  // One key that has been there for 0.8 seconds makes the whole window old enough. At 0.3 seconds
  // after opening, Space is ignored; a button that joins a window open for 5 seconds answers at
  // once, because the others are older.
  return std::ranges::none_of(
      keys, [](const ButtonKey* other) { return time().realNow() - other->shownAt_ >= kSecondsOfBlow; });
}

void ButtonKey::onFrame() {
  // The press that has opened the window is not meant for it.
  if (time().frame() == shownIn_ || rests_ || !wasPressedAsCommand(key) || isMeantForFight()) return;
  auto* button = object().find<Button>();
  if (!button) return;
  if (!button->isInteractive()) {
    // A grey button still reports the press, with false, but only in the window on top.
    if (isGreyOnTop(*button)) Control::anyTapped(*button, false);
    return;
  }
  // The press is used up even if it is dropped below as part of a series.
  input().take(key);
  LastPress& last = lastPress;
  const bool isFast = last.key == key && time().realNow() - last.time < Pointers::kSecondsOfFastTap;
  // Set after the comparison, and by dropped presses too. Someone who drums on a key therefore
  // taps once, until he pauses for `kSecondsOfFastTap`; buttons with `countsEveryTap` take each
  // press.
  last = {key, time().realNow()};
  if (!isFast || button->countsEveryTap) button->tap();
}

void StickForFingers::onFrame() {
  const Joystick& joystick = *object().find<Joystick>();
  const float wanted = input().isTouchScreen() || joystick.value() != Vector2() ? 1 : 0;
  if (opacity_ == wanted) return;
  // Goes from 1 to 0 in 0.3 seconds, so after 0.15 it is at a half. It lands exactly on the wanted
  // value, which lets the comparison above end the work.
  opacity_ = moveTowards(opacity_, wanted, time().realDelta() / kSecondsOfStickFading);
  for (const Rectangle* part : {joystick.base.get(), joystick.stick.get()})
    part->object().find<Widget>()->setTint(Colour().withAlpha(opacity_));
}

void NumberedButtons::onFrame() {
  const auto& buttons = object().children();
  for (std::size_t place = 0; place < std::min(buttons.size(), std::size(kNumbers)); ++place) {
    // Looked at in every frame, because a refilled row brings new buttons without keys. One that
    // has a key keeps it, but still takes up its place in the count.
    if (!buttons[place]->find<ButtonKey>()) buttons[place]->add<ButtonKey>().key = kNumbers[place];
  }
}
