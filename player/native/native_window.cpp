// The only source that sees the headers of the window system, in a unit of its own: they define everyday words.
#include "player/native/native_window.h"

#include <SDL.h>
#include <SDL_syswm.h>

#include <stdexcept>

std::uintptr_t nativeWindow(SDL_Window* window) {
  SDL_SysWMinfo info;
  SDL_VERSION(&info.version);
  if (!SDL_GetWindowWMInfo(window, &info)) throw std::runtime_error(SDL_GetError());
  if (info.subsystem != SDL_SYSWM_X11) throw std::runtime_error("the renderer needs an X11 window");
  return static_cast<std::uintptr_t>(info.info.x11.window);
}
