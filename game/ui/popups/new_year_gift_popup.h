#pragma once

#include "engine/core/component.h"
#include "engine/core/per_run.h"

// The present for the new year.
class NewYearGiftPopup : public Component {
 public:
  static inline PerRun<bool> Active;  // while it is open
};
