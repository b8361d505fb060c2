/*
 * Finds out by trial which OpenGL the computer can do. The wanted kind is tried first and the
 * other only if that fails, so the last trial is always of the kind that is returned, and SDL's
 * attributes are left set for it.
 */
#include "player/choose_renderer.h"

#include <SDL.h>

#include <stdexcept>

#include "engine/core/log.h"

namespace {

bool canDraw(Graphics::Kind kind) {
  const bool isDesktop = kind == Graphics::Kind::Desktop;
  // SDL reads these when it creates the window, so they have to come first.
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, isDesktop ? SDL_GL_CONTEXT_PROFILE_CORE : SDL_GL_CONTEXT_PROFILE_ES);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, isDesktop ? 3 : 2);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, isDesktop ? 3 : 0);
  SDL_Window* trial = SDL_CreateWindow("", 0, 0, 1, 1, SDL_WINDOW_OPENGL | SDL_WINDOW_HIDDEN);
  if (!trial) return false;
  SDL_GLContext context = SDL_GL_CreateContext(trial);
  if (context) SDL_GL_DeleteContext(context);
  SDL_DestroyWindow(trial);
  // The context is already deleted; it only matters whether there was one.
  return context;
}

}  // namespace

Graphics::Kind rendererThatWorks(Graphics::Kind wanted) {
  if (canDraw(wanted)) return wanted;
  const bool wantsDesktop = wanted == Graphics::Kind::Desktop;
  const auto other = wantsDesktop ? Graphics::Kind::Embedded : Graphics::Kind::Desktop;
  if (!canDraw(other))
    throw std::runtime_error("the graphics of this computer, or their driver, know neither OpenGL 3.3 nor OpenGL ES 2");
  logInfo("there is no OpenGL {} here; the game draws with OpenGL {}", wantsDesktop ? "3.3" : "ES 2",
          wantsDesktop ? "ES 2" : "3.3");
  return other;
}
