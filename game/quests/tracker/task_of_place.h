#pragma once

#include <string>

#include "engine/core/component.h"

class TrackQuestHUDController;

// Beside the tracker: where the task that it shows has no step, but another one has, it turns to that one: when the
// survivor comes in, or takes it up after one that is done there. Once that is done, and on his way out, it shows his
// own again. Otherwise it stays as he has left it.
class TaskOfPlace : public Component {
 public:
  void onEnable() override { start(turnTracker()); }
  void onDestroy() override;

 private:
  Routine turnTracker();
  void followTask(TrackQuestHUDController& tracker);
  bool isStillShown() const;

  bool hasLooked_ = false;
  std::string seenHere_;         // his own, when it has a step here, too; he may have turned away from it
  std::string task_;             // to which it has turned, while that has something to do here
  std::string ownTask_;          // which it showed before
  std::string ownTab_, itsTab_;  // the names of their tabs
};
