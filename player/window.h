#pragma once

#include <cstdint>
#include <memory>

#include "engine/maths/vector2.h"

struct SDL_Window;
union SDL_Event;

// The window of the program and everything that comes through it: size, focus, mouse, touch, keys, joystick.
// F11 or Alt and Enter make it fill the display, or no longer; the next start begins as this one ended.
class Window {
 public:
  Window(int width, int height, bool fullScreen);
  ~Window();

  std::uintptr_t nativeHandle() const;
  Vector2 size() const;
  void resize(int width, int height);
  bool isHidden() const { return hidden_; }

  // Hands what has happened since the last frame to the running game. Answers whether the window was resized.
  bool handleEvents();

 private:
  struct Joystick;

  void handleWindow(const SDL_Event& event);
  void handlePointer(const SDL_Event& event);
  void handleKey(const SDL_Event& event);
  void toggleFullScreen();
  void handleJoystick(const SDL_Event& event);
  void openJoystick(int device);

  SDL_Window* window_;
  std::unique_ptr<Joystick> joystick_;
  bool hidden_ = false;
  bool resized_ = false;
};
