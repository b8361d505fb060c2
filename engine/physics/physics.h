#pragma once

#include <limits>
#include <memory>
#include <optional>
#include <vector>

#include "engine/core/layers.h"
#include "engine/maths/ray.h"
#include "engine/maths/rotation.h"

class Body;
class Collider;
class BodyJoint;
class Object;
struct PlacedShape;

constexpr int kAllLayers = -1;
constexpr int kSeenLayers = kAllLayers & ~(1 << static_cast<int>(Layer::HiddenFromRays));

enum class Areas { Skip, Include };

// What a cast or an overlap looks at.
struct Seeing {
  float length = std::numeric_limits<float>::infinity();
  int layers = kSeenLayers;  // one bit for each
  Areas areas = Areas::Include;
};

struct RayHit {
  float distance = 0;
  Vector3 point;
  Vector3 normal;
  Collider* collider = nullptr;

  Object& object() const;
};

// Questions to the solid world of the current run. They see things where the last physics step or `sync` found them.
class Physics {
 public:
  Physics();
  ~Physics();
  Physics(Physics&&) noexcept;
  Physics& operator=(Physics&&) noexcept;

  // The nearest hit. What the ray starts inside of is not hit.
  std::optional<RayHit> castRay(const Ray& ray, const Seeing& seeing = {});
  std::optional<RayHit> castSphere(const Ray& ray, float radius, const Seeing& seeing = {});
  // Every collider on the way, the nearest first.
  std::vector<RayHit> castRayThrough(const Ray& ray, const Seeing& seeing = {});
  std::vector<RayHit> castBoxThrough(const Ray& ray, Vector3 halfSize, Rotation turn, const Seeing& seeing = {});

  std::vector<Collider*> inSphere(Vector3 centre, float radius, const Seeing& seeing = {});
  std::vector<Collider*> inBox(Vector3 centre, Vector3 halfSize, Rotation turn = {}, const Seeing& seeing = {});

  // Takes up everything that was moved, resized or switched since the last step.
  void sync();
  // One step by hand, with the hooks and notices of an automatic one.
  void step(float seconds);

  Vector3 gravity{0, -9.81f, 0};

  // The components join and leave by themselves.
  void add(Collider& collider);
  void remove(Collider& collider);
  void changed(Collider& collider);
  void add(Body& body);
  void remove(Body& body);
  // What moves an object has come or gone: the colliders there and below have to ask whose they are.
  void ownerChanged(const Object& object);
  void add(BodyJoint& joint);
  void remove(BodyJoint& joint);
  void simulate(float seconds);

 private:
  struct World;

  std::vector<RayHit> rayHits(const Ray& ray, const Seeing& seeing, bool all);
  std::vector<Collider*> touchedBy(const PlacedShape& shape, const Seeing& seeing);

  std::unique_ptr<World> world_;
};

Physics& physics();
