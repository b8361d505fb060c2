#pragma once

#include "engine/core/component.h"
#include "engine/maths/vector2.h"

class Image;

// Lets the fill of a bar reach past its frame.
class FixBagFill : public Component {
 public:
  void onEnable() override;

  Vector2 offsetMin{-5, 0};
  Vector2 offsetMax{5, 0};

  FIELDS(offsetMin, offsetMax)
};

// A star in a list that shows the state of its toggle. Drags that begin on it reach the list by themselves.
class ListenerEventTrigger : public Component {
 public:
  void OnValueChange(bool state);

  Ref<Image> starImage;
  std::vector<std::string> starSprites;  // off and on
  bool isActive = false;

  FIELDS(starImage, starSprites, isActive)
  OPERATIONS(OnValueChange)
};

// For developers: "page down" lets time run slowly, "page up" as usual.
class KeyboardControl : public Component {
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
