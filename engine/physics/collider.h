#pragma once

#include <memory>
#include <vector>

#include "engine/core/component.h"
#include "engine/maths/bounds.h"

class Body;
struct PlacedShape;

// What others bump into or, as an area, what only notices them. It sits on its object and follows it.
// It moves as its object does. Who writes its fields in play calls `onFieldsWritten()`: the next physics step, or
// `physics().sync()`, takes them up.
//
// An area tells of every collider that enters, stays or leaves, areas too, as long as one of the two can move: it has a
// Body or an Agent on its object or above. Colliders of one body don't notice each other. Switching either side off
// ends the contact without a word; switching it on again, around someone who stands there, tells of an entry.
class Collider : public Component {
 public:
  bool isArea = false;
  Vector3 centre;

  void onEnable() override;
  void onDisable() override;
  void onFieldsWritten() override;

  // The body that it is a part of, if any.
  Body* body() const;
  // Its shape as it stands in the world now.
  virtual PlacedShape placed() const = 0;
  Bounds bounds() const;
  Vector3 nearestPoint(Vector3 point) const;

  FIELDS(isArea, centre)

 private:
  friend class Physics;
  // What decides on its form, for comparing.
  virtual Vector3 measures() const = 0;

  int place_ = -1;  // in the world's list
};

class BoxCollider : public Collider {
 public:
  Vector3 size = kOne;

  PlacedShape placed() const override;

  FIELDS(size)

 private:
  Vector3 measures() const override { return size; }
};

class SphereCollider : public Collider {
 public:
  float radius = 0.5f;

  PlacedShape placed() const override;

  FIELDS(radius)

 private:
  Vector3 measures() const override { return {radius, 0, 0}; }
};

// Stands upright on its object unless told otherwise; the height includes both round ends.
ENUM(CapsuleAxis, X, Y, Z)

class CapsuleCollider : public Collider {
 public:
  float radius = 0.5f;
  float height = 2;
  CapsuleAxis axis = CapsuleAxis::Y;

  PlacedShape placed() const override;

  FIELDS(radius, height, axis)

 private:
  Vector3 measures() const override { return {radius, height, static_cast<float>(axis)}; }
};

// Any surface of triangles; what its object looks like, unless it is given others. On a moving body it counts as its
// convex hull.
class MeshCollider : public Collider {
 public:
  using Triangles = std::shared_ptr<const std::vector<Vector3>>;

  // Three corners a triangle, in the space of the object; seen from outside, cross(b − a, c − a) points at the viewer.
  void setTriangles(Triangles triangles);

  void onEnable() override;

  PlacedShape placed() const override;

 private:
  Vector3 measures() const override { return {static_cast<float>(changes_), 0, 0}; }

  Triangles triangles_;
  Bounds around_;  // asked for at every contact
  int changes_ = 0;
};
