#pragma once

#include "engine/core/component.h"
#include "engine/core/per_run.h"
#include "game/core/not_built.h"

// A present for following the game elsewhere.
class GiftForSocialPopup : public Component {
 public:
  static inline PerRun<bool> Active;  // while it is open

  static bool TryShow() {
    notBuilt("GiftForSocialPopup::TryShow");
    return false;
  }
};
