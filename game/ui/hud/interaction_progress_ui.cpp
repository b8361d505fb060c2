/*
 * Drives one shared bar through static calls: a plain show lasts until it is hidden, while a
 * stroke also starts a routine that hides the bar unless another show or stroke comes first.
 */
#include "game/ui/hud/interaction_progress_ui.h"

#include "engine/core/clock.h"
#include "engine/widgets/controls/control.h"
#include "game/core/if_present.h"
#include "game/ui/world/over_the_world.h"

REGISTER(InteractionProgressUI)

namespace {

constexpr float kLongestBetweenStrokes = 2.5f;

}  // namespace

void InteractionProgressUI::onCreate() {
  if (!Instance) Instance = &object();
  object().setActive(false);
}

void InteractionProgressUI::show(Vector3 point, float progress) {
  if (!Instance) return;
  // A countdown left by an earlier stroke would otherwise hide this newer progress.
  Instance->find<InteractionProgressUI>()->waiting_.stop();
  Instance->setActive(true);
  placeOver(*Instance, point);
  if (auto* bar = Instance->findBelow<Slider>()) bar->setPart(progress);
}

void InteractionProgressUI::hide() {
  setShown(Instance, false);
}

void InteractionProgressUI::showStroke(Vector3 point, float progress) {
  show(point, progress);
  if (!Instance) return;
  auto* bar = Instance->find<InteractionProgressUI>();
  bar->waiting_ = bar->start(bar->waitForNextStroke(point));
}

Routine InteractionProgressUI::waitForNextStroke(Vector3 point) {
  // Placed anew each frame, as the view may move while the point stays.
  for (float waited = 0; waited < kLongestBetweenStrokes; waited += time().delta()) {
    placeOver(object(), point);
    co_await nextFrame();
  }
  hide();
}
