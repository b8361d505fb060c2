#pragma once

#include <cstdint>

struct SDL_Window;

// The system's own number of a window, for the renderer.
std::uintptr_t nativeWindow(SDL_Window* window);
