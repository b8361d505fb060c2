/*
 * Keeps one Bullet object for each collider in step with the scene. A change puts a part on the
 * stale list; `syncParts` empties that list and lets `takeUp` rebuild or move what really differs.
 * While a solid enters or moves in the broadphase, Bullet calls `needBroadphaseCollision`, which
 * refuses pairs of parts but notes the relevant ones in `met`, and `setNear` turns these into the
 * neighbour lists of both sides. So `met` and `takenUp` have to be set before the world is
 * touched.
 */
#include "engine/physics/solid_world.h"

#include <algorithm>

#include "engine/navigation/agent.h"

namespace {

// Floor for sides and radii, so that a collider scaled flat still has some thickness for Bullet.
constexpr float kSmallestSide = 0.001f;

std::unique_ptr<btStridingMeshInterface> trianglesOf(const PlacedShape& placed) {
  auto mesh = std::make_unique<btTriangleMesh>();
  Vector3 scale = placed.placement.scale();
  if (placed.triangles) {
    const std::vector<Vector3>& corners = *placed.triangles;
    // Three corners make a triangle and leftovers are ignored: 7 corners give two. Writing `i + 2`
    // on the left avoids an unsigned underflow with fewer than two corners.
    for (std::size_t i = 0; i + 2 < corners.size(); i += 3) {
      mesh->addTriangle(toBullet(corners[i] * scale), toBullet(corners[i + 1] * scale),
                        toBullet(corners[i + 2] * scale));
    }
  }
  return mesh;
}

std::unique_ptr<btCollisionShape> boxShape(Vector3 halfSize) {
  auto shape = std::make_unique<btBoxShape>(toBullet(highest(halfSize, kOne * kSmallestSide)));
  // The margin stays within half of the thinnest half side: 0.01 thick gives 0.005, not the usual
  // 0.01.
  shape->setMargin(std::min(0.01f, std::min({halfSize.x, halfSize.y, halfSize.z}) / 2));
  return shape;
}

std::unique_ptr<btCollisionShape> capsuleShape(const PlacedShape& placed) {
  float radius = std::max(placed.radius, kSmallestSide);
  // Bullet measures a capsule between the centres of its round ends, which is twice the reach.
  float length = placed.reach.length() * 2;
  if (length < kSmallestSide) return std::make_unique<btSphereShape>(radius);
  return std::make_unique<btCapsuleShape>(radius, length);
}

btTransform transformOf(const PlacedShape& placed) {
  Rotation turn = placed.rotation;
  // Bullet's capsule stands along y, so it is turned from there to the reach. Any roll about the
  // axis is lost, which a round shape doesn't show.
  if (placed.kind == PlacedShape::Kind::Capsule) turn = Rotation::between(kUp, placed.reach);
  return btTransform(toBullet(turn), toBullet(placed.centre));
}

// Bullet gives a thing that moves some room, and looks for others anew only when it leaves that.
const btDbvtAabbMm& roomOf(const Part& part) {
  // Works only while the part is in the world, as there is no handle otherwise. The cast relies on
  // the broadphase being a `btDbvtBroadphase`.
  return static_cast<const btDbvtProxy*>(part.solid.getBroadphaseHandle())->leaf->volume;
}

}  // namespace

// What a moving body needs of a shape of triangles.
std::unique_ptr<btCollisionShape> hullOf(const PlacedShape& placed) {
  auto hull = std::make_unique<btConvexHullShape>();
  Vector3 scale = placed.placement.scale();
  if (placed.triangles) {
    for (Vector3 corner : *placed.triangles) hull->addPoint(toBullet(corner * scale), false);
  }
  // The points were added without updating the bounds, so that this is done once for all of them.
  hull->recalcLocalAabb();
  return hull;
}

void Part::takeForm() {
  // The mesh shape refers to the triangles without owning them, so it has to go first.
  shape.reset();
  triangles.reset();
  if (placed.kind == PlacedShape::Kind::Box) shape = boxShape(placed.halfSize);
  if (placed.kind == PlacedShape::Kind::Capsule) shape = capsuleShape(placed);
  if (placed.kind == PlacedShape::Kind::Triangles) {
    triangles = trianglesOf(placed);
    // Fewer than three corners make no triangle to build a tree over, so an empty shape takes its
    // place.
    bool empty = !placed.triangles || placed.triangles->size() < 3;
    if (empty) {
      shape = std::make_unique<btEmptyShape>();
    } else {
      shape = std::make_unique<btBvhTriangleMeshShape>(triangles.get(), true);
    }
  }
  solid.setCollisionShape(shape.get());
  takePlace();
}

void Part::takePlace() {
  solid.setWorldTransform(transformOf(placed));
  // Bullet keeps a second transform for interpolation, which would otherwise still hold the former
  // place.
  solid.setInterpolationWorldTransform(solid.getWorldTransform());
}

Physics::World::World() {
  broadphase.getOverlappingPairCache()->setOverlapFilterCallback(this);
  // Bullet then refreshes the bounds of active objects alone. Parts sleep, so `takeUp` has to
  // update theirs.
  world.setForceUpdateAllAabbs(false);
}

// Links, movers and parts are declared after `world` and so die before it; Bullet must let go of
// them first. Constraints leave before the bodies that they hold.
Physics::World::~World() {
  for (Link& link : links) {
    if (link.hold) world.removeConstraint(link.hold.get());
  }
  for (auto& mover : movers) {
    if (mover->rigid) world.removeRigidBody(mover->rigid.get());
  }
  for (auto& part : parts) world.removeCollisionObject(&part->solid);
}

// Decides whether Bullet keeps a pair. An object that is no part is a mover, whose user pointer
// leads to its `Mover`.
bool Physics::World::needBroadphaseCollision(btBroadphaseProxy* first, btBroadphaseProxy* second) const {
  Part* a = partOf(static_cast<btCollisionObject*>(first->m_clientObject));
  Part* b = partOf(static_cast<btCollisionObject*>(second->m_clientObject));
  auto moverAt = [](const btBroadphaseProxy* proxy) {
    return static_cast<Mover*>(static_cast<btCollisionObject*>(proxy->m_clientObject)->getUserPointer());
  };
  // A body that was destroyed since the last step has yet to be taken out.
  if ((!a && !moverAt(first)->body) || (!b && !moverAt(second)->body)) return false;
  if (a && b) {
    // Areas are looked at by ourselves, and only while something moves there.
    if (notice(*a, *b)) met.push_back(a == takenUp ? b : a);
    return false;
  }
  // A falling body meets other falling bodies as a whole, and everything else part by part. The limbs of one figure
  // only get in each other's way.
  const Part* part = a ? a : b;
  if (!part) {
    const Object& one = moverAt(first)->body->object();
    const Object& other = moverAt(second)->body->object();
    bool sameFigure = one.parent() && one.parent() == other.parent();
    return !sameFigure || (!one.find<BodyJoint>() && !other.find<BodyJoint>());
  }
  // The colliders of a moving body are left out here, its own included, since its rigid body
  // stands for them.
  return !part->isArea && !isMover(part->body);
}

void Physics::World::add(Collider& collider) {
  auto part = std::make_unique<Part>();
  part->stale = &stale;
  part->collider = &collider;
  part->serial = nextSerial++;
  part->solid.setUserIndex(static_cast<int>(Role::Part));
  part->solid.setUserPointer(part.get());
  part->solid.setCollisionFlags(btCollisionObject::CF_KINEMATIC_OBJECT);
  // Asleep and kinematic, the solid is neither moved by Bullet nor has its bounds refreshed at
  // each step.
  part->solid.forceActivationState(ISLAND_SLEEPING);
  collider.place_ = static_cast<int>(parts.size());
  parts.push_back(std::move(part));
  takeUp(*parts.back());
  collider.object().follow(*parts.back());
  stale.add(*parts.back());  // whoever has added it may go on to give it its size
}

// Does nothing for a collider that isn't in. The other parts hold plain pointers to this one, so
// it is struck from their lists before it is destroyed.
void Physics::World::remove(Collider& collider) {
  if (collider.place_ < 0) return;
  std::unique_ptr<Part>& part = parts[collider.place_];
  if (Mover* mover = moverOf(part->body)) mover->stale = true;
  if (!part->isArea) wakeAll();
  world.removeCollisionObject(&part->solid);
  for (Part* other : part->near) std::erase(other->near, part.get());
  for (Part* other : part->touched) std::erase(other->touched, part.get());
  if (part->hearsStays) std::erase(witnesses, part.get());
  stale.remove(*part);
  restless.remove(*part);
  collider.object().unfollow(*part);
  // The last part fills the gap: of five, removing number 1 moves number 4 there. From here `part`
  // means the one moved in. If the last itself is removed, it gets its own number again, which is
  // why -1 is set at the very end.
  std::swap(part, parts.back());
  part->collider->place_ = collider.place_;
  parts.pop_back();
  collider.place_ = -1;
}

void Physics::World::collectParts(const Object& object, std::vector<Part*>& found) const {
  for (Component* component : object.components()) {
    const auto* collider = componentAs<Collider>(component);
    if (collider && collider->place_ >= 0) found.push_back(parts[collider->place_].get());
  }
  for (const Object* child : object.children()) collectParts(*child, found);
}

std::vector<Part*> Physics::World::partsBelow(const Object& object) const {
  std::vector<Part*> found;
  collectParts(object, found);
  return found;
}

// Brings a part up to date with its collider.
void Physics::World::takeUp(Part& part) {
  const Collider& collider = *part.collider;
  const Object& object = collider.object();
  PlacedShape placed = collider.placed();
  const bool hasNewForm = !part.shape || !placed.sameForm(part.placed);
  part.placed = std::move(placed);
  part.centre = collider.centre;
  part.measures = collider.measures();

  // Has to come before the parent and version are overwritten, because `ownersOf` compares with
  // the old ones.
  const auto [body, mover] = ownersOf(part);
  part.parent = object.parent();
  part.placementVersion = object.placementVersion();
  const bool comesAnew = hasNewForm || part.isArea != collider.isArea || part.layer != object.layer() ||
                         part.body != body || part.mover != mover;
  if (comesAnew) {
    // The former body loses this collider and the new one gains it, so both have to be rebuilt.
    for (const Body* concerned : {part.body, body}) {
      if (Mover* whole = moverOf(concerned)) whole->stale = true;
    }
  }
  part.isArea = collider.isArea;
  part.layer = object.layer();
  part.body = body;
  part.mover = mover;

  // Which pairs matter is decided when an object comes in.
  if (comesAnew && part.solid.getBroadphaseHandle()) world.removeCollisionObject(&part.solid);
  hasNewForm ? part.takeForm() : part.takePlace();
  met.clear();
  takenUp = &part;
  // A copy, because the update below changes the room in place. A part that comes anew may have no
  // handle to read it from.
  const btDbvtAabbMm room = comesAnew ? btDbvtAabbMm() : roomOf(part);
  comesAnew ? world.addCollisionObject(&part.solid) : world.updateSingleAabb(&part.solid);
  // Within the room that it had around it, it has met nobody new.
  if (comesAnew || NotEqual(room, roomOf(part))) setNear(part);
  restless.add(part);
}

// Both sides know of each other.
void Physics::World::setNear(Part& part) {
  // Order by serial allows the binary searches and doesn't depend on the order in which Bullet
  // finds things. If the neighbours were 2 and 5 and are now 5 and 9, then 9 gains this part, 2
  // loses it and 5 is left alone.
  std::ranges::sort(met, {}, &Part::serial);
  const std::vector<Part*> before = std::exchange(part.near, met);
  for (Part* other : part.near) {
    if (!std::ranges::binary_search(before, other->serial, {}, &Part::serial))
      other->near.insert(std::ranges::lower_bound(other->near, part.serial, {}, &Part::serial), &part);
  }
  for (Part* other : before) {
    if (!std::ranges::binary_search(part.near, other->serial, {}, &Part::serial)) std::erase(other->near, &part);
  }
}

// The body that a part belongs to, and the object that moves it. They are looked for again once it hangs elsewhere.
std::pair<Body*, const Object*> Physics::World::ownersOf(const Part& part) {
  const Object& object = part.collider->object();
  // Version 0 marks a part not yet taken up, whose owners can't be reused.
  if (part.parent == object.parent() && part.placementVersion != 0) return {part.body, part.mover};
  Body* body = part.collider->body();
  const auto* agent = object.findAbove<Agent>(Inactive::Include);
  // A body takes precedence over an agent. With neither, nothing moves the part.
  return {body, body ? &body->object() : agent ? &agent->object() : nullptr};
}

void Physics::World::syncParts() {
  stale.takeEach([this](Part& part) {
    const Collider& collider = *part.collider;
    const Object& object = collider.object();
    // Exact on purpose: with a tolerance, small changes would be passed over.
    auto same = [](Vector3 a, Vector3 b) { return a.x == b.x && a.y == b.y && a.z == b.z; };
    bool known = part.placementVersion == object.placementVersion() && part.isArea == collider.isArea &&
                 part.layer == object.layer() && same(part.centre, collider.centre) &&
                 same(part.measures, collider.measures());
    // A part whose data is all the same skips the rebuild but still has its contacts looked at
    // again.
    known ? restless.add(part) : takeUp(part);
  });
}
