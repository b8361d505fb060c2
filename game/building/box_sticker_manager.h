#pragma once

#include <string>

#include "engine/core/component.h"
#include "engine/core/per_run.h"

// Has the pictures that can be stuck on a box at home, and the window that sells them.
class BoxStickerManager : public Component {
 public:
  static inline PerRun<Ref<BoxStickerManager>> Instance;

  // The name of the picture; empty where there is none.
  virtual std::string GetSticker(int styleID, int stickerID) const = 0;
};
