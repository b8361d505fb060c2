/*
 * Turns written steps into what a mouse, a finger, a keyboard and a gamepad would do. Mouse and
 * keys go straight into input(), fingers into SDL's event queue and the gamepad through a virtual
 * SDL joystick, and pass() then gives the game frames in which to notice. pointOf() finds where to
 * point and tells the caller which word comes next. follow() stands apart: it drives the hero's
 * movement controller itself, towards the goal of an arrow. carry() leaves the mouse button
 * pressed until release() lets it go.
 */
#include <SDL.h>

#include <stdexcept>

#include "engine/navigation/navigation.h"
#include "engine/platform/gamepad.h"
#include "engine/platform/input.h"
#include "engine/platform/window.h"
#include "engine/scenery/camera.h"
#include "engine/widgets/rectangle.h"
#include "game/characters/hero/player_movement_controller.h"
#include "game/tutorials/arrow_to_marks.h"
#include "game/tutorials/pointer_handler.h"
#include "game/world/scripts/goal_to_point.h"
#include "player/tour/lookup.h"
#include "player/tour/tour.h"
#include "quest_runtime/quest_settings.h"
#include "quest_runtime/windows/alert_window.h"

namespace {

constexpr int kDragFrames = 10;
constexpr double kLongestWalk = 30;
constexpr float kBeforeSomebody = 1.4f, kStep = 0.6f, kExitToGround = 6;  // metres

// SDL counts a finger's place in parts of the window from the upper left corner, while a tour
// counts from the lower left, so y is turned over: in a window of 1280 by 720 the point 320, 180
// becomes 0.25, 0.75.
void tellOfFinger(Uint32 what, Vector2 point) {
  SDL_Event event{};
  event.type = what;
  event.tfinger.x = point.x / windowSize().x;
  event.tfinger.y = 1 - point.y / windowSize().y;
  SDL_PushEvent(&event);
}

void takeUpMouseAndKeys() {
  input().setTouchScreen(false);
  Gamepad::isInUse = false;
}

SDL_Joystick* gamepad = nullptr;  // plugged in when a tour first needs one

int plugIn() {
  return SDL_JoystickAttachVirtual(SDL_JOYSTICK_TYPE_GAMECONTROLLER, SDL_CONTROLLER_AXIS_MAX, SDL_CONTROLLER_BUTTON_MAX,
                                   0);
}

// part runs from -1 to 1, and 0.5 becomes 16383. Anything beyond would not fit into the 16 bits of
// an axis.
void tilt(SDL_GameControllerAxis axis, double part) {
  SDL_JoystickSetVirtualAxis(gamepad, axis, static_cast<Sint16>(part * SDL_JOYSTICK_AXIS_MAX));
}

// By its name, or by what stands on it: "3" is Digit3, and not the third of all keys.
Key keyNamed(const std::string& name) {
  const bool isDigit = name.size() == 1 && name[0] >= '0' && name[0] <= '9';
  const auto key = parseEnum<Key>(isDigit ? "Digit" + name : name);
  if (!key) throw std::runtime_error("there is no key " + name);
  return *key;
}

}  // namespace

// Moves next past the words it has used, one for a name and three for "at 200 300", so that the
// caller can go on reading from there.
Vector2 Tour::pointOf(const Words& words, std::size_t& next) {
  const std::string& name = word(words, next++, "a widget, a thing or a place");
  if (name == "at") {
    const auto x = static_cast<float>(number(words, next, "x and y")),
               y = static_cast<float>(number(words, next + 1, "x and y"));
    next += 2;
    return {x, y};
  }
  Object& object = objectNamed(name);
  if (!object.activeInScene()) throw std::runtime_error(name + " is not to be seen");
  // A widget already has its place on the screen; a thing of the world has to be projected through
  // the camera.
  if (const auto* widget = object.find<Rectangle>()) return widget->worldArea().centre();
  if (!mainCamera()) throw std::runtime_error("there is no camera");
  const Vector3 point = mainCamera()->worldToScreen(object.position());
  return {point.x, point.y};
}

void Tour::tap(const Words& words) {
  takeUpMouseAndKeys();
  std::size_t next = 1;
  const Vector2 point = pointOf(words, next);
  // The pointer arrives a frame before the press, and the press lasts a frame, so that a game
  // which looks once a frame still sees them one after the other.
  input().moveMouse(point);
  pass(kFrame);
  input().pressMouse(MouseButton::Left);
  pass(kFrame);
  input().releaseMouse(MouseButton::Left);
  pass(2 * kFrame);
}

void Tour::touch(const Words& words) {
  std::size_t next = 1;
  const Vector2 point = pointOf(words, next);
  tellOfFinger(SDL_FINGERDOWN, point);
  pass(2 * kFrame);
  tellOfFinger(SDL_FINGERUP, point);
  pass(2 * kFrame);
}

// The first one is pulled out at once, and the second, which lay beside it, has to step in.
void Tour::takeUpGamepad() {
  if (gamepad) return;
  const int first = plugIn();
  pass(kFrame);
  const int second = plugIn();
  pass(kFrame);
  SDL_JoystickDetachVirtual(first);
  // Device numbers close up when one is pulled out: had the first been 0 and the second 1, the
  // second is now 0.
  gamepad = SDL_JoystickOpen(second - 1);
  if (!gamepad) throw std::runtime_error(SDL_GetError());
  pass(kFrame);
}

void Tour::stick(const Words& words) {
  const double x = number(words, 1, "x and y, from -1 to 1"), y = number(words, 2, "x and y, from -1 to 1");
  takeUpGamepad();
  tilt(SDL_CONTROLLER_AXIS_LEFTX, x);
  // SDL's vertical axis grows downwards, and a tour's y upwards.
  tilt(SDL_CONTROLLER_AXIS_LEFTY, -y);
  pass(number(words, 3, "seconds"));
  tilt(SDL_CONTROLLER_AXIS_LEFTX, 0);
  tilt(SDL_CONTROLLER_AXIS_LEFTY, 0);
  pass(kFrame);
}

// Goes after the first arrow that has a goal, frame by frame, until he stands before somebody, the
// arrow is gone or loses its goal, or an alert speaks up. A walk of more than 30 seconds of game
// time fails.
void Tour::follow(const Words&) {
  const auto arrows = findEvery<PointerHandler>();
  const auto pointing = std::ranges::find_if(arrows, [](const PointerHandler* arrow) { return arrow->goal; });
  const Ref<PlayerMovementController> legs = PlayerMovementController::Instance.get();
  if (pointing == arrows.end() || !legs) throw std::runtime_error("no arrow points anywhere");
  const Ref<PointerHandler> arrow = *pointing;  // gone with the place, where it leads him out
  const auto isSpokenTo = [] { return QuestRuntime::QuestSettings::current().alerts().isVisible(); };
  for (double walked = 0; arrow && legs && arrow->goal && !isSpokenTo(); walked += kFrame) {
    if (walked > kLongestWalk) throw std::runtime_error("he does not get to " + arrow->goal->name());
    // People are talked to from where he stands before them.
    if (distance(arrow->goal->position().atHeight(0), legs->object().position().atHeight(0)) < kBeforeSomebody &&
        !arrow->goal->find<GoalToPoint>() && !arrow->object().findAbove<ArrowToMarks>())
      break;
    // A new order is given only while he stands idle, so that a walk under way is not begun again
    // in each frame.
    if (legs->State == BaseMovementController::CharacterState::Idle) {
      const Vector3 goal = arrow->goal->position() + kUp * kStep;  // indoors its floor lies higher
      const auto ground = navigation().nearest(goal, kBeforeSomebody);
      // Ground is looked for within 1.4 metres of the goal, then within 6, and failing both he is
      // sent to the goal itself.
      legs->MoveTo(ground ? *ground : navigation().nearest(goal, kExitToGround).value_or(goal), 0.3f);
    }
    pass(kFrame);
  }
  if (!legs) return;
  legs->Stop();
  legs->SetIdle();
}

void Tour::pad(const Words& words) {
  const double seconds = number(words, 2, "a button and seconds");
  const SDL_GameControllerButton button = SDL_GameControllerGetButtonFromString(words[1].c_str());
  if (button == SDL_CONTROLLER_BUTTON_INVALID) throw std::runtime_error("a gamepad has no button " + words[1]);
  takeUpGamepad();
  SDL_JoystickSetVirtualButton(gamepad, button, SDL_PRESSED);
  pass(seconds);
  SDL_JoystickSetVirtualButton(gamepad, button, SDL_RELEASED);
  pass(2 * kFrame);
}

void Tour::hold(const Words& words) {
  takeUpMouseAndKeys();
  std::size_t next = 1;
  const Vector2 point = pointOf(words, next);
  input().moveMouse(point);
  input().pressMouse(MouseButton::Left);
  // "hold at 200 300 2" has its seconds in the fourth word after the verb, "hold Chest 2" in the
  // second; next knows which.
  pass(number(words, next, "seconds"));
  input().releaseMouse(MouseButton::Left);
  pass(2 * kFrame);
}

void Tour::drag(const Words& words) {
  carry(words);
  release(words);
}

void Tour::carry(const Words& words) {
  takeUpMouseAndKeys();
  std::size_t next = 1;
  const Vector2 from = pointOf(words, next);
  if (word(words, next, "\"to\" and a second place") != "to")
    throw std::runtime_error("a drag goes from one place \"to\" another");
  const Vector2 to = pointOf(words, ++next);
  input().moveMouse(from);
  pass(kFrame);
  input().pressMouse(MouseButton::Left);
  // The pointer goes in ten equal parts, a frame each: part 3 is 30 percent of the way, and part
  // 10 lies on the second place itself.
  for (int part = 1; part <= kDragFrames; ++part) {
    input().moveMouse(from + (to - from) * (static_cast<float>(part) / kDragFrames));
    pass(kFrame);
  }
}

void Tour::release(const Words&) {
  input().releaseMouse(MouseButton::Left);
  pass(2 * kFrame);
}

void Tour::key(const Words& words) {
  takeUpMouseAndKeys();
  const Key key = keyNamed(word(words, 1, "a key"));
  input().pressKey(key);
  pass(words.size() > 2 ? number(words, 2, "seconds") : kFrame);
  input().releaseKey(key);
  pass(kFrame);
}

void Tour::type(const Words& words) {
  input().typeText(word(words, 1, "a text"));
  pass(kFrame);
}
