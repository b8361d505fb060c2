/*
 * Refreshes the registered effects in turn, with a pause before each pass; adding the first effect
 * also creates the controller that runs the routine.
 */
#include "game/crafting/production/crafting_effect_controller.h"

#include <algorithm>

#include "engine/core/scene.h"
#include "game/crafting/production/crafting_effect.h"

REGISTER(CraftingEffectController)

namespace {

constexpr float kSecondsBetweenPasses = 2;

}  // namespace

void CraftingEffectController::Create() {
  if (_instance) return;
  _instance = &createObject("CraftingEffectController").add<CraftingEffectController>();
  _instance->start(showAll());
}

void CraftingEffectController::AddEffect(CraftingEffect& effect) {
  if (!Contains(&effect)) effects.emplace_back(&effect);
  Create();
}

bool CraftingEffectController::Contains(const CraftingEffect* effect) {
  return effect && std::ranges::count(effects, effect, &Ref<CraftingEffect>::get) > 0;
}

// One in each frame, so that a full home costs no more than a single bench.
Routine CraftingEffectController::showAll() {
  for (;;) {
    co_await seconds(kSecondsBetweenPasses);
    std::erase(effects, nullptr);
    // Goes by index, since AddEffect may grow the list while this waits for a frame. Empty entries
    // are erased only between passes, so `next` keeps its place.
    for (size_t next = 0; next < effects.size(); ++next) {
      if (effects[next]) effects[next]->Refresh();
      co_await nextFrame();
    }
  }
}
