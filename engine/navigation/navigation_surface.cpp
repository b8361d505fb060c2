/*
 * Turns the colliders of a scene into the shapes that a navigation mesh is built from. Coming,
 * going and Build() only tell Navigation that its mesh is stale; it calls shapes() later, when it
 * rebuilds. That call goes through the colliders as they are by then, drops those that are no
 * ground, and converts the others with their kind of ground.
 */
#include "engine/navigation/navigation_surface.h"

#include "engine/core/scene.h"
#include "engine/navigation/agent.h"
#include "engine/navigation/navigation.h"
#include "engine/navigation/navigation_obstacle.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "engine/physics/placed_shape.h"

REGISTER(NavigationSurface)
REGISTER(GroundKind)

namespace {

// Solid, and not about to walk or roll away.
bool isGround(const Collider& collider) {
  const Object& object = collider.object();
  // Inactive agents and obstacles count too, so a character that is switched off for now does not
  // become part of the ground.
  return !collider.isArea && collider.isRunning() && !collider.body() && !object.findAbove<Agent>(Inactive::Include) &&
         !object.findAbove<NavigationObstacle>(Inactive::Include);
}

NavigationShape shapeOf(const Collider& collider, int area) {
  PlacedShape placed = collider.placed();
  NavigationShape shape;
  shape.area = area;
  shape.placement = Matrix::placement(placed.centre, placed.rotation, kOne);
  if (placed.kind == PlacedShape::Kind::Triangles) {
    shape.kind = NavigationShape::Kind::Triangles;
    // The corners are in the shape's own space and need the full placement; the other kinds carry
    // their size in halfSize.
    shape.placement = placed.placement;
    shape.triangles = placed.triangles;
  } else if (placed.kind == PlacedShape::Kind::Box) {
    shape.halfSize = placed.halfSize;
  } else if (placed.reach.squaredLength() == 0) {
    shape.kind = NavigationShape::Kind::Ball;
    shape.halfSize.x = placed.radius;
  } else {
    // A lying capsule is as good as a box.
    bool upright = std::fabs(placed.reach.normalised().y) > 0.9f;
    shape.kind = upright ? NavigationShape::Kind::Pillar : NavigationShape::Kind::Box;
    // The reach runs from the middle to the centre of one rounded end, so the radius is added: 0.6
    // and a radius of 0.3 give half a height of 0.9.
    shape.halfSize = {placed.radius, placed.reach.length() + placed.radius, placed.radius};
    shape.placement = Matrix::placement(placed.centre, Rotation::between(kUp, placed.reach), kOne);
  }
  return shape;
}

}  // namespace

void NavigationSurface::onEnable() {
  navigation().add(*this);
}

void NavigationSurface::onDisable() {
  navigation().remove(*this);
}

void NavigationSurface::Build() {
  navigation().rebuild();
}

std::vector<NavigationShape> NavigationSurface::shapes() const {
  std::vector<Collider*> colliders = onlyBelow ? object().findAllBelow<Collider>() : findEvery<Collider>();
  std::vector<NavigationShape> shapes;
  for (const Collider* collider : colliders) {
    if (!(layers & 1 << collider->object().layer()) || !isGround(*collider)) continue;
    const GroundKind* kind = collider->object().findAbove<GroundKind>();
    // Ignored ground leaves no shape at all, while ground that is not walkable still goes into the
    // build with its area.
    if (kind && kind->isIgnored) continue;
    shapes.push_back(shapeOf(*collider, kind ? kind->area : kWalkableArea));
  }
  return shapes;
}
