#pragma once

#include "engine/core/component.h"
#include "engine/navigation/navigation_shape.h"

// Something in the way: it cuts a hole into the navigation mesh while it stands, and walkers go round it.
// On a character it waits a moment, since a pause for one blow is not worth a hole, and it does nothing while the
// character's agent is on.
class NavigationObstacle : public Component {
 public:
  bool isRound = false;
  Vector3 centre;
  Vector3 size = kOne;  // a round one has its width in x
  bool carves = true;   // off: it only is walked around

  bool isCarved() const { return hole_ != 0; }
  // Its object stands there and doesn't walk by itself.
  bool isInTheWay() const;
  float reach() const;  // from its middle

  void onEnable() override;
  void onDisable() override;

  FIELDS(isRound, centre, size, carves)

 private:
  friend class Navigation;

  NavigationHole hole() const;
  void update(float seconds);
  void fill();

  int hole_ = 0;
  NavigationHole seen_;
  float standing_ = 0;  // seconds
  bool isNew_ = true;
};
