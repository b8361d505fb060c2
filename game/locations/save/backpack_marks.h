#pragma once

#include "game/core/saving/shared_values.h"

// Where the survivor dropped his bag, for the icon on the global map: the location, and the scene of it in which he
// died.
struct BackpackMarks {
  static void set(SceneName location, SceneName scene) {
    Stored::kSceneOfBag.set(location);
    Stored::kInnerSceneOfBag.set(scene);
  }

  static BackpackMarks current() { return {Stored::kSceneOfBag.get(), Stored::kInnerSceneOfBag.get()}; }
  void restore() const { set(location, scene); }

  SceneName location = Stored::kNowhere;
  SceneName scene = Stored::kNowhere;
};
