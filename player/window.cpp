/*
 * Opens the SDL window and turns SDL's events into calls on the game's input and the current run.
 * Each call of handleEvents empties the queue and offers every event to four handlers in turn,
 * which pick out the types they know. Between events the window remembers whether it is minimised,
 * whether its size has changed and which one controller it listens to.
 */
#include "player/window.h"

#include <SDL.h>

#include <map>
#include <stdexcept>

#include "engine/audio/sound_device.h"
#include "engine/core/run.h"
#include "engine/platform/device.h"
#include "engine/platform/gamepad.h"
#include "engine/platform/input.h"
#include "engine/platform/window.h"
#include "engine/storage/stored_settings.h"
#include "game/core/saving/player_prefs_extend.h"
#include "player/native/native_window.h"

namespace {

constexpr float kStickRest = 0.2f;  // a stick that nobody touches is never quite in the middle

Key keyOf(SDL_Keycode code) {
  // SDL numbers letters, digits and F1 to F12 in unbroken rows, so the distance from the first is
  // enough: SDLK_c lies 2 after SDLK_a and becomes Key::A + 2. Key has to keep the same rows
  // without gaps.
  if (code >= SDLK_a && code <= SDLK_z) return static_cast<Key>(static_cast<int>(Key::A) + code - SDLK_a);
  if (code >= SDLK_0 && code <= SDLK_9) return static_cast<Key>(static_cast<int>(Key::Digit0) + code - SDLK_0);
  if (code >= SDLK_F1 && code <= SDLK_F12) return static_cast<Key>(static_cast<int>(Key::F1) + code - SDLK_F1);
  // Left and right of a pair share one Key, as do both Enters, and the game can't tell them apart.
  static const std::map<SDL_Keycode, Key> kOthers = {{SDLK_ESCAPE, Key::Escape},
                                                     {SDLK_AC_BACK, Key::Escape},
                                                     {SDLK_RETURN, Key::Enter},
                                                     {SDLK_KP_ENTER, Key::Enter},
                                                     {SDLK_TAB, Key::Tab},
                                                     {SDLK_SPACE, Key::Space},
                                                     {SDLK_BACKSPACE, Key::Backspace},
                                                     {SDLK_DELETE, Key::Delete},
                                                     {SDLK_LEFT, Key::Left},
                                                     {SDLK_RIGHT, Key::Right},
                                                     {SDLK_UP, Key::Up},
                                                     {SDLK_DOWN, Key::Down},
                                                     {SDLK_HOME, Key::Home},
                                                     {SDLK_END, Key::End},
                                                     {SDLK_PAGEUP, Key::PageUp},
                                                     {SDLK_PAGEDOWN, Key::PageDown},
                                                     {SDLK_LSHIFT, Key::Shift},
                                                     {SDLK_RSHIFT, Key::Shift},
                                                     {SDLK_LCTRL, Key::Control},
                                                     {SDLK_RCTRL, Key::Control},
                                                     {SDLK_LALT, Key::Alt},
                                                     {SDLK_RALT, Key::Alt}};
  const auto found = kOthers.find(code);
  return found == kOthers.end() ? Key::None : found->second;
}

// A keyboard that is switched to another script has no Latin letters: then a key counts by where it lies.
Key keyOf(const SDL_Keysym& pressed) {
  const Key key = keyOf(pressed.sym);
  const bool isAmongLetters = pressed.scancode >= SDL_SCANCODE_A && pressed.scancode <= SDL_SCANCODE_Z;
  // On a Russian layout the key at Q sends a Cyrillic letter, which keyOf doesn't know. Its
  // scancode lies 16 after that of A, and SDLK_a + 16 is q.
  return key == Key::None && isAmongLetters ? keyOf(SDLK_a + (pressed.scancode - SDL_SCANCODE_A)) : key;
}

bool meansFullScreen(const SDL_Keysym& pressed) {
  // Either Alt will do, but the Enter of the number pad has a code of its own and doesn't count.
  return pressed.sym == SDLK_F11 || (pressed.sym == SDLK_RETURN && (pressed.mod & KMOD_ALT));
}

// On a small display such a window would hang over the edges.
bool isTooLarge(int width, int height) {
  SDL_Rect room;
  // SDL answers 0 when it knows the bounds. When it doesn't, room is left unread and the window
  // counts as fitting.
  return !SDL_GetDisplayUsableBounds(0, &room) && (width > room.w || height > room.h);
}

Key keyOfGamepad(int pressed) {
  for (const Gamepad::Button& button : Gamepad::kButtons) {
    // The table names its buttons as SDL does, so the names are turned into SDL's numbers to
    // compare.
    if (SDL_GameControllerGetButtonFromString(button.name) == pressed) return button.key;
  }
  return Key::None;
}

MouseButton buttonOf(int button) {
  // What is neither right nor middle counts as left, the side buttons included.
  return button == SDL_BUTTON_RIGHT    ? MouseButton::Right
         : button == SDL_BUTTON_MIDDLE ? MouseButton::Middle
                                       : MouseButton::Left;
}

// The game counts from the lower left corner.
Vector2 fromBelow(float x, float y) {
  // In a window 600 high, a point 100 from the top lies at 500.
  return {x, windowSize().y - y};
}

}  // namespace

// Owns an opened controller and closes it at the end. Its id stays the same while it is plugged
// in, unlike the device number it was opened with, which can shift when others come and go.
struct Window::Joystick {
  explicit Joystick(int device) : controller(SDL_GameControllerOpen(device)) {}
  ~Joystick() { SDL_GameControllerClose(controller); }
  SDL_JoystickID id() const { return SDL_JoystickInstanceID(SDL_GameControllerGetJoystick(controller)); }

  SDL_GameController* controller;
};

Window::Window(int width, int height, bool fullScreen) {
  SDL_SetMainReady();
  // A finger is a finger, not also a mouse.
  SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
  // The renderer draws into X11 windows only. Without a display SDL would try the bare screen, and go down with it.
  SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "x11", SDL_HINT_OVERRIDE);
  // The hints have to be set before this, for here SDL chooses its video driver. Anything but 0 is
  // a failure.
  if (SDL_Init(SDL_INIT_VIDEO | SDL_INIT_GAMECONTROLLER))
    throw std::runtime_error(std::string("no window can be opened on this display: ") + SDL_GetError());
  Uint32 flags = SDL_WINDOW_RESIZABLE;
  // Either the caller's wish or the choice that toggleFullScreen stored is enough.
  if (fullScreen || storedSettings().getInt(PlayerPrefsExtend::kFullScreenKey)) {
    flags |= SDL_WINDOW_FULLSCREEN_DESKTOP;
  } else if (isTooLarge(width, height)) {
    flags |= SDL_WINDOW_MAXIMIZED;
  }
  window_ = SDL_CreateWindow("Ashmoor", SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height, flags);
  if (!window_) throw std::runtime_error(SDL_GetError());
}

Window::~Window() {
  // Left to the member's own destructor, the controller would be closed after SDL_Quit, when SDL
  // is already gone.
  joystick_.reset();
  SDL_DestroyWindow(window_);
  SDL_Quit();
}

std::uintptr_t Window::nativeHandle() const {
  return nativeWindow(window_);
}

Vector2 Window::size() const {
  int width = 0, height = 0;
  // In pixels, which on a scaled display are more than the units in which SDL measures windows.
  SDL_GetWindowSizeInPixels(window_, &width, &height);
  return {static_cast<float>(width), static_cast<float>(height)};
}

void Window::resize(int width, int height) {
  // The game learns of the new size when the event for it comes through handleEvents.
  SDL_SetWindowSize(window_, width, height);
}

bool Window::handleEvents() {
  resized_ = false;
  // The two are equal just when wish and state disagree, as when the game wants to stay awake and
  // the screen saver is still on. So SDL is called on a change and not in each frame.
  if (device().staysAwake == (SDL_IsScreenSaverEnabled() == SDL_TRUE))
    device().staysAwake ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver();
  for (SDL_Event event; SDL_PollEvent(&event);) {
    // Moving the mouse isn't enough to take over from the gamepad; it takes a press or a touch.
    if (event.type == SDL_KEYDOWN || event.type == SDL_MOUSEBUTTONDOWN || event.type == SDL_FINGERDOWN)
      Gamepad::isInUse = false;
    handleWindow(event);
    handlePointer(event);
    handleKey(event);
    handleJoystick(event);
  }
  // Dragging an edge can bring many size events at once; after the loop they cost one call, with
  // the latest size.
  if (resized_) setWindowSize(size());
  return resized_;
}

void Window::handleWindow(const SDL_Event& event) {
  Run& run = Run::current();
  if (event.type == SDL_QUIT) run.quit();
  if (event.type != SDL_WINDOWEVENT) return;
  switch (event.window.event) {
    case SDL_WINDOWEVENT_SIZE_CHANGED:
      // A size reported while the window is minimised is not passed on.
      resized_ = !hidden_;
      break;
    case SDL_WINDOWEVENT_FOCUS_GAINED:
      run.focus(true);
      break;
    case SDL_WINDOWEVENT_FOCUS_LOST:
      // Keys let go from now on are reported to another window, and would stay pressed here.
      input().releaseAll();
      run.focus(false);
      break;
    case SDL_WINDOWEVENT_MINIMIZED:
      hidden_ = true;
      run.pause(true);
      pauseSoundDevice(true);
      break;
    case SDL_WINDOWEVENT_RESTORED:
      // SDL also reports this when a maximised window goes back to its old size, and then nothing
      // was paused. Sound comes back first, so that it is running when the game goes on.
      if (hidden_) {
        pauseSoundDevice(false);
        run.pause(false);
      }
      hidden_ = false;
      break;
    default:
      break;
  }
}

void Window::handlePointer(const SDL_Event& event) {
  const auto finger = [&] { return static_cast<int>(event.tfinger.fingerId); };
  // SDL gives fingers as parts of the window from 0 to 1: a touch at 0.25, 0.25 in 800 by 600
  // becomes 200, 450.
  const auto touched = [&] { return fromBelow(event.tfinger.x * windowSize().x, event.tfinger.y * windowSize().y); };
  switch (event.type) {
    case SDL_MOUSEMOTION:
      input().moveMouse(fromBelow(static_cast<float>(event.motion.x), static_cast<float>(event.motion.y)));
      break;
    case SDL_MOUSEBUTTONDOWN:
      // Some screens have both: whoever takes up the mouse again goes on with that.
      if (input().touches().empty()) input().setTouchScreen(false);
      // The place goes first, so that the press falls where it happened even if no motion was
      // reported before it.
      input().moveMouse(fromBelow(static_cast<float>(event.button.x), static_cast<float>(event.button.y)));
      input().pressMouse(buttonOf(event.button.button));
      break;
    case SDL_MOUSEBUTTONUP:
      input().releaseMouse(buttonOf(event.button.button));
      break;
    case SDL_MOUSEWHEEL:
      input().turnWheel({event.wheel.preciseX, event.wheel.preciseY});
      break;
    case SDL_FINGERDOWN:
      input().setTouchScreen(true);
      input().beginTouch(finger(), touched());
      break;
    case SDL_FINGERMOTION:
      input().moveTouch(finger(), touched());
      break;
    case SDL_FINGERUP:
      input().endTouch(finger());
      break;
    default:
      break;
  }
}

void Window::toggleFullScreen() {
  const bool fills = SDL_GetWindowFlags(window_) & SDL_WINDOW_FULLSCREEN_DESKTOP;
  // Anything but 0 means that the window stayed as it was; then the stored choice stays too, and
  // the next start matches what was last seen.
  if (SDL_SetWindowFullscreen(window_, fills ? 0 : SDL_WINDOW_FULLSCREEN_DESKTOP)) return;
  storedSettings().setInt(PlayerPrefsExtend::kFullScreenKey, !fills);
}

void Window::handleKey(const SDL_Event& event) {
  // Text comes in events of its own, already shaped by layout and input method, and goes to the
  // game beside the key presses.
  if (event.type == SDL_TEXTINPUT) input().typeText(event.text.text);
  if (event.type != SDL_KEYDOWN && event.type != SDL_KEYUP) return;
  if (event.type == SDL_KEYDOWN && meansFullScreen(event.key.keysym)) {
    // A key held down repeats, and the window would jump back and forth. Repeats end here as well,
    // so the game gets no Enter from Alt and Enter.
    if (!event.key.repeat) toggleFullScreen();
    return;
  }
  const Key key = keyOf(event.key.keysym);
  if (key == Key::None) return;
  if (event.type == SDL_KEYDOWN) {
    input().pressKey(key);
  } else {
    input().releaseKey(key);
  }
}

void Window::openJoystick(int device) {
  // While one controller is open, further ones are passed over; handleJoystick looks for them
  // again when it is unplugged.
  if (!joystick_) joystick_ = std::make_unique<Joystick>(device);
}

void Window::handleJoystick(const SDL_Event& event) {
  switch (event.type) {
    case SDL_CONTROLLERDEVICEADDED:
      openJoystick(event.cdevice.which);
      break;
    case SDL_CONTROLLERDEVICEREMOVED:
      // On removal, which is the lasting id and not the device number that the event for a new one
      // carries. The loss of a controller that was never opened changes nothing.
      if (!joystick_ || joystick_->id() != event.cdevice.which) break;
      // Nobody is left to let go of what it held.
      for (const char* axis : {"Horizontal", "Vertical"}) input().setAxis(axis, 0);
      input().setButton("Jump", false);
      for (const Gamepad::Button& button : Gamepad::kButtons) input().releaseKey(button.key);
      Gamepad::isInUse = false;
      joystick_.reset();
      // A second one may have lain there all the time.
      for (int device = 0; device < SDL_NumJoysticks(); ++device) {
        if (SDL_IsGameController(device)) openJoystick(device);
      }
      break;
    case SDL_CONTROLLERAXISMOTION: {
      const float way = static_cast<float>(event.caxis.value) / SDL_JOYSTICK_AXIS_MAX;
      // Inside the rest zone it counts as 0, beyond it the value passes unscaled: 0.19 becomes 0,
      // 0.21 stays 0.21. Without this, a trembling stick would also mark the gamepad as in use.
      const float felt = std::abs(way) < kStickRest ? 0 : way;
      if (felt != 0) Gamepad::isInUse = true;
      if (event.caxis.axis == SDL_CONTROLLER_AXIS_LEFTX) input().setAxis("Horizontal", felt);
      // SDL counts downwards as positive, the game upwards.
      if (event.caxis.axis == SDL_CONTROLLER_AXIS_LEFTY) input().setAxis("Vertical", -felt);
      break;
    }
    case SDL_CONTROLLERBUTTONDOWN:
    case SDL_CONTROLLERBUTTONUP: {
      const bool down = event.type == SDL_CONTROLLERBUTTONDOWN;
      // Set apart from the key table, so this button can jump and press a key as well.
      if (event.cbutton.button == SDL_CONTROLLER_BUTTON_A) input().setButton("Jump", down);
      const Key key = keyOfGamepad(event.cbutton.button);
      if (key == Key::None) break;
      if (down) {
        Gamepad::isInUse = true;
        input().pressKey(key);
      } else {
        input().releaseKey(key);
      }
      break;
    }
    default:
      break;
  }
}
