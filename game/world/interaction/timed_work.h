#pragma once

#include <functional>

#include "engine/core/routine.h"

class InteractionObject;

// Work that lasts a thing's `InteractionTime`, with a bar over the thing that shows how far it has come.
class TimedWork {
 public:
  // From the start, also where it was under way.
  void begin(InteractionObject& thing, std::function<void()> done);
  void breakOff();
  bool isRunning() const { return static_cast<bool>(routine_); }

 private:
  RoutineHandle routine_;
};
