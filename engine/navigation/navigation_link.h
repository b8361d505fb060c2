#pragma once

#include "engine/core/component.h"

// A way between two places that no ground connects: a jump, a ladder, a window.
class NavigationLink : public Component {
 public:
  Ref<Object> end;  // it starts at its own object
  bool bothWays = true;
  bool isLeap = false;  // only for those who leap; nobody else's way leads over it

  void onStart() override;
  void onEnable() override;
  void onDisable() override;

  FIELDS(end, bothWays, isLeap)

 private:
  void join();

  int link_ = 0;
};
