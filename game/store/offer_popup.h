#pragma once

#include "engine/core/component.h"
#include "engine/core/per_run.h"

// Shows one offer of the store.
class OfferPopup : public Component {
 public:
  static inline PerRun<bool> Active;  // while it is open
};
