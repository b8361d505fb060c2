#pragma once

#include <optional>

#include "engine/core/component.h"

class Label;
namespace Classic {
struct Stamp;
}

// On the icon of a passing place: counts its life down, and takes the icon off the map at its end.
class TimerDestroyLocations : public Component {
 public:
  void onEnable() override;

  Ref<Label> timer;
  Ref<Object> TimerObjBorder;

  FIELDS(timer, TimerObjBorder)

 private:
  Routine countDown();
};

// On an icon that is always there: some time after the survivor has entered, the place is made anew.
class LocationReloader : public Component {
 public:
  void TimeEnterWthrite();

  void onStart() override;
  void onFrame() override;

  int ReloadSeconds = 0;
  Ref<Label> TimerOfLocation;
  Ref<Object> TimerBorder;

  FIELDS(ReloadSeconds, TimerOfLocation, TimerBorder)

 private:
  Classic::Stamp entry() const;
  void setCounting(bool counts);
  void renew();

  bool isCounting_ = false;
};
