#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"

class Label;

// On an icon of the older map that has appeared for a while. At its end the place goes with its saves, as soon as the
// survivor is neither there nor on his way there.
class TimerDestroyLocations : public Component {
 public:
  // What is left of a place that is not on the map.
  static void forget(const std::string& name);

  int secondsLeft() const;

  void onEnable() override;
  void onDisable() override;
  void onFrame() override;

  Ref<Label> timer;

  FIELDS(timer)

 private:
  int drawLifetime() const;
  void SaveLockTimerQuitPauseEnter();
  void end();

  int end_ = 0;
};

// On an icon that is always there: some time after the survivor has entered, the place is made anew.
class LocationReloader : public Component {
 public:
  void TimeEnterWthrite();

  void onStart() override;
  void onFrame() override;

  int ReloadSeconds = 0;
  std::vector<std::string> KeyDeletedName;
  Ref<Label> timer;

  FIELDS(ReloadSeconds, KeyDeletedName, timer)

 private:
  std::string key(const char* ending) const { return object().name() + ending; }

  int due_ = 0;  // 0 while nobody has entered
};
