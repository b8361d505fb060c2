#pragma once

#include "engine/core/component.h"
#include "engine/core/per_run.h"

// Decides when the player is shown which offer.
class OfferController : public Component {
 public:
  static inline PerRun<Ref<OfferController>> Instance;
  static inline PerRun<int> CountActivePopup;  // of all kinds; while one is open, what lies behind is dimmed

  // Whether one was shown.
  virtual bool ActivateOffersOnEnterGlobalMap() = 0;
  virtual bool ActivateOffersOnEnterHome() = 0;
};
