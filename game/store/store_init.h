#pragma once

#include <string>

#include "engine/core/component.h"
#include "engine/core/per_run.h"

// Puts the store's canvas into the game, once and for the whole run.
class StoreInit : public Component {
 public:
  static inline PerRun<Ref<StoreInit>> Instance;
  static inline PerRun<Ref<Object>> canvasTemplatePreload;  // loaded ahead of time by the start-up, and used up here

  static std::string GetCanvasResourcesPath();  // of the template for this screen

  // While neither the platform's store nor the checkout sells anything.
  static bool storeLock();
  static void sayLocked();

  void onCreate() override;

  Ref<Object> canvas;
};
