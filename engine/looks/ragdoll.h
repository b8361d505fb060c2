#pragma once

#include <vector>

#include "engine/core/component.h"
#include "engine/maths/bounds.h"

class Body;
class BodyJoint;
class Collider;
class Model;

// The bones of a figure, made from the joints of its look: one body with a box around each part, joined as the figure
// is. While its bodies are kinematic the figure moves by its clips; once they are not, it falls, and is seen as they
// lie.
class Ragdoll : public Component {
 public:
  float mass = 70;

  // The bones, parents before children. They are made when first asked for: kinematic, their colliders off.
  const std::vector<Ref<Body>>& bodies();
  const std::vector<Ref<Collider>>& colliders();
  const std::vector<Ref<BodyJoint>>& joints();

  // Lets the figure fall with an acceleration for the first moment, and takes it back to its clips.
  void fall(Vector3 acceleration);
  void rise();

  bool isLoose() const { return loose_; }
  // Where each joint has taken its surroundings, as Skeleton::pose tells it for clips.
  std::vector<Matrix> pose() const;
  Bounds localBounds() const;

  void onPhysicsStep() override;

  FIELDS(mass)

 private:
  struct Bone {
    Ref<Object> object;  // none for a part that only moves along
    Bounds box;          // around the part, as seen from the joint
  };

  void build();
  void addBone(const Model& model, int joint, float share);
  void takePose();

  Ref<Model> model_;
  std::vector<Bone> bones_;  // one for each joint of the skeleton
  std::vector<Ref<Body>> bodies_;
  std::vector<Ref<Collider>> colliders_;
  std::vector<Ref<BodyJoint>> joints_;
  bool loose_ = false;
};
