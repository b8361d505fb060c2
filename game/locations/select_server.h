#pragma once

#include "engine/core/component.h"

// Decides in which scene the game begins, and hands over to the loading screen.
class SelectServer : public Component {
 public:
  Routine SetStartParams();
  void GetSceneName(const std::string& defaultSceneName);
  void PickServer();

  std::string SceneNameStr;
  bool setStartParamsIsDone = false;

 private:
  void restartAfterDeath();
};
