#pragma once

#include "engine/core/component.h"

// Measures how long the player stays with the game each time. Time in the background does not count.
class SessionManager : public Component {
 public:
  void onCreate() override;
  void onPause(bool paused) override;

 private:
  Routine measure();

  int timeInPause = 0;  // while paused, the negative time at which that began
};
