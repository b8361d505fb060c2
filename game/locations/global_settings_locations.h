#pragma once

#include <string>

#include "engine/content/asset.h"
#include "engine/core/per_run.h"

enum class SceneName : int;

// What the game knows of each location before it is entered.
class GlobalSettingsLocations : public Asset {
 public:
  static inline PerRun<Ref<GlobalSettingsLocations>> Instance;

  // The name's key in the location's map record; empty without one.
  virtual std::string mapNameKey(SceneName sceneName) const = 0;
  // The picture behind the bag there; empty for the usual one.
  virtual std::string backgroundInventory(SceneName sceneName) const { return (void)sceneName, ""; }
};
