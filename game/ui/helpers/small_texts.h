#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/per_run.h"

// Small helpers that write the text of the object that they stand on.

// The label that tells which version of the game this is.
class Version : public Component {
 public:
  static std::string text();

  void onStart() override;
};

// The time by the clock that the player can't set; "dateTime" stands in its text.
class TimeUpdate : public Component {
 public:
  void onEnable() override { timeUpdater = start(TimerUpdate()); }
  void onDisable() override { timeUpdater.stop(); }

 private:
  Routine TimerUpdate();

  RoutineHandle timeUpdater;
};

// Another piece of advice each time that it is shown.
class ShowRandomUsefulHint : public Component {
 public:
  void onEnable() override;

 private:
  static inline PerRun<int> shown_;  // the number of the last one
};

// Texts with named gaps.
class StringExtention {
 public:
  // Fills "{name}" with the value of that name.
  static std::string Format(std::string formatString,
                            const std::vector<std::pair<std::string, std::string>>& nameValuePairs);
};
