#pragma once

#include "engine/core/component.h"
#include "engine/core/per_run.h"

// Brings the season, the daily rewards and the daily tasks into the game, and keeps them for the whole run.
class EveryDay : public Component {
 public:
  // Set before the game starts, by tests and tours that are about something else.
  static inline PerRun<bool> isLeftOut;

  // Calls back every second from the moment that there is a mail to which rewards can go.
  static Routine watchClock(std::function<void()> look);

  void onCreate() override;

  Ref<Object> controllers;  // a template

  FIELDS(controllers)
};
