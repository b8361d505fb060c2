#pragma once

#include <functional>

#include "engine/core/routine.h"

class InteractionObject;

// Work that lasts a thing's `InteractionTime` at every frame rate, with a bar over the thing that shows how far it has
// come. The actions beside the thing follow it.
class TimedWork {
 public:
  // The bar moves in small steps of game time, or smoothly by a clock that never stands still.
  enum class Pace { GameSteps, RealFrames };

  explicit TimedWork(InteractionObject& thing, Pace pace = Pace::GameSteps) : thing_(thing), pace_(pace) {}

  // From the start, also where it was under way.
  void begin(std::function<void()> done);
  void breakOff();
  bool isRunning() const { return isRunning_; }

 private:
  Routine work(std::function<void()> done);
  void show(float worked) const;

  InteractionObject& thing_;
  Pace pace_;
  RoutineHandle routine_;
  bool isRunning_ = false;
};
