/*
 * Keeps the joint on the list of physics from onEnable to onDisable.
 */
#include "engine/physics/body_joint.h"

#include "engine/physics/body.h"
#include "engine/physics/physics.h"

REGISTER(BodyJoint)

void BodyJoint::onEnable() {
  physics().add(*this);
}

void BodyJoint::onDisable() {
  physics().remove(*this);
}
