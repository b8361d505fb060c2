/*
 * Turns colliders into shapes in world space and keeps physics informed of them: enabling adds
 * one, disabling removes it, and written fields report it as changed. bounds() and nearestPoint()
 * ask placed() afresh, so they follow the object at once, without waiting for a sync.
 */
#include "engine/physics/collider.h"

#include <algorithm>

#include "engine/looks/model.h"
#include "engine/physics/body.h"
#include "engine/physics/physics.h"
#include "engine/physics/placed_shape.h"

REGISTER(Collider)
REGISTER(BoxCollider)
REGISTER(SphereCollider)
REGISTER(CapsuleCollider)
REGISTER(MeshCollider)

void Collider::onEnable() {
  physics().add(*this);
}

void Collider::onDisable() {
  physics().remove(*this);
}

void Collider::onFieldsWritten() {
  physics().changed(*this);
}

Body* Collider::body() const {
  // A body that is switched off still counts as the owner.
  return object().findAbove<Body>(Inactive::Include);
}

Bounds Collider::bounds() const {
  return placed().bounds();
}

Vector3 Collider::nearestPoint(Vector3 point) const {
  return placed().nearestPoint(point);
}

PlacedShape BoxCollider::placed() const {
  return PlacedShape::box(object().toWorld(), object().rotation(), centre, size);
}

PlacedShape SphereCollider::placed() const {
  PlacedShape shape = PlacedShape::capsule(object().toWorld(), object().rotation(), centre, radius, 0, kUp);
  Vector3 scale = object().worldScale();
  // A ball can't be squashed, so the widest axis decides: radius 0.5 under a scale of (1, −3, 2)
  // gives 1.5.
  shape.radius = std::fabs(radius) * std::max({std::fabs(scale.x), std::fabs(scale.y), std::fabs(scale.z)});
  shape.reach = {};
  return shape;
}

PlacedShape CapsuleCollider::placed() const {
  constexpr Vector3 kAxes[] = {kRight, kUp, kForward};
  return PlacedShape::capsule(object().toWorld(), object().rotation(), centre, radius, height,
                              kAxes[static_cast<int>(axis)]);
}

void MeshCollider::onEnable() {
  const auto* model = object().find<Model>();
  // Triangles that were given, or taken at an earlier enabling, are kept.
  if (const Look* look = model && !triangles_ ? model->shownLook() : nullptr) {
    std::vector<Vector3> corners;
    for (std::uint32_t corner : look->mesh.indices) corners.push_back(look->mesh.vertices[corner].position);
    setTriangles(std::make_shared<const std::vector<Vector3>>(std::move(corners)));
  }
  // Comes last, so that physics meets the collider with its triangles already in place.
  Collider::onEnable();
}

void MeshCollider::setTriangles(Triangles triangles) {
  triangles_ = std::move(triangles);
  // measures() answers this count, so a new list shows as a new form.
  ++changes_;
  if (triangles_ && !triangles_->empty()) {
    around_ = {triangles_->front(), {}};
    for (Vector3 corner : *triangles_) around_.include(corner);
  }
  onFieldsWritten();
}

PlacedShape MeshCollider::placed() const {
  PlacedShape shape;
  shape.kind = PlacedShape::Kind::Triangles;
  shape.centre = object().position();
  shape.rotation = object().rotation();
  shape.placement = object().toWorld();
  shape.triangles = triangles_;
  shape.aroundTriangles = around_;
  return shape;
}
