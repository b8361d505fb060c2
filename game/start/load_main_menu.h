#pragma once

#include "engine/core/component.h"

// The step before the main menu: it loads the large windows and wakes the game's services one after another, so that
// none of them holds up the picture.
class LoadMainMenu : public Component {
 public:
  static bool isChinese();  // the device: nothing is told to servers there

  void onStart() override;

  std::vector<Ref<Object>> plugins;  // inactive until their turn

  FIELDS(plugins)

 private:
  Routine run();
  Routine preload();

  bool preloadDone = false;
};
