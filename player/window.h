#pragma once

#include <cstdint>
#include <memory>

#include "engine/maths/vector2.h"

struct SDL_Window;

// The window of the program and everything that comes through it: size, focus, mouse, touch, keys, joystick.
class Window {
 public:
  Window(int width, int height, bool fullScreen);
  ~Window();

  std::uintptr_t nativeHandle() const;
  Vector2 size() const;

  // Hands what has happened since the last frame to the running game. Answers whether the window was resized.
  bool handleEvents();

 private:
  struct Devices;

  SDL_Window* window_;
  std::unique_ptr<Devices> devices_;
};
