/*
 * Keeps the marker in step with the journey: late in each frame it reads the running MapPath,
 * chooses picture and panel by the way of travelling, writes the time that is left and lays the
 * marker over the survivor's point. The offer to run and the tap on it get their energy from the
 * same function. The tap reckons it anew instead of trusting the label, since the distance may
 * have changed since then.
 */
#include "game/global_map/hud/player_marker.h"

#include "engine/core/scene.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "game/core/clock_texts.h"
#include "game/global_map/global_map.h"
#include "game/global_map/hud/energy_popups.h"
#include "game/global_map/hud/map_widgets.h"
#include "game/global_map/travel/trip.h"

REGISTER(PlayerMarker)

using GlobalMap::Pathfinding::MapPath;
using GlobalMap::Pathfinding::PlayerPathType;

namespace {

int energyForTheRest(const GlobalMap::GlobalMap& map) {
  return GlobalMap::priceOfRun(map.ways().GetEnergy(map.journey().remainingDistance()));
}

}  // namespace

void PlayerMarker::onLateFrame() {
  const auto* map = GlobalMap::GlobalMap::Instance.get();
  // Without a map or a journey the marker is hidden and the rest is skipped, so markerOldPos_
  // keeps the last point that was shown.
  markerRectTransform->setActive(map && map->journey().IsWorking());
  if (!markerRectTransform->active()) return;

  const MapPath& journey = map->journey();
  const bool walks = journey.type() == PlayerPathType::Walk;
  walkPanel->setActive(walks);
  runPanel->setActive(!walks);
  markerImage->setSprite(walks                                    ? walkSprite
                         : journey.type() == PlayerPathType::Boat ? boatSprite
                         : journey.type() == PlayerPathType::ATV  ? atvSprite
                                                                  : runSprite);
  for (Label* timer : timers) timer->setText(hoursText(roundedUp(journey.routDuration())));
  if (walks) needEnergyToRun->setText(energyText(energyForTheRest(*map)));

  const Vector3 here = journey.markerPoint->position();
  // The exchange stores the new point and hands back the old one, so face() gets the step made
  // since the last frame that was shown.
  face(here - std::exchange(markerOldPos_, here));
  pinTo(*markerRectTransform, here);
}

// The camera looks south, so that x grows to the left.
void PlayerMarker::face(Vector3 step) {
  // Standing still keeps the direction he faced last; a change in height alone counts as standing
  // still.
  if (step.x == 0 && step.z == 0) return;
  // The pictures face right, so -1 mirrors them to the left: a step of (2, 0, 0) gives -1, (-2, 0,
  // 0) gives 1. If x stays the same, z decides: (0, 0, 3) gives -1, (0, 0, -3) gives 1.
  const Vector3 scale{step.x > 0 || (step.x == 0 && step.z > 0) ? -1.0f : 1.0f, 1, 1};
  if (markerImage->object().localScale() != scale) markerImage->object().setLocalScale(scale);
}

void PlayerMarker::OnSpeedUpRoute() {
  const auto* map = GlobalMap::GlobalMap::Instance.get();
  if (!map || !map->journey().IsWorking() || map->journey().type() != PlayerPathType::Walk) return;
  const int energy = energyForTheRest(*map);
  // Whoever can't pay gets the popup and walks on; nothing is taken from him.
  if (!GlobalMap::canPayRun(energy)) return findFirst<Popup_replenish_energy>()->ShowWindow();
  GlobalMap::payRun(energy);
  map->journey().SpeedUpRoute();
}
