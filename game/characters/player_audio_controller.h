#pragma once

#include "engine/core/component.h"

// The survivor's own sounds: steps, blows, breaking gear.
class PlayerAudioController : public Component {
 public:
  virtual void OnBrokenWeapon() = 0;
  virtual void OnBrokenOther() = 0;
};
