#pragma once

#include <string>

#include "engine/core/component.h"

class TrackQuestHUDController;

// Beside the tracker: where the task that it shows has no step, but another one has, it turns to that one: when the
// survivor comes in, or takes it up after one that is done there. Once that is done, and on his way out, it shows his
// own again. Otherwise it stays as he has left it.
class TaskOfPlace : public Component {
 public:
  // Whoever leaves the place, or has quit there, needs to see where he was going.
  static void turnBack();

  void onCreate() override { turnBack(); }
  void onEnable() override { start(turnTracker()); }
  void onDestroy() override { turnBack(); }

 private:
  Routine turnTracker();
  void followTask(TrackQuestHUDController& tracker);

  bool hasLooked_ = false;
  std::string seenHere_;  // his own, when it has a step here, too; he may have turned away from it
};
