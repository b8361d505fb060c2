/*
 * Finds out whether and where somebody can walk among built things, by asking the navigation while
 * the obstacles of doors are switched off. An OpenedDoors on the stack switches them off when it
 * is made and on again when it goes, so a search that should pass through doors has to run while
 * one lives. The search for a place to stand first tries the place itself, then rings around it,
 * and at last goes back along the way from the gate.
 */
#include "game/building/ways_at_home.h"

#include <algorithm>

#include "engine/core/scene.h"
#include "engine/navigation/navigation.h"
#include "engine/navigation/navigation_obstacle.h"
#include "engine/physics/physics.h"
#include "game/building/building_assistant.h"
#include "game/building/building_item_controller.h"
#include "game/events/houses/raid_building_object.h"
#include "game/locations/location_exit.h"
#include "game/locations/location_settings.h"
#include "game/scripts/doors.h"

namespace {

constexpr float kGateToGround = 5;
constexpr float kPlaceToGround = 8;             // a boat may lie off the shore
constexpr float kStep = 1, kFarthestAside = 3;  // beside a bed, a bench or a carpet
constexpr float kStepToGround = 0.8f;           // up on a floor, too
constexpr float kHeightOfHand = 1.2f;
constexpr float kHalfADoorway = 1;

// Within one room there is no wall on the way.
bool isWallBetween(Vector3 one, Vector3 other) {
  // The ray runs level, 1.2 above the higher of the two points, so that a difference in height
  // does not tilt it into a floor. Points at heights 0 and 3 give a ray at 4.2.
  const Vector3 eye = one.atHeight(std::max(one.y, other.y) + kHeightOfHand), way = (other - one).atHeight(0);
  const auto hits = physics().castRayThrough({eye, way.normalised()}, {.length = way.length(), .areas = Areas::Skip});
  return std::ranges::any_of(hits, [](const RayHit& hit) { return hit.object().findAbove<BuildingItemController>(); });
}

// Once that door falls shut, nobody has room there.
bool isInDoorway(Vector3 spot) {
  return std::ranges::any_of(findEvery<BuildingDoorController>(), [spot](const BuildingDoorController* door) {
    // The passage is brought to the height of the spot, so just the distance sideways counts.
    return door->passageWay && distance(door->passageWay->position().atHeight(spot.y), spot) < kHalfADoorway;
  });
}

}  // namespace

OpenedDoors::OpenedDoors(const Object* walker) {
  for (const auto* door : findEvery<BuildingDoorController>()) {
    if (door->passageWay) putAside(door->passageWay->find<NavigationObstacle>());
  }
  for (const auto* wall : findEvery<RaidBuildingObject>()) {
    if (wall->isDoor()) putAside(wall->object().find<NavigationObstacle>());
  }
  if (!walker) return;
  for (NavigationObstacle* own : walker->findAllBelow<NavigationObstacle>()) putAside(own);
}

OpenedDoors::~OpenedDoors() {
  for (NavigationObstacle* hurdle : aside_) {
    // A hurdle may have gone in the meantime, hence the test.
    if (hurdle) hurdle->setEnabled(true);
  }
}

void OpenedDoors::putAside(NavigationObstacle* hurdle) {
  // One that was off already is not noted, so the destructor does not switch on what this object
  // did not switch off.
  if (!hurdle || !hurdle->isRunning()) return;
  hurdle->setEnabled(false);
  aside_.emplace_back(hurdle);
}

std::optional<Vector3> groundAtGate() {
  const auto* gate = LocationSettings::Instance ? LocationSettings::Instance->object().find<LocationExit>() : nullptr;
  return gate ? navigation().nearest(gate->object().position(), kGateToGround, kPlainGround) : std::nullopt;
}

bool canWalk(Vector3 from, Vector3 to) {
  const OpenedDoors doors;
  NavigationPath way;
  // A path can be found that stops short of its goal, so being found is not enough.
  return navigation().findPath(from, to, way, kPlainGround) && way.complete();
}

std::optional<Vector3> groundWithWayOut(Vector3 place, const Object* newcomer) {
  if (!BuildingAssistant::Instance || BuildingAssistant::Instance->buildedItemsGO.empty()) return std::nullopt;
  const auto outside = groundAtGate();
  if (!outside) return std::nullopt;

  // Lives to the end of the function, so the search at the bottom leads through doors as well.
  const OpenedDoors doors(newcomer);
  NavigationPath way;
  // Each search writes into the same way, so after a failed attempt it holds nothing to rely on.
  const auto leadsTo = [&](const std::optional<Vector3>& ground) {
    return ground && !isInDoorway(*ground) && navigation().findPath(*outside, *ground, way, kPlainGround) &&
           way.complete();
  };
  const auto here = navigation().nearest(place, kPlaceToGround, kPlainGround);
  if (leadsTo(here)) return here;

  physics().sync();
  // Rings of 1, 2 and 3 with eight headings each make up to 24 spots, the nearer ring first. The
  // wall test goes to the ground that was found, which may lie up to 0.8 from the spot.
  for (float aside = kStep; aside <= kFarthestAside; aside += kStep) {
    for (float heading = 0; heading < 360; heading += 45) {
      const Vector3 spot = place + Rotation::about(kUp, heading).forward() * aside;
      const auto ground = navigation().nearest(spot, kStepToGround, kPlainGround);
      if (ground && !isWallBetween(place, *ground) && leadsTo(ground)) return ground;
    }
  }

  // As near as the way from the gate leads.
  if (!here || !navigation().findPath(*outside, *here, way, kPlainGround)) return outside;
  // These run from the gate towards the place, perhaps not all the way. They are shortened from
  // their end, in place.
  std::vector<Vector3>& corners = way.corners;
  while (corners.size() > 1 && isInDoorway(corners.back())) {
    const Vector3 back = corners[corners.size() - 2] - corners.back();
    // Backs out of the doorway by 1 at a time. On a last leg of 2.5 the end moves to 1.5, then to
    // 0.5 from the corner before it, and is then dropped in favour of that corner. The loop stops
    // when one corner is left.
    back.length() > kHalfADoorway ? void(corners.back() += back.normalised() * kHalfADoorway) : corners.pop_back();
  }
  return corners.empty() ? outside : corners.back();
}

std::optional<Vector3> groundBelowFloor(const Object& builder) {
  const Vector3 place = builder.position();
  const auto outside = groundAtGate();
  if (!outside || canWalk(place, *outside)) return std::nullopt;
  const auto ground = groundWithWayOut(place, &builder);
  // The search may have fallen back to ground behind a wall, even to the gate, so the wall is
  // asked about again here.
  return ground && !isWallBetween(place, *ground) ? ground : std::nullopt;
}
