#pragma once

#include "engine/core/component.h"

class Body;

// Holds the body of its object to another one, as a shoulder holds an arm: it may swing and twist so far from the pose
// in which the two began to move. Without another body it hangs in the world. Destroying or disabling it lets go.
class BodyJoint : public Component {
 public:
  Ref<Body> connectedTo;
  Vector3 anchor;      // the point that both share, as seen from this object
  Vector3 axis = kUp;  // the bone's direction, about which it twists
  float swing = 45;    // in degrees, to every side
  float twist = 20;

  void onEnable() override;
  void onDisable() override;

  FIELDS(connectedTo, anchor, axis, swing, twist)

 private:
  friend class Physics;
  int place_ = -1;
};
