#pragma once

#include <cstdint>

#include "engine/core/component.h"

// How much room the device has left for the game's data.
class MyDiskUtils : public Component {
 public:
  static constexpr int64_t MEGA_BYTE = 1048576;

  static int64_t GetFreeSpace();      // bytes
  static int32_t getAndroidSDKInt();  // 0 on a system without such levels
};

// The button that would load a saved game from a file. That is not offered, so it does nothing.
class LoadSaveFromFile : public Component {
 public:
  void LoadSave() {}

  Ref<Object> loadBtn;

  FIELDS(loadBtn)
  OPERATIONS(LoadSave)
};
