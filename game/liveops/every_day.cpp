/*
 * Creates the controllers of the daily features under an object that outlives scene changes, and
 * gives them a clock that starts once the store exists.
 */
#include "game/liveops/every_day.h"

#include "engine/core/scene.h"
#include "game/store/store.h"

REGISTER(EveryDay)

namespace {

constexpr double kSecondsBetweenLooks = 1;

}  // namespace

Routine EveryDay::watchClock(std::function<void()> look) {
  while (!Store::Instance) co_await nextFrame();
  for (;;) {
    // The first look comes at once, before the first wait.
    look();
    co_await realSeconds(kSecondsBetweenLooks);
  }
}

void EveryDay::onCreate() {
  if (isLeftOut) return;
  keepAcrossScenes(object());
  instantiate(*controllers, &object());
}
