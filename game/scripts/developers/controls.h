#pragma once

#include <string>

#include "engine/core/component.h"

// Keys, taps and buttons for developers. None of it takes part in normal play.

// For developers: "page down" lets time run slowly, "page up" as usual.
class KeyboardControl : public Component {
 public:
  void onFrame() override;
};

// A tap on the left half of the screen puts the hour back, one on the right half forward.
class DemoMobileControls : public Component {
 public:
  void onFrame() override;
};

// For developers: replaces the saved game by the copy in a file. One that can't be read changes nothing.
class LoadDump : public Component {
 public:
  void Test();

  std::string pathFile;

  FIELDS(pathFile)
  OPERATIONS(Test)
};

// Shrinks its object along the ground when it is asked to.
class ResizeScale : public Component {
 public:
  void Resize();

  float scaleD = 90;

  FIELDS(scaleD)
  OPERATIONS(Resize)
};
