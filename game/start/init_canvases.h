#pragma once

#include "engine/core/component.h"

// Asks once whether the game may call the player back, after he has agreed to the rules.
class InitCanvases : public Component {
 public:
  void OnLicenseAccepted();

  void onCreate() override;
};
