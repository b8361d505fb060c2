#pragma once

#include <string>

#include "engine/core/component.h"

// Beside the tracker: when the survivor comes into a place in which the task that it shows has no step, but another one
// has, it turns to that one. Otherwise it stays as he has left it.
class TaskOfPlace : public Component {
 public:
  void onEnable() override { start(turnTracker()); }

 private:
  Routine turnTracker();

  bool hasLooked_ = false;
};
