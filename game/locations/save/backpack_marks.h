#pragma once

#include "game/core/saving/player_prefs_extend.h"

enum class SceneName : int;

// Where the survivor dropped his bag, for the icon on the global map: the location, and the scene of it in which he died.
struct BackpackMarks {
  static constexpr const char* kLocationKey = "LocationNameBackpackDie";
  static constexpr const char* kSceneKey = "LocationSubNameBackpackDie";
  static constexpr int kNowhere = -100;

  static void set(SceneName location, SceneName scene) {
    PlayerPrefsExtend::SetInt(kLocationKey, static_cast<int>(location));
    PlayerPrefsExtend::SetInt(kSceneKey, static_cast<int>(scene));
  }

  static void drop() {
    PlayerPrefsExtend::DeleteKey(kLocationKey);
    PlayerPrefsExtend::DeleteKey(kSceneKey);
  }

  static void dropFor(SceneName location) {
    if (PlayerPrefsExtend::GetInt(kLocationKey, kNowhere) == static_cast<int>(location)) drop();
  }
};
