#pragma once

#include "engine/core/component.h"

// The window with the player's settings.
class SettingsPopup : public Component {
 public:
  // Shows what is stored now.
  virtual void UpdateParams() = 0;
};
