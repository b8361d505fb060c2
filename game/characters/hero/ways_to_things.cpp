/*
 * Works out where a walker has to stand to use a thing, and whether a given place will do. A thing
 * with stand points of its own is used from those alone, compared by flat distance; one without
 * them is used from a ring between its least and greatest interaction distance. placeToUse takes
 * the ground nearest to such a thing, and tries the sides round it only when no complete path
 * leads there. Candidates are compared by the length of the walk, with kUnreachable standing for
 * no way at all.
 */
#include "game/characters/hero/ways_to_things.h"

#include <algorithm>

#include "engine/core/scene.h"
#include "engine/navigation/agent.h"
#include "engine/navigation/navigation.h"
#include "engine/navigation/navigation_obstacle.h"
#include "engine/physics/physics.h"
#include "game/building/building_item_controller.h"
#include "game/core/interaction/interaction_object.h"

namespace {

constexpr float kOnStandPoint = 0.2f;
constexpr float kStandPointToGround = 0.25f;
constexpr float kExactStop = 0.05f;
constexpr float kHeightOfHand = 0.7f;
constexpr float kBesideCell = 1.5f, kBesideCellToGround = 0.7f;
constexpr float kShortOfReach = 0.4f;  // what covers several cells has a longer reach
constexpr float kStepBackFromThing = 0.1f;
constexpr float kFarthestBar = 4, kPartOfLook = 0.05f;

float flatDistance(Vector3 one, Vector3 other) {
  return (one - other).atHeight(0).length();
}

// Of several stand points the one with the shortest way, not the nearest.
std::optional<StandingPlace> bestStandPoint(const InteractionObject& thing, Vector3 from, int areas) {
  std::optional<StandingPlace> best;
  float shortest = kUnreachable;
  for (const InteractionPoint& point : thing.InteractionPosition) {
    if (!point.InteractionPosition) continue;
    const Vector3 place = point.InteractionPosition->position();
    const auto ground = navigation().nearest(place, kStandPointToGround, areas);
    // The ground may lie at most 0.2 - 0.05 = 0.15 from the stand point. A walker who stops 0.05
    // short of it is then still within the 0.2 that standPointAt accepts.
    if (!ground || flatDistance(*ground, place) > kOnStandPoint - kExactStop) continue;
    const float length = wayLength(from, *ground, areas);
    // Has to come before shortest is lowered, or the comparison would never hold. An unreachable
    // point is not shorter than the starting value, so with no way to any of them the result stays
    // empty.
    if (length < shortest) best = StandingPlace{*ground, kExactStop};
    shortest = std::min(shortest, length);
  }
  return best;
}

bool isBuilt(const Object& thing) {
  return thing.find<BuildingItemController>();
}

// A shut door and fallen rocks are no colliders: they only stand in the way of walkers.
bool isBarredBetween(const Object& thing, Vector3 from, Vector3 to) {
  return std::ranges::any_of(findEvery<NavigationObstacle>(), [&](const NavigationObstacle* obstacle) {
    const Object& other = obstacle->object();
    const bool isThere = obstacle->isRunning() && flatDistance(other.position(), from) < kFarthestBar;
    // Obstacles in the thing's own branch of the object tree don't bar the way to it, and neither
    // do those on objects with an Agent.
    if (!isThere || other.isBelow(thing) || thing.isBelow(other) || other.find<Agent>()) return false;
    // The line is carried into the obstacle's own space, where a turned box can be tested as an
    // upright one.
    const Matrix toIt = other.toWorld().inverse();
    const Bounds place{obstacle->centre, obstacle->size / 2};
    // Samples the line at steps of a twentieth: on a way of 2 they lie 0.1 apart.
    for (float part = 0; part <= 1; part += kPartOfLook) {
      if (place.contains(toIt.point(lerp(from, to, part)))) return true;
    }
    return false;
  });
}

// Furniture is out of his reach behind what he has built, anything else behind whatever is solid or shut.
bool isWallBetween(const InteractionObject& thing, Vector3 place) {
  const Vector3 point = thing.GetObjectPoint().position() + kUp * kHeightOfHand;
  // The look is level, at the height of the hand above the thing. The height of the place itself
  // plays no part.
  const Vector3 way = (place - point).atHeight(0);
  if (!isBuilt(thing.object()) && isBarredBetween(thing.object(), point, point + way)) return true;
  const auto hits = physics().castRayThrough({point, way.normalised()}, {.length = way.length(), .areas = Areas::Skip});
  return std::ranges::any_of(hits, [&](const RayHit& hit) {
    const Object& solid = hit.object();
    // For what is built only other built pieces count as walls. For the rest any solid does,
    // except the thing's own parts and whatever belongs to a walker.
    if (isBuilt(thing.object())) return isBuilt(solid);
    return !solid.isBelow(thing.object()) && !solid.findAbove<Agent>();
  });
}

// What stands in a crowd, close to a fence or on a floor without steps is used from the side that he gets to; furniture
// from beside its cell.
std::optional<StandingPlace> reachOverTo(const InteractionObject& thing, Vector3 from, int areas) {
  std::optional<StandingPlace> best;
  float shortest = kUnreachable;
  const float usual = thing.MaximumInteractionDistance - kShortOfReach;
  // With a reach of 1.5 the usual distance is 1.1, which furniture raises to 1.5 to get clear of
  // its cell. With a reach of 3 both use 2.6.
  const float beside = isBuilt(thing.object()) ? std::max(kBesideCell, usual) : usual;
  // Furniture is tried from its four sides, anything else from eight directions.
  const float turn = isBuilt(thing.object()) ? 90 : 45;
  for (float heading = 0; heading < 360; heading += turn) {
    const Vector3 side = Rotation::about(kUp, heading).forward() * beside;
    const auto ground = navigation().nearest(thing.GetObjectPoint().position() + side, kBesideCellToGround, areas);
    // The ground found can lie up to 0.7 from the spot asked for, so reach is tested again,
    // without slack.
    if (!ground || !isInReach(thing, *ground, 0) || isWallBetween(thing, *ground)) continue;
    const float length = wayLength(from, *ground, areas);
    if (length < shortest) best = StandingPlace{*ground, kExactStop};
    shortest = std::min(shortest, length);
  }
  return best;
}

}  // namespace

float wayLength(Vector3 from, Vector3 to, int areas) {
  NavigationPath path;
  // A path that ends short of the goal counts as no way.
  return navigation().findPath(from, to, path, areas) && path.complete() ? path.length() : kUnreachable;
}

const InteractionPoint* standPointAt(const InteractionObject& thing, Vector3 place) {
  const auto& points = thing.InteractionPosition;
  const auto found = std::ranges::find_if(points, [&](const InteractionPoint& point) {
    return point.InteractionPosition && flatDistance(point.InteractionPosition->position(), place) <= kOnStandPoint;
  });
  // Points into the thing's own list, so it holds only as long as that list is left unchanged.
  return found == points.end() ? nullptr : &*found;
}

bool isInReach(const InteractionObject& thing, Vector3 place, float slack) {
  // Where there are stand points, slack and the two interaction distances are not looked at.
  if (!thing.InteractionPosition.empty()) return standPointAt(thing, place);
  const float away = distance(thing.GetObjectPoint().position(), place);
  // Slack widens the ring at both edges: 1 to 2 with a slack of 0.1 becomes 0.9 to 2.1.
  return away <= thing.MaximumInteractionDistance + slack && away >= thing.MinimumInteractionDistance - slack;
}

std::optional<StandingPlace> placeToUse(const InteractionObject& thing, Vector3 from, int areas) {
  if (!thing.InteractionPosition.empty()) return bestStandPoint(thing, from, areas);
  const Vector3 point = thing.GetObjectPoint().position();
  const Vector3 towardsHim = (from - point).normalised();
  const float least = thing.MinimumInteractionDistance, most = thing.MaximumInteractionDistance;
  if (distance(point, from) < least) {
    // He is too near and has to step back. For a ring from 1 to 3 this aims 2 away on his side and
    // searches 1 around it, so what is found still lies in the ring.
    const auto ground = navigation().nearest(point + towardsHim * ((least + most) / 2), (most - least) / 2, areas);
    return ground ? std::optional(StandingPlace{*ground, kExactStop}) : std::nullopt;
  }

  // Starting a little to his side favours ground on that side over ground behind the thing.
  const auto ground = navigation().nearest(point + towardsHim * kStepBackFromThing, most + kStepBackFromThing, areas);
  if (!ground) return std::nullopt;
  if (wayLength(from, *ground, areas) == kUnreachable) return reachOverTo(thing, from, areas);
  // Reach that the ground leaves over becomes stopping distance. With a reach of 2 and ground 0.5
  // from the thing, he may stop 2 - 0.5 - 0.1 = 1.4 early and is still within 1.9 of it.
  const float spare = std::min(most - distance(point, *ground) - kStepBackFromThing, most - 2 * kStepBackFromThing);
  return StandingPlace{*ground, std::max(spare, kExactStop)};
}
