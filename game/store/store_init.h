#pragma once

#include <string>

#include "engine/core/object.h"
#include "engine/core/per_run.h"
#include "game/core/not_built.h"

// Puts the store's canvas into the game.
class StoreInit {
 public:
  static inline PerRun<Ref<Object>> canvasTemplatePreload;

  // The template for this screen.
  static std::string GetCanvasResourcesPath() {
    notBuilt("StoreInit::GetCanvasResourcesPath");
    return "";
  }
};
