// Bodies that move by weight, and the joints between them.

#include <algorithm>

#include "engine/physics/solid_world.h"

namespace {

// Bullet takes a mass of 0 for something immovable, so the mass of a Mover never falls below this.
constexpr float kSmallestMass = 0.001f;

// Counts the parents above: 0 for an object at the root, 2 for a grandchild.
int depthOf(const Object& object) {
  int depth = 0;
  for (const Object* above = object.parent(); above; above = above->parent()) ++depth;
  return depth;
}

btTransform placementOf(const Object& object) {
  return btTransform(toBullet(object.rotation()), toBullet(object.position()));
}

// Measures the upright box around the shape, so a ball of radius 1 counts as about 8, not 4.2.
// That will do for weighing pieces against each other.
float volumeOf(const btCollisionShape& shape) {
  btVector3 low;
  btVector3 high;
  shape.getAabb(btTransform::getIdentity(), low, high);
  btVector3 size = high - low;
  return size.x() * size.y() * size.z();
}

}  // namespace

Mover* Physics::World::moverOf(const Body* body) {
  const auto found = moverOfBody.find(body);
  return found == moverOfBody.end() ? nullptr : found->second;
}

// Constraints point to the rigid body, so they have to go first; syncLinks makes them anew once
// there is a rigid body again.
void Physics::World::dropMover(Mover& mover) {
  for (Link& link : links) {
    if (!link.hold || (link.first != mover.rigid.get() && link.second != mover.rigid.get())) continue;
    world.removeConstraint(link.hold.get());
    link.hold.reset();
  }
  if (mover.rigid) world.removeRigidBody(mover.rigid.get());
  mover.rigid.reset();
}

// Puts all solid colliders of the body together to one heavy thing.
void Physics::World::build(Mover& mover) {
  // The old rigid body still uses these shapes, so it must be gone before they are cleared.
  dropMover(mover);
  mover.shapes.clear();
  mover.stale = false;
  Body& body = *mover.body;
  btTransform back = placementOf(body.object()).inverse();

  std::vector<std::pair<btTransform, btCollisionShape*>> pieces;
  btVector3 heaviest(0, 0, 0);
  float volume = 0;
  for (Part* part : partsBelow(body.object())) {
    // Areas, and parts that belong to another Body further down, add neither form nor weight.
    if (part->body != &body || part->isArea) continue;
    btCollisionShape* shape = part->shape.get();
    if (part->placed.kind == PlacedShape::Kind::Triangles) {
      mover.shapes.push_back(hullOf(part->placed));
      shape = mover.shapes.back().get();
    }
    pieces.emplace_back(back * part->solid.getWorldTransform(), shape);
    float share = volumeOf(*shape);
    heaviest += pieces.back().first.getOrigin() * share;
    volume += share;
  }
  // The mean of the pieces' origins, weighed by volume: 1 at x = 0 and 3 at x = 4 give 12 / 4 = 3.
  // Without any volume it stays at the object's origin.
  if (volume > 0) heaviest /= volume;
  mover.heaviest = fromBullet(heaviest);

  auto whole = std::make_unique<btCompoundShape>();
  for (auto& [place, shape] : pieces) {
    // Bullet turns a body about its own origin, so the pieces shift until the centre of weight
    // lies there: those at 0 and 4 end up at −3 and 1. place() and writeBack() convert between
    // this centre and the object's position.
    place.setOrigin(place.getOrigin() - heaviest);
    whole->addChildShape(place, shape);
  }
  mover.mass = std::max(body.mass, kSmallestMass);
  // Stands in where there are no pieces to reckon the inertia from, so that a torque still has
  // something finite to turn.
  btVector3 inertia(mover.mass, mover.mass, mover.mass);
  if (!pieces.empty()) whole->calculateLocalInertia(mover.mass, inertia);
  btRigidBody::btRigidBodyConstructionInfo plan(mover.mass, nullptr, whole.get(), inertia);
  plan.m_friction = 0.6f;
  mover.shapes.push_back(std::move(whole));
  mover.rigid = std::make_unique<btRigidBody>(plan);
  mover.rigid->setUserIndex(static_cast<int>(Role::Mover));
  mover.rigid->setUserPointer(&mover);
  mover.rigid->setLinearVelocity(toBullet(body.velocity_));
  mover.rigid->setAngularVelocity(toBullet(body.angularVelocity_));
  place(mover);
  world.addRigidBody(mover.rigid.get());
}

// Brings the rigid body to where its object stands and wakes it. Keeping the placement version
// lets syncMovers tell later whether the object was moved by someone else.
void Physics::World::place(Mover& mover) {
  const Object& object = mover.body->object();
  btTransform place = placementOf(object);
  place.setOrigin(place * toBullet(mover.heaviest));
  mover.rigid->setWorldTransform(place);
  mover.rigid->setInterpolationWorldTransform(place);
  mover.rigid->activate(true);
  mover.placementVersion = object.placementVersion();
}

void Physics::World::syncMovers() {
  // Whoever has begun or ceased to move by weight changes which pairs of colliders matter.
  bool changed = false;
  auto refilter = [&](const Body* body) {
    changed = true;
    if (!body) return;
    for (Part* part : partsBelow(body->object())) {
      if (part->body != body) continue;
      world.removeCollisionObject(&part->solid);
      world.addCollisionObject(&part->solid);
    }
  };
  std::erase_if(movers, [&](auto& mover) {
    if (isMover(mover->body)) return false;
    dropMover(*mover);
    refilter(mover->body);
    // The Body may be gone by now, so the entry is found by the key that was kept.
    moverOfBody.erase(mover->key);
    return true;
  });
  for (Body* body : bodies) {
    if (!isMover(body) || moverOf(body)) continue;
    auto mover = std::make_unique<Mover>();
    mover->body = body;
    mover->key = body;
    moverOfBody[body] = mover.get();
    mover->depth = depthOf(body->object());
    movers.push_back(std::move(mover));
    refilter(body);
  }
  // Parents come before their children, because writeBack places them in this order: setting a
  // parent carries its children along, and their own places must be written after that.
  if (changed) std::ranges::stable_sort(movers, {}, [](const auto& mover) { return mover->depth; });

  for (auto& mover : movers) {
    // Another mass or other pieces need a new rigid body, while an object that was merely moved
    // needs only a new place.
    if (mover->stale || mover->mass != std::max(mover->body->mass, kSmallestMass)) {
      build(*mover);
    } else if (mover->placementVersion != mover->body->object().placementVersion()) {
      place(*mover);
    }
  }
  // Links need the rigid bodies built above, and building may have dropped their constraints.
  syncLinks();
}

void Physics::World::syncLinks() {
  for (Link& link : links) {
    BodyJoint& joint = *link.joint;
    Body* other = joint.connectedTo;
    Mover* second = moverOf(other);
    btTransform otherPlace = second  ? second->rigid->getWorldTransform()
                             : other ? placementOf(other->object())
                                     : btTransform::getIdentity();
    // A constraint that still joins the right two is kept, and with it the pose in which they were
    // joined. Making it anew would take the present pose as the middle of swing and twist.
    if (link.hold && link.second == (second ? second->rigid.get() : nullptr)) {
      btTransform wanted = otherPlace * link.inSecond;
      // A connected body without a Mover is stood in for by Bullet's fixed body, whose frame is in
      // world space. It doesn't follow by itself, so the frame is moved here whenever that object
      // has moved.
      if (other && !second && !(wanted == link.hold->getFrameOffsetB())) {
        link.hold->setFrames(btTransform(link.hold->getFrameOffsetA()), wanted);
        link.hold->getRigidBodyA().activate(true);
      }
      continue;
    }
    // Until the joint's own object has a body that moves by weight, the link waits and is tried
    // again at the next sync.
    Mover* first = moverOf(joint.object().find<Body>());
    if (!first) continue;
    if (link.hold) world.removeConstraint(link.hold.get());

    // The twist goes about the x axis of both frames, which agree in the pose of this moment.
    btTransform shared(toBullet(joint.object().rotation() * Rotation::between(kRight, joint.axis)),
                       toBullet(joint.object().toWorld().point(joint.anchor)));
    link.first = first->rigid.get();
    link.second = second ? second->rigid.get() : nullptr;
    link.inSecond = otherPlace.inverse() * shared;
    btTransform inFirst = first->rigid->getWorldTransform().inverse() * shared;
    btRigidBody& end = second ? *second->rigid : btTypedConstraint::getFixedBody();
    link.hold = std::make_unique<btConeTwistConstraint>(*first->rigid, end, inFirst, second ? link.inSecond : shared);
    float swing = toRadians(joint.swing);
    link.hold->setLimit(swing, swing, toRadians(joint.twist));
    // The true keeps the two joined bodies from colliding with each other.
    world.addConstraint(link.hold.get(), true);
  }
}

// Hands forces and velocities to Bullet, takes one step and writes the result back to the objects.
// Expects syncMovers to have run, so that each mover has its rigid body.
void Physics::World::simulate(float seconds, Vector3 gravity) {
  if (movers.empty()) return;
  const bool wakesAll = std::exchange(mustWake, false);
  bool isAnyAwake = false;
  for (auto& mover : movers) {
    Body& body = *mover->body;
    btRigidBody& rigid = *mover->rigid;
    if (wakesAll) rigid.activate(true);
    // Velocities set by hand replace those of the last step; otherwise Bullet's own go on.
    if (body.pushed_) {
      rigid.setLinearVelocity(toBullet(body.velocity_));
      rigid.setAngularVelocity(toBullet(body.angularVelocity_));
      rigid.activate(true);
    }
    // Bullet doesn't move a sleeping body, so a force has to wake it first.
    if (body.force_.squaredLength() > 0 || body.torque_.squaredLength() > 0) rigid.activate(true);
    if (!rigid.isActive()) continue;
    isAnyAwake = true;
    rigid.applyCentralForce(toBullet(body.force_));
    rigid.applyTorque(toBullet(body.torque_));
    // Forces last for one step; whoever wants a steady push adds it again before each.
    body.force_ = body.torque_ = {};
    body.pushed_ = false;
    rigid.setGravity(body.hasGravity ? toBullet(gravity) : btVector3(0, 0, 0));
    // A drag of 0.5 over 0.02 seconds leaves 0.99 of the speed. The clamp keeps a large drag from
    // turning the motion round: it can at most stop it.
    rigid.setLinearVelocity(rigid.getLinearVelocity() * clamp01(1 - body.drag * seconds));
    rigid.setAngularVelocity(rigid.getAngularVelocity() * clamp01(1 - body.angularDrag * seconds));
  }
  // Where all lie still, nothing can come of a step.
  if (!isAnyAwake) return;
  // With 0 substeps Bullet takes a single step of exactly this length, instead of cutting time
  // into its own fixed pieces.
  world.stepSimulation(seconds, 0);
  writeBack();
}

void Physics::World::writeBack() {
  for (auto& mover : movers) {
    Object& object = mover->body->object();
    const btTransform& place = mover->rigid->getWorldTransform();
    // Sleeping bodies haven't moved, and writing their place would only mark their objects as
    // changed.
    if (mover->rigid->isActive()) {
      object.setRotation(fromBullet(place.getRotation()));
      // Goes back from the centre of weight to the object's origin: with the centre 1 above it and
      // no turn, a rigid body at height 5 puts the object at 4.
      object.setPosition(fromBullet(place * toBullet(-mover->heaviest)));
    }
    mover->body->velocity_ = fromBullet(mover->rigid->getLinearVelocity());
    mover->body->angularVelocity_ = fromBullet(mover->rigid->getAngularVelocity());
  }
  // A parent that was placed has moved its children too: only now is everything where it belongs.
  for (auto& mover : movers) mover->placementVersion = mover->body->object().placementVersion();
}
