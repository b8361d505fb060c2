#include "player/window.h"

#include <SDL.h>

#include <stdexcept>

#include "engine/core/run.h"
#include "engine/platform/window.h"
#include "player/native_window.h"

struct Window::Devices {};

Window::Window(int width, int height, bool fullScreen) : devices_(std::make_unique<Devices>()) {
  SDL_SetMainReady();
  if (SDL_Init(SDL_INIT_VIDEO | SDL_INIT_GAMECONTROLLER)) throw std::runtime_error(SDL_GetError());
  const auto flags = SDL_WINDOW_RESIZABLE | (fullScreen ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
  window_ = SDL_CreateWindow("Ashmoor", SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height, flags);
  if (!window_) throw std::runtime_error(SDL_GetError());
}

Window::~Window() {
  SDL_DestroyWindow(window_);
  SDL_Quit();
}

std::uintptr_t Window::nativeHandle() const {
  return nativeWindow(window_);
}

Vector2 Window::size() const {
  int width = 0, height = 0;
  SDL_GetWindowSizeInPixels(window_, &width, &height);
  return {static_cast<float>(width), static_cast<float>(height)};
}

bool Window::handleEvents() {
  bool resized = false;
  for (SDL_Event event; SDL_PollEvent(&event);) {
    if (event.type == SDL_QUIT) Run::current().quit();
    if (event.type == SDL_WINDOWEVENT && event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) resized = true;
  }
  if (resized) setWindowSize(size());
  return resized;
}
