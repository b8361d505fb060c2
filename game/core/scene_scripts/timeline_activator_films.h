#pragma once

#include "engine/core/component.h"

class Joystick;
class TimelinePlayer;

// Plays a film when the survivor walks in, once in each visit. Nobody can lead him about meanwhile.
class TimelineActivatorFilms : public Component {
 public:
  void onEnable() override;
  void onAreaEnter(Collider& other) override;
  void JoystickOn();

  Ref<TimelinePlayer> director;
  Ref<Joystick> joystick;
  bool startDirector = false;  // it has been played

  FIELDS(director, startDirector)
  OPERATIONS(JoystickOn)
};
