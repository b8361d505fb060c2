#pragma once

// The Bullet side of physics; included by the sources of this folder alone.

#include <btBulletDynamicsCommon.h>

#include <memory>
#include <unordered_map>
#include <utility>
#include <vector>

#include "engine/physics/body.h"
#include "engine/physics/body_joint.h"
#include "engine/physics/collider.h"
#include "engine/physics/physics.h"
#include "engine/physics/placed_shape.h"

inline btVector3 toBullet(Vector3 v) {
  return {v.x, v.y, v.z};
}
inline btQuaternion toBullet(Rotation r) {
  return {r.x, r.y, r.z, r.w};
}
inline Vector3 fromBullet(const btVector3& v) {
  return {v.x(), v.y(), v.z()};
}
inline Rotation fromBullet(const btQuaternion& r) {
  return {r.x(), r.y(), r.z(), r.w()};
}

// By itself Bullet sets aside megabytes for contacts, which each new run would have to clear. Contacts beyond this pool
// get their memory one by one.
inline btDefaultCollisionConstructionInfo fewContactsAtFirst() {
  btDefaultCollisionConstructionInfo info;
  info.m_defaultMaxPersistentManifoldPoolSize = info.m_defaultMaxCollisionAlgorithmPoolSize = 256;
  return info;
}

// Who an object of Bullet stands for.
enum class Role { Part = 1, Mover };

struct Part;

// Parts that wait for something, each once.
class PartList {
 public:
  explicit PartList(int Part::*place) : place_(place) {}

  void add(Part& part);
  void remove(Part& part);
  // Hands out all of them. What joins meanwhile is handed out, too.
  template <class Take>
  void takeEach(Take take);

 private:
  int Part::*place_;  // where a part remembers its own
  std::vector<Part*> parts_;
};

// A collider as questions, areas and falling bodies meet it. It never moves by itself.
struct Part : ObjectFollower {
  void objectChanged() override { stale->add(*this); }

  PartList* stale = nullptr;  // where it says that its object has changed
  int placeInStale = -1;
  int placeInRestless = -1;
  // Areas, or what an area may notice, in the order of their serials: all that it could touch before it has moved much,
  // and those that it touched at the last step.
  std::vector<Part*> near;
  std::vector<Part*> touched;
  bool hearsStays = false;  // somebody on its object wants to know as long as the contact lasts

  Collider* collider;
  unsigned serial;
  PlacedShape placed;
  std::unique_ptr<btStridingMeshInterface> triangles;
  std::unique_ptr<btCollisionShape> shape;
  btCollisionObject solid;

  // What it was built from.
  unsigned placementVersion = 0;
  Vector3 centre;
  Vector3 measures;
  int layer = 0;
  bool isArea = false;
  const Object* parent = nullptr;

  Body* body = nullptr;
  const Object* mover = nullptr;  // the object with the body or agent that moves it

  // Gives the solid the shape and place of `placed`.
  void takeForm();
  void takePlace();
};

// A body that moves by weight and pushes.
struct Mover {
  Ref<Body> body;
  const Body* key;  // its body, also when that is gone
  int depth = 0;    // in the tree of objects: parents are placed before their children
  std::vector<std::unique_ptr<btCollisionShape>> shapes;
  std::unique_ptr<btRigidBody> rigid;
  Vector3 heaviest;  // the centre of mass as seen from its object, without scale
  unsigned placementVersion = 0;
  float mass = 0;
  bool stale = true;  // its colliders have changed
};

struct Link {
  BodyJoint* joint;
  std::unique_ptr<btConeTwistConstraint> hold;
  const btRigidBody* first = nullptr;
  const btRigidBody* second = nullptr;  // none when the other end is moved by hand or hangs in the world
  btTransform inSecond = btTransform::getIdentity();
};

// Two colliders of which one is an area.
struct Contact {
  std::uint64_t key;
  Ref<Collider> first;
  Ref<Collider> second;
};

inline void PartList::add(Part& part) {
  if (part.*place_ >= 0) return;
  part.*place_ = static_cast<int>(parts_.size());
  parts_.push_back(&part);
}

inline void PartList::remove(Part& part) {
  const int place = std::exchange(part.*place_, -1);
  if (place >= 0) parts_[place] = nullptr;
}

template <class Take>
void PartList::takeEach(Take take) {
  for (std::size_t i = 0; i < parts_.size(); ++i) {
    Part* const part = parts_[i];
    if (!part) continue;
    part->*place_ = -1;
    take(*part);
  }
  parts_.clear();
}

std::unique_ptr<btCollisionShape> hullOf(const PlacedShape& placed);

struct Physics::World : btOverlapFilterCallback {
  World();
  ~World() override;

  void add(Collider& collider);
  void remove(Collider& collider);
  void collectParts(const Object& object, std::vector<Part*>& found) const;
  std::vector<Part*> partsBelow(const Object& object) const;
  void takeUp(Part& part);
  static std::pair<Body*, const Object*> ownersOf(const Part& part);
  void syncParts();
  void setNear(Part& part);

  void syncMovers();
  void build(Mover& mover);
  void place(Mover& mover);
  void dropMover(Mover& mover);
  void syncLinks();
  void simulate(float seconds, Vector3 gravity);
  void writeBack();
  void wakeAll() { mustWake = true; }

  void tellContacts();
  void findContacts(Part& part, std::vector<Contact>& entered, std::vector<Contact>& left);
  std::vector<Contact> lastingContacts(const std::vector<Contact>& entered) const;
  bool notice(const Part& a, const Part& b) const;
  bool touch(const Part& a, const Part& b);
  Part* partFor(const Collider& collider) const {
    return collider.place_ < 0 ? nullptr : parts[static_cast<std::size_t>(collider.place_)].get();
  }

  bool needBroadphaseCollision(btBroadphaseProxy* first, btBroadphaseProxy* second) const override;
  Mover* moverOf(const Body* body);
  bool isMover(const Body* body) const { return body && !body->isKinematic && body->isRunning(); }

  btDefaultCollisionConfiguration configuration{fewContactsAtFirst()};
  btCollisionDispatcher dispatcher{&configuration};
  btDbvtBroadphase broadphase;
  btSequentialImpulseConstraintSolver solver;
  btDiscreteDynamicsWorld world{&dispatcher, &broadphase, &solver, &configuration};

  std::vector<std::unique_ptr<Part>> parts;
  PartList stale{&Part::placeInStale};        // what they were built from has changed
  PartList restless{&Part::placeInRestless};  // may touch others than at the last step
  std::vector<Part*> witnesses;               // that hear of stays
  mutable std::vector<Part*> met;             // Bullet has just found them around the part that it is taking up
  Part* takenUp = nullptr;
  std::vector<Body*> bodies;
  std::vector<std::unique_ptr<Mover>> movers;
  std::unordered_map<const Body*, Mover*> moverOfBody;
  bool mustWake = false;  // something is gone that bodies may have rested on
  std::vector<Link> links;
  unsigned nextSerial = 1;
};

inline Part* partOf(const btCollisionObject* object) {
  bool isPart = object->getUserIndex() == static_cast<int>(Role::Part);
  return isPart ? static_cast<Part*>(object->getUserPointer()) : nullptr;
}
