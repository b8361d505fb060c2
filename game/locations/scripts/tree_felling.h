#pragma once

#include "engine/core/component.h"

// The crown and trunk of a tree that was cut through: it falls away from the survivor, lies for a moment and fades.
class TreeFelling : public Component {
 public:
  void TreeFelled();
  void SetAlpha(float alpha);

  float fallTime = 1.1f;
  float dissappearDelay = 2;
  float dissappearTime = 0.3f;
  Vector3 dir;  // where it falls

  FIELDS(fallTime, dissappearDelay, dissappearTime)
  OPERATIONS(TreeFelled)

 private:
  Routine fall();
  Routine disappear();
};
