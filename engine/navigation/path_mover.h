#pragma once

#include <vector>

#include "engine/core/component.h"

// Carries its object from one anchor point to the next, without a care for the ground.
class PathMover : public Component {
 public:
  std::vector<Ref<Object>> anchors;
  float speed = 1;
  bool turns = true;  // looks where it goes
  bool startsItself = false;
  bool goesRound = false;  // begins again after the last anchor

  // From the first anchor on, which it goes to from where it stands.
  void StartMoving();
  void StopMoving() { moving_ = false; }
  bool isMoving() const { return moving_; }

  void onStart() override;
  void onFrame() override;

  FIELDS(anchors, speed, turns, startsItself, goesRound)
  OPERATIONS(StartMoving, StopMoving)

 private:
  std::size_t next_ = 0;
  bool moving_ = false;
};
