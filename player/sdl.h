#pragma once

// SDL for sources that use the engine's maths. Without this SDL would bring in the C header of the same purpose, whose
// names clash with ours.
#define SDL_MAIN_HANDLED
#include <SDL_config.h>
#undef HAVE_MATH_H
#include <SDL.h>
