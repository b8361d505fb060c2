#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"
#include "engine/maths/vector2.h"

class Image;

// What single widgets do beyond their kind.

// Switches a group of objects off, and on again.
class OnOffObjectsButton : public Component {
 public:
  void OnOff();

  std::vector<Ref<Object>> gameObjectsList;
  bool state = true;

  FIELDS(gameObjectsList, state)
  OPERATIONS(OnOff)
};

// Holds its widget in place while the first layouts settle.
class SetZeroPosition : public Component {
 public:
  void onFrame() override;

 private:
  int frame = 0;
};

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

// Where the buttons of a scene's warning window have their places.
class WarningWindowView : public Component {
 public:
  std::vector<Ref<Object>> ButtonPlaces;

  FIELDS(ButtonPlaces)
};

// A clock: "{0}" in the text of its label stands for the time, "{1}" for the date.
class DateUpdater : public Component {
 public:
  void onEnable() override { timeUpdater = start(tick()); }
  void onDisable() override { timeUpdater.stop(); }

 private:
  Routine tick();

  std::string pattern_;
  RoutineHandle timeUpdater;
};
