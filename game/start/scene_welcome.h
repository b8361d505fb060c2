#pragma once

#include "engine/core/component.h"

// What awaits the survivor in the scene that he has just entered: a popup, an offer, the raiders, a quest. The most
// important of them comes first, and keeps the others away.
class SceneWelcome : public Component {
 public:
  void onCreate() override;

 private:
  void onSceneLoaded(Scene& scene);
  bool welcomeInScene(SceneName scene);  // whether the player was shown something
  bool welcomeOnMap();
};
