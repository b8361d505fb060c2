/*
 * Keeps the body on the list of physics while it is enabled and marks velocities set by hand,
 * which World::simulate then hands to Bullet.
 */
#include "engine/physics/body.h"

#include "engine/physics/physics.h"

REGISTER(Body)

void Body::onEnable() {
  physics().add(*this);
}

void Body::onDisable() {
  physics().remove(*this);
}

void Body::onDestroy() {
  physics().ownerChanged(object());
}

void Body::setVelocity(Vector3 velocity) {
  velocity_ = velocity;
  pushed_ = true;
}

void Body::setAngularVelocity(Vector3 velocity) {
  angularVelocity_ = velocity;
  pushed_ = true;
}
