/*
 * Gives a figure bodies, colliders and joints, and moves it between its clips and physics. build
 * makes them once, from the boxes of partsOf. fall and rise only switch the bodies and colliders;
 * onPhysicsStep notices the change, brings the bones to the pose of the clips and turns loose_
 * over. From then on Model asks pose and localBounds here instead of its clips and its look.
 */
#include "engine/looks/ragdoll.h"

#include <algorithm>
#include <optional>

#include "engine/core/scene.h"
#include "engine/looks/model.h"
#include "engine/physics/body.h"
#include "engine/physics/body_joint.h"
#include "engine/physics/collider.h"

REGISTER(Ragdoll)

namespace {

// A part with less volume than this gets no bone and moves with the nearest one above it.
constexpr float kSmallestVolume = 1e-4f;
// Parts overlap where they meet; smaller boxes leave each other room.
constexpr float kFilling = 0.85f;

// The box around everything that moves with each joint, as seen from the joint.
std::vector<std::optional<Bounds>> partsOf(const Look& look) {
  // A joint that moves no corners keeps an empty entry.
  std::vector<std::optional<Bounds>> parts(look.skeleton->joints.size());
  for (const MeshVertex& corner : look.mesh.vertices) {
    Vector3 place = corner.position - look.skeleton->joints[corner.joint].place;
    std::optional<Bounds>& part = parts[corner.joint];
    if (!part) part = Bounds{place, {}};
    part->include(place);
  }
  return parts;
}

float volumeOf(const Bounds& box) {
  Vector3 size = box.size();
  return size.x * size.y * size.z;
}

}  // namespace

const std::vector<Ref<Body>>& Ragdoll::bodies() {
  build();
  return bodies_;
}

const std::vector<Ref<Collider>>& Ragdoll::colliders() {
  build();
  return colliders_;
}

const std::vector<Ref<BodyJoint>>& Ragdoll::joints() {
  build();
  return joints_;
}

void Ragdoll::build() {
  // Without a look nothing is filled, so the next call tries again.
  if (!bones_.empty()) return;
  model_ = object().findBelow<Model>(Inactive::Include);
  const Look* look = model_ ? model_->shownLook() : nullptr;
  if (!look || !look->skeleton) return;

  std::vector<std::optional<Bounds>> parts = partsOf(*look);
  float whole = 0;
  // Parts too small for a bone count here as well, so the shares of the others may add up to less
  // than 1.
  for (const auto& part : parts) whole += part ? volumeOf(*part) : 0;
  // Sized before the first bone is made, because addBone looks up its parents here by joint
  // number.
  bones_.resize(parts.size());
  for (std::size_t joint = 0; joint < parts.size(); ++joint) {
    if (!parts[joint] || volumeOf(*parts[joint]) < kSmallestVolume) continue;
    bones_[joint].box = *parts[joint];
    addBone(*model_, static_cast<int>(joint), volumeOf(*parts[joint]) / whole);
  }
}

void Ragdoll::addBone(const Model& model, int joint, float share) {
  const std::vector<Joint>& plan = model.shownLook()->skeleton->joints;
  const Bounds& box = bones_[joint].box;
  // The bones hang side by side under the model, so their local places are told from the model, as
  // takePose and pose need them.
  Object& bone = createObject(plan[joint].name, &model.object());
  bone.setLayer(model.object().layer());
  bones_[joint].object = &bone;

  auto& collider = bone.add<BoxCollider>();
  collider.setEnabled(false);
  collider.centre = box.centre;
  collider.size = box.size() * kFilling;
  colliders_.push_back(&collider);

  auto& body = bone.add<Body>();
  body.isKinematic = true;
  // With a mass of 70, a share of 0.1 weighs 7, while 0.001 would weigh 0.07 and is raised to 0.5.
  body.mass = std::max(mass * share, 0.5f);
  bodies_.push_back(&body);

  // Joints without a bone are passed over, so that the chain holds across small parts. The topmost
  // bone finds none and is held by nothing.
  int parent = plan[joint].parent;
  while (parent >= 0 && !bones_[parent].object) parent = plan[parent].parent;
  if (parent < 0) return;
  auto& hold = bone.add<BodyJoint>();
  hold.connectedTo = bones_[parent].object->find<Body>();
  hold.axis = box.centre.normalised();
  joints_.push_back(&hold);
}

void Ragdoll::takePose() {
  const Skeleton& skeleton = *model_->shownLook()->skeleton;
  // Asked of the skeleton directly, so the model's lean and limb have no part in it.
  std::vector<Matrix> pose = skeleton.pose(model_->poses());
  for (std::size_t joint = 0; joint < bones_.size(); ++joint) {
    Object* bone = bones_[joint].object;
    if (!bone) continue;
    Matrix place = pose[joint] * Matrix::placement(skeleton.joints[joint].place, {}, kOne);
    bone->setLocalPosition(place.position());
    bone->setLocalRotation(place.rotation());
  }
}

// Whoever frees or holds the bodies need not know about poses: it is noticed here, right before they would move.
void Ragdoll::onPhysicsStep() {
  // The first body that still exists speaks for the others, so they must be switched together, as
  // fall and rise do.
  auto body = std::ranges::find_if(bodies_, [](const Ref<Body>& one) { return one.get() != nullptr; });
  if (body == bodies_.end() || !model_ || loose_ == !(*body)->isKinematic) return;
  // The bones do not follow the clips. They are placed just before the figure comes loose, so that
  // it falls from the pose it was playing.
  if (!loose_) takePose();
  loose_ = !loose_;
}

void Ragdoll::fall(Vector3 acceleration) {
  // Asking through bodies() builds the ragdoll if need be, so colliders_ is filled by the time the
  // second loop runs.
  for (const Ref<Body>& body : bodies()) {
    if (!body) continue;
    body->isKinematic = false;
    // Multiplied by the mass, so that light and heavy parts start off alike.
    body->addForce(acceleration * body->mass);
  }
  for (const Ref<Collider>& collider : colliders_) {
    if (collider) collider->setEnabled(true);
  }
}

void Ragdoll::rise() {
  // Uses the list as it stands: a ragdoll that was never built has nothing to hold. loose_ follows
  // at the next physics step.
  for (const Ref<Body>& body : bodies_) {
    if (body) body->isKinematic = true;
  }
  for (const Ref<Collider>& collider : colliders_) {
    if (collider) collider->setEnabled(false);
  }
}

std::vector<Matrix> Ragdoll::pose() const {
  const std::vector<Joint>& plan = model_->shownLook()->skeleton->joints;
  std::vector<Matrix> pose(plan.size());
  for (std::size_t joint = 0; joint < plan.size(); ++joint) {
    if (const Object* bone = bones_[joint].object) {
      // The reverse of takePose: the resting place is taken out again, which leaves how the
      // surroundings moved.
      pose[joint] = Matrix::placement(bone->localPosition(), bone->localRotation(), kOne) *
                    Matrix::placement(-plan[joint].place, {}, kOne);
    } else if (plan[joint].parent >= 0) {
      // Relies on parents standing before their children, so that the parent's matrix is finished.
      pose[joint] = pose[plan[joint].parent];
    }
  }
  return pose;
}

Bounds Ragdoll::localBounds() const {
  std::optional<Bounds> all;
  for (const Bone& bone : bones_) {
    if (!bone.object) continue;
    Vector3 centre = bone.object->localPosition() + bone.object->localRotation() * bone.box.centre;
    // Half the diagonal in each direction covers the box whichever way its bone has turned.
    Bounds around{centre, kOne * bone.box.halfSize.length()};
    if (!all) all = around;
    all->include(around);
  }
  return all.value_or(Bounds());
}
