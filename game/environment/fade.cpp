/*
 * Spreads a change over frames as a routine, or makes it at once when given no time.
 */
#include "game/environment/fade.h"

#include "engine/core/clock.h"

Routine fade(float seconds, std::function<void(float part)> apply, float from) {
  for (float part = from; seconds > 0 && part < 1; part += time().delta() / seconds) {
    apply(part);
    co_await nextFrame();
  }
  apply(1);
}
