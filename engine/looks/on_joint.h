#pragma once

#include <string>

#include "engine/core/component.h"

class Model;

// Hangs its object on a joint of a figure, and keeps it there through clips and falls: the hand that holds a weapon,
// the place where blood flows, a rider's seat. Whatever lies below the object comes along.
class OnJoint : public Component {
 public:
  std::string joint;
  Vector3 offset;  // from the joint, turning with it
  Rotation turn;
  Ref<Model> figure;  // left out: the nearest jointed one above

  // To where the joint is now. It does so by itself after every frame's animation.
  void follow();

  void onEnable() override { follow(); }
  void onLateFrame() override { follow(); }

  FIELDS(joint, offset, turn, figure)
};

// Lays an object whose model is a tool or a weapon into a hand, as the `grip` of its look says.
void putInHand(Object& thing, Object& hand);
