#pragma once

#include "engine/core/component.h"
#include "engine/core/per_run.h"

// Fills the current location, and saves what the survivor leaves behind there.
class LocationManager : public Component {
 public:
  static inline PerRun<Ref<LocationManager>> Instance;

  // Writes nothing until the location is complete.
  virtual void SaveLocation() = 0;
  virtual int GetNewId() = 0;

  bool isInitializationCompleted = false;
  bool isNew = false;  // generated now, not restored
};
