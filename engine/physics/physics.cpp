/*
 * Answers casts and overlap queries, and drives the simulated step. Rays and overlaps search
 * Bullet's broadphase, sweeps go through its collision world; a Seeing filters by layer and area,
 * and casts return their hits by distance. The queries don't sync, so they see colliders as the
 * last sync left them. Changes to bodies and fields are only marked here and take effect with the
 * next sync.
 */
#include "engine/physics/physics.h"

#include <algorithm>

#include "engine/core/run.h"
#include "engine/physics/solid_world.h"

namespace {

// A ray without an end reaches this far: beyond, floats grow too coarse.
constexpr float kFarthest = 5000;

// Exists for what its constructor does: it hooks simulate() into the physics turn of the frame.
const FrameSystem stepping(Turn::PhysicsStep, [] { physics().simulate(time().physicsDelta()); });

// Solids that aren't a Part are passed over. The shift binds before the &, so layer 3 is asked for
// as bit 8 of the mask.
bool sees(const Seeing& seeing, const btBroadphaseProxy* proxy) {
  const Part* part = partOf(static_cast<btCollisionObject*>(proxy->m_clientObject));
  return part && (seeing.layers & 1 << part->layer) && (seeing.areas == Areas::Include || !part->isArea);
}

// What a cast has met: the nearest, or all of it.
template <class Callback>
class Hits : public Callback {
 public:
  Hits(const Seeing& seeing, bool all) : seeing_(seeing), all_(all) {}

  bool needsCollision(btBroadphaseProxy* proxy) const override { return sees(seeing_, proxy); }

  std::vector<RayHit> hits;

 protected:
  // Answers which part of the way is still of interest.
  btScalar take(const btCollisionObject& met, float part, btVector3 normal, bool normalInWorld, Vector3 point = {}) {
    // Bullet may give the normal in the space of the solid; a turn by its basis brings it into the
    // world.
    if (!normalInWorld) normal = met.getWorldTransform().getBasis() * normal;
    if (!all_) hits.clear();
    hits.push_back({part, point, fromBullet(normal), partOf(&met)->collider});
    // Shortens the way to this hit, so that only nearer ones are reported after it and the list
    // holds just the nearest. When all are wanted the way keeps its full length.
    if (!all_) this->m_closestHitFraction = part;
    return this->m_closestHitFraction;
  }

 private:
  const Seeing& seeing_;
  bool all_;
};

struct RayHits : Hits<btCollisionWorld::RayResultCallback> {
  using Hits::Hits;
  btScalar addSingleResult(btCollisionWorld::LocalRayResult& met, bool normalInWorld) override {
    m_collisionObject = met.m_collisionObject;
    return take(*met.m_collisionObject, met.m_hitFraction, met.m_hitNormalLocal, normalInWorld);
  }
};

struct SweepHits : Hits<btCollisionWorld::ConvexResultCallback> {
  using Hits::Hits;
  btScalar addSingleResult(btCollisionWorld::LocalConvexResult& met, bool normalInWorld) override {
    return take(*met.m_hitCollisionObject, met.m_hitFraction, met.m_hitNormalLocal, normalInWorld,
                fromBullet(met.m_hitPointLocal));
  }
};

// Where a way enters a box, as a part of the way, and the side that it meets. None when it begins inside.
std::optional<std::pair<float, Vector3>> entryOf(const PlacedShape& box, Vector3 start, Vector3 way) {
  // In the space of the box its sides lie along the axes, so each pair of planes can be handled by
  // one coordinate.
  const Rotation back = box.rotation.inverse();
  const btVector3 from = toBullet(back * (start - box.centre)), along = toBullet(back * way),
                  half = toBullet(box.halfSize);
  float enters = -BT_LARGE_FLOAT, leaves = BT_LARGE_FLOAT;
  btVector3 side(0, 0, 0);
  for (int axis = 0; axis < 3; ++axis) {
    // A way along these planes never crosses them: it misses from outside, and from between them
    // the other axes decide. It also avoids a division by 0.
    if (along[axis] == 0) {
      if (std::fabs(from[axis]) > half[axis]) return {};
      continue;
    }
    const float facing = along[axis] > 0 ? -1.0f : 1.0f;
    leaves = std::min(leaves, (-facing * half[axis] - from[axis]) / along[axis]);
    const float near = (facing * half[axis] - from[axis]) / along[axis];
    // The way is inside only once it has passed the near plane of every axis, so the last of them
    // counts. From x = −5 along 10 into a box of half size 1, it enters at (−1 + 5) / 10 = 0.4 and
    // leaves at 0.6.
    if (near <= enters) continue;
    enters = near;
    side.setZero();
    side[axis] = facing;
  }
  // Below 0 the box lies behind or around the start; entering after leaving means that the way
  // passes by.
  if (enters < 0 || enters > leaves) return {};
  return std::pair(enters, box.rotation * fromBullet(side));
}

// Most of the world is boxes, and three pairs of planes are quicker than the search that serves every shape.
struct RayThroughWorld : btBroadphaseRayCallback {
  RayThroughWorld(const Ray& ray, float length, RayHits& hits)
      : from(btQuaternion::getIdentity(), toBullet(ray.origin)),
        to(btQuaternion::getIdentity(), toBullet(ray.at(length))),
        hits(hits) {
    const btVector3 way = to.getOrigin() - from.getOrigin();
    // Bullet's search wants the length of the way and the inverse of its direction at length 1,
    // hence length / way for each axis. An axis without movement gets a huge number instead of a
    // division by 0.
    m_lambda_max = way.length();
    for (int axis = 0; axis < 3; ++axis) {
      m_rayDirectionInverse[axis] = way[axis] == 0 ? BT_LARGE_FLOAT : m_lambda_max / way[axis];
      m_signs[axis] = m_rayDirectionInverse[axis] < 0;
    }
  }

  bool process(const btBroadphaseProxy* proxy) override {
    if (!hits.needsCollision(const_cast<btBroadphaseProxy*>(proxy))) return true;
    auto* solid = static_cast<btCollisionObject*>(proxy->m_clientObject);
    const PlacedShape& placed = partOf(solid)->placed;
    // Only boxes take the short cut; other shapes go to Bullet's own test, which reports to the
    // same hits.
    if (placed.kind != PlacedShape::Kind::Box) {
      btCollisionWorld::rayTestSingle(from, to, solid, solid->getCollisionShape(), solid->getWorldTransform(), hits);
      return true;
    }
    const auto entry = entryOf(placed, fromBullet(from.getOrigin()), fromBullet(to.getOrigin() - from.getOrigin()));
    // The closest fraction starts at 1, so this also drops boxes beyond the end of the ray.
    if (!entry || entry->first >= hits.m_closestHitFraction) return true;
    btCollisionWorld::LocalRayResult hit(solid, nullptr, toBullet(entry->second), entry->first);
    hits.addSingleResult(hit, true);
    return true;
  }

  btTransform from;
  btTransform to;
  RayHits& hits;
};

// From parts of the way to distances, the nearest first, each collider once.
std::vector<RayHit> inOrder(std::vector<RayHit> hits, float length) {
  // Until here `distance` holds a part of the way: 0.4 of a ray 50 long becomes 20.
  for (RayHit& hit : hits) hit.distance *= length;
  std::ranges::stable_sort(hits, {}, &RayHit::distance);
  std::vector<RayHit> once;
  for (const RayHit& hit : hits) {
    // A collider of many triangles can be hit several times; sorted as they are, the first one
    // found is its nearest.
    if (std::ranges::find(once, hit.collider, &RayHit::collider) == once.end()) once.push_back(hit);
  }
  return once;
}

std::optional<RayHit> first(const std::vector<RayHit>& hits) {
  if (hits.empty()) return {};
  return hits.front();
}

}  // namespace

Object& RayHit::object() const {
  return collider->object();
}

// World is complete only with solid_world.h, and the unique_ptr needs that to create and destroy
// it. So these members are defined here, even the defaulted ones.
Physics::Physics() : world_(std::make_unique<World>()) {}
Physics::~Physics() = default;
Physics::Physics(Physics&&) noexcept = default;
Physics& Physics::operator=(Physics&&) noexcept = default;

Physics& physics() {
  static PerRun<Physics> current;
  return current;
}

std::vector<RayHit> Physics::rayHits(const Ray& ray, const Seeing& seeing, bool all) {
  float length = std::min(seeing.length, kFarthest);
  if (length <= 0) return {};
  RayHits found(seeing, all);
  RayThroughWorld search(ray, length, found);
  world_->broadphase.rayTest(search.from.getOrigin(), search.to.getOrigin(), search);
  std::vector<RayHit> hits = inOrder(std::move(found.hits), length);
  // The callbacks for rays leave the point empty; it follows from the distance.
  for (RayHit& hit : hits) hit.point = ray.at(hit.distance);
  return hits;
}

std::optional<RayHit> Physics::castRay(const Ray& ray, const Seeing& seeing) {
  return first(rayHits(ray, seeing, false));
}

std::vector<RayHit> Physics::castRayThrough(const Ray& ray, const Seeing& seeing) {
  return rayHits(ray, seeing, true);
}

// Sweeps a ball along the ray. The distance is how far its centre travels until it touches, while
// the point is where the two meet.
std::optional<RayHit> Physics::castSphere(const Ray& ray, float radius, const Seeing& seeing) {
  float length = std::min(seeing.length, kFarthest);
  btSphereShape ball(radius);
  SweepHits found(seeing, false);
  btTransform from(btQuaternion::getIdentity(), toBullet(ray.origin));
  btTransform to(btQuaternion::getIdentity(), toBullet(ray.at(length)));
  world_->world.convexSweepTest(&ball, from, to, found);
  return first(inOrder(std::move(found.hits), length));
}

std::vector<RayHit> Physics::castBoxThrough(const Ray& ray, Vector3 halfSize, Rotation turn, const Seeing& seeing) {
  float length = std::min(seeing.length, kFarthest);
  btBoxShape box(toBullet(halfSize));
  SweepHits found(seeing, true);
  btTransform from(toBullet(turn), toBullet(ray.origin));
  btTransform to(toBullet(turn), toBullet(ray.at(length)));
  world_->world.convexSweepTest(&box, from, to, found);
  return inOrder(std::move(found.hits), length);
}

// Gathers candidates whose boxes overlap that of the shape, then tests each one exactly.
std::vector<Collider*> Physics::touchedBy(const PlacedShape& shape, const Seeing& seeing) {
  struct Gather : btBroadphaseAabbCallback {
    explicit Gather(const Seeing& wanted) : seeing(wanted) {}
    bool process(const btBroadphaseProxy* proxy) override {
      if (sees(seeing, proxy)) parts.push_back(partOf(static_cast<btCollisionObject*>(proxy->m_clientObject)));
      return true;
    }
    const Seeing& seeing;
    std::vector<const Part*> parts;
  } gather(seeing);
  Bounds bounds = shape.bounds();
  world_->broadphase.aabbTest(toBullet(bounds.lowest()), toBullet(bounds.highest()), gather);
  // The broadphase answers in an order of its own; sorting by serial makes the result repeatable.
  std::ranges::sort(gather.parts, {}, &Part::serial);

  // A part that never joins the world: it only lends the shape a form that touch() can test,
  // triangles included.
  Part probe;
  probe.placed = shape;
  probe.takeForm();
  std::vector<Collider*> result;
  for (const Part* part : gather.parts) {
    if (world_->touch(probe, *part)) result.push_back(part->collider);
  }
  return result;
}

std::vector<Collider*> Physics::inSphere(Vector3 centre, float radius, const Seeing& seeing) {
  PlacedShape ball;
  // A capsule without any reach is a ball.
  ball.kind = PlacedShape::Kind::Capsule;
  ball.centre = centre;
  ball.radius = radius;
  return touchedBy(ball, seeing);
}

std::vector<Collider*> Physics::inBox(Vector3 centre, Vector3 halfSize, Rotation turn, const Seeing& seeing) {
  PlacedShape box;
  box.centre = centre;
  box.halfSize = halfSize;
  box.rotation = turn;
  return touchedBy(box, seeing);
}

// Parts come first, since movers are built from their shapes and places.
void Physics::sync() {
  world_->syncParts();
  world_->syncMovers();
}

void Physics::step(float seconds) {
  Run::current().physicsStep(seconds);
}

void Physics::simulate(float seconds) {
  sync();
  world_->simulate(seconds, gravity);
  // Bodies that moved have taken their colliders along, and the contacts below must be judged by
  // the new places.
  if (!world_->movers.empty()) world_->syncParts();
  world_->tellContacts();
}

void Physics::add(Collider& collider) {
  world_->add(collider);
}

void Physics::remove(Collider& collider) {
  world_->remove(collider);
}

void Physics::changed(Collider& collider) {
  // MeshCollider::onEnable reports its triangles before it is added, so a collider without a part
  // is passed over.
  if (Part* part = world_->partFor(collider)) world_->stale.add(*part);
}

void Physics::add(Body& body) {
  world_->bodies.push_back(&body);
  ownerChanged(body.object());
}

void Physics::remove(Body& body) {
  std::erase(world_->bodies, &body);
  ownerChanged(body.object());
}

// Makes the parts below forget their owner and place, so that the next sync works them out anew.
// The pointer to a body on this very object is cleared at once, because that body may be about to
// be destroyed.
void Physics::ownerChanged(const Object& object) {
  for (Part* part : world_->partsBelow(object)) {
    if (part->body && &part->body->object() == &object) part->body = nullptr;
    part->parent = nullptr;
    part->placementVersion = 0;
    world_->stale.add(*part);
  }
}

void Physics::add(BodyJoint& joint) {
  // The constraint is made by syncLinks, once the joint's body has its Mover.
  world_->links.push_back({&joint, nullptr});
}

void Physics::remove(BodyJoint& joint) {
  std::erase_if(world_->links, [&](Link& link) {
    if (link.joint != &joint) return false;
    // Must leave the world before the link that owns it is erased.
    if (link.hold) world_->world.removeConstraint(link.hold.get());
    return true;
  });
  // Bodies that had come to rest in the joint's hold would otherwise sleep on, hanging where they
  // were.
  world_->wakeAll();
}
