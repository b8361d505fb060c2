#pragma once

#include <string>

#include "engine/core/component.h"

class Label;

// On a place's label: counts down to the moment at which the place goes or is renewed, a time of `currentDate`.
class LocationTimer : public Component {
 public:
  // "04:05", "03:04:05", "51:04:05", and from three days on "3d 5:07:09".
  static std::string textOf(int seconds);

  // With the flag its panel goes when the time is up.
  void Init(int time, bool isNeedTurnOffTimer = false);
  void stop();  // and hides its panel

  void onFrame() override;

  Ref<Label> timer;  // its parent is the panel

  FIELDS(timer)

 private:
  void showPanel(bool shown);

  int lifeTime_ = 0;
  int shownLeft_ = 0;
  bool isWork_ = false;
  bool isNeedTurnOffTimer_ = false;
};
