/*
 * Keeps things on the joints of a figure. OnJoint works out the joint's place in the world anew
 * whenever follow runs, while putInHand sets a tool once, relative to its hand.
 */
#include "engine/looks/on_joint.h"

#include "engine/looks/model.h"

REGISTER(OnJoint)

namespace {

Model* figureAbove(const Object& object) {
  // The search starts at the parent, so a jointed model on the object itself is passed over.
  for (const Object* above = object.parent(); above; above = above->parent()) {
    auto* model = above->find<Model>();
    const Look* look = model ? model->shownLook() : nullptr;
    if (look && look->skeleton) return model;
  }
  return nullptr;
}

}  // namespace

void OnJoint::follow() {
  if (!figure) figure = figureAbove(object());
  if (!figure) return;
  // The joint is told from the figure's object, hence toWorld on the left.
  const Matrix place = figure->object().toWorld() * figure->jointPlacement(joint);
  object().setPosition(place.point(offset));
  object().setRotation(place.rotation() * turn);
}

void putInHand(Object& thing, Object& hand) {
  const auto* model = thing.find<Model>();
  const Look* look = model ? model->shownLook() : nullptr;
  const Matrix grip = look ? look->grip : Matrix();
  thing.setParent(&hand, Keep::Local);
  thing.setLocalPosition(grip.position());
  thing.setLocalRotation(grip.rotation());
}
