#include "game/ui/hud/interaction_progress_ui.h"

#include "engine/widgets/controls/control.h"
#include "game/core/if_present.h"
#include "game/ui/world/over_the_world.h"

REGISTER(InteractionProgressUI)

void InteractionProgressUI::onCreate() {
  if (!Instance) Instance = &object();
  object().setActive(false);
}

void InteractionProgressUI::show(Vector3 point, float progress) {
  if (!Instance) return;
  Instance->setActive(true);
  placeOver(*Instance, point);
  if (auto* bar = Instance->findBelow<Slider>()) bar->setPart(progress);
}

void InteractionProgressUI::hide() {
  setShown(Instance, false);
}
