#pragma once

#include <map>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/enumeration.h"
#include "engine/maths/vector2.h"

ENUM(Key, None, Escape, Enter, Tab, Space, Backspace, Delete, Left, Right, Up, Down, Home, End, PageUp, PageDown, Shift,
     Control, Alt, A, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z, Digit0, Digit1, Digit2,
     Digit3, Digit4, Digit5, Digit6, Digit7, Digit8, Digit9, F1, F2, F3, F4, F5, F6, F7, F8, F9, F10, F11, F12)

ENUM(MouseButton, Left, Right, Middle)

// One finger on the screen.
struct Touch {
  enum class Phase { Began, Moved, Still, Ended, Cancelled };

  int finger = 0;
  Vector2 position;  // pixels from the lower left corner
  Vector2 moved;     // since the last frame
  Phase phase = Phase::Began;

  bool isDown() const { return phase != Phase::Ended && phase != Phase::Cancelled; }
};

// Fingers, mouse, keys and axes as the game sees them. The player program feeds it between two frames, and so does a
// test or a tour. A tap that begins and ends between two frames still shows in both of its phases, one frame each.
class Input {
 public:
  // The mouse is finger 0 where there is no touch screen.
  const std::vector<Touch>& touches() const { return touches_; }
  const Touch* touch(int finger) const;
  Vector2 mousePosition() const { return mouse_; }
  bool isDown(MouseButton button) const { return mouseDown_.contains(button); }
  Vector2 wheel() const { return wheel_; }
  // Fingers only: windows then use gestures instead of buttons and keys.
  bool isTouchScreen() const { return touchScreen_; }

  bool isDown(Key key) const { return keysDown_.contains(key); }
  bool wasPressed(Key key) const { return keysPressed_.contains(key); }  // in this frame
  void take(Key key) { keysPressed_.erase(key); }                        // nobody else is to hear of it in this frame
  const std::vector<Key>& typedKeys() const { return typedKeys_; }       // in this frame, repeats included
  const std::string& typedText() const { return typedText_; }

  // "Horizontal" and "Vertical" from −1 to 1: the joystick on the screen, or the arrow keys and W, A, S, D.
  float axis(std::string_view name) const;
  void setAxis(std::string_view name, float value);
  // Buttons with a name, as "Jump".
  bool wasButtonPressed(std::string_view name) const;
  void setButton(std::string_view name, bool down);

  // From the outside.
  void beginTouch(int finger, Vector2 position);
  void moveTouch(int finger, Vector2 position);
  void endTouch(int finger, bool cancelled = false);
  void moveMouse(Vector2 position);
  void pressMouse(MouseButton button);
  void releaseMouse(MouseButton button);
  void turnWheel(Vector2 steps) { wheel_ += steps; }
  void pressKey(Key key);  // again while it is held down repeats it
  void releaseKey(Key key) { keysDown_.erase(key); }
  void typeText(std::string_view text) { typedText_ += text; }
  void setTouchScreen(bool touchScreen) { touchScreen_ = touchScreen; }
  // The window lost the focus: nothing is held any more.
  void releaseAll();

  // What belonged to one frame is over.
  void endFrame();

 private:
  Touch* find(int finger);

  std::vector<Touch> touches_;
  std::map<int, bool> ending_;  // finger → cancelled: lifted before its first frame was over
  Vector2 mouse_;
  Vector2 wheel_;
  std::set<MouseButton> mouseDown_;
  bool touchScreen_ = false;
  std::set<Key> keysDown_, keysPressed_;
  std::vector<Key> typedKeys_;
  std::string typedText_;
  std::map<std::string, float, std::less<>> axes_;
  std::map<std::string, bool, std::less<>> buttons_;  // down → pressed in this frame
};

// The input of the current run.
Input& input();
