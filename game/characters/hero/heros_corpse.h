#pragma once

#include <string>

#include "engine/core/per_run.h"
#include "engine/core/ref.h"

class LocationSavingObject;
enum class SceneName : int;

// The bag with all that the survivor carried, where he has died. It outlives the renewal of its location, for 20
// minutes.
class HerosCorpseHelperLocationManager {
 public:
  // It holds copies: he keeps his own things until it is known whether he is reanimated. Who has nothing leaves no bag.
  static void Create();
  static void Delete();
  static bool liesIn(SceneName scene, const std::string& neighbour = "");  // by the saved game

  static inline PerRun<Ref<LocationSavingObject>> heroLoot;
};
