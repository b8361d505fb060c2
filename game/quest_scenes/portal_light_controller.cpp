/*
 * Blends a light's colour evenly from the first to the second and back, reckoned from the clock
 * alone.
 */
#include "game/quest_scenes/portal_light_controller.h"

#include <cmath>

#include "engine/scenery/light.h"

REGISTER(PortalLightController)

void PortalLightController::onFrame() {
  auto* light = object().find<Light>();
  if (!light || duration <= 0) return;
  // With a duration of 2, the seconds 0, 1, 2, 3 and 4 give 0, 0.5, 1, 0.5 and 0.
  const auto part = static_cast<float>(1 - std::abs(std::fmod(time().now() / duration, 2) - 1));
  light->colour = lerp(firstColor, secondColor, part);
}
