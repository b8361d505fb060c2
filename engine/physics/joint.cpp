/*
 * Signs the joint up with physics on enabling and off on disabling.
 */
#include "engine/physics/joint.h"

#include "engine/physics/body.h"
#include "engine/physics/physics.h"

REGISTER(Joint)

void Joint::onEnable() {
  physics().add(*this);
}

void Joint::onDisable() {
  physics().remove(*this);
}
