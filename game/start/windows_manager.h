#pragma once

#include "engine/core/component.h"

// The main menu: it gives a new player a name, and leads everyone to the first scene.
class WindowsManager : public Component {
 public:
  void WindowActivate(const std::string& nameWindow);  // and no other one
  void SetPlayerName();
  void NamePopUpRun();

  void onStart() override;
  void onFrame() override;

  std::vector<Ref<Object>> windows;

  FIELDS(windows)
  OPERATIONS(WindowActivate, SetPlayerName, NamePopUpRun)

 private:
  void startGame();

  std::string scene;  // the one in which the menu began
};
