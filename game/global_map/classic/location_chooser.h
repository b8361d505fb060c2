#pragma once

#include <string>

#include "engine/core/component.h"
#include "engine/core/enumeration.h"
#include "engine/widgets/controls/pointer.h"

class Image;
class Label;
class SelectPoint;

// A sketch of a map with five points, for trying out. No scene of the game has it.

ENUM(Locations, HOME, WOODS, ROCKS, RIVER, SHELTERS)

// Knows where he is among the points, and which one is chosen.
class Controller : public Component {
 public:
  void selectPoint(const SelectPoint& point);
  void GoToLocation();

  void onEnable() override { currentLocation = selectedLocation = Locations::HOME; }

  Locations currentLocation = Locations::HOME;
  Locations selectedLocation = Locations::HOME;

  Ref<Object> points;  // their parent
  Ref<Label> selectedLocationText;

  FIELDS(points, selectedLocationText)
  OPERATIONS(GoToLocation)
};

// One of the points.
class SelectPoint : public Component, public PointerListener {
 public:
  void onRelease(PointerEvent&) override { controller->selectPoint(*this); }

  std::string locationName;
  std::string levelName;  // a scene that loads at once, or none
  Locations thisLocation = Locations::HOME;
  Ref<Controller> controller;

  FIELDS(locationName, levelName, thisLocation, controller)
};

// Shows that items have pictures, by one of them.
class InventoryImages : public Component {
 public:
  void onStart() override;

  Ref<Image> image;

  FIELDS(image)
};

// Hears the steps of a crouching figure that has nobody else to tell them to.
class empty_for_animations_error : public Component {
 public:
  void OnStepFootLeftSquat() {}
  void OnStepFootRightSquat() {}

  OPERATIONS(OnStepFootLeftSquat, OnStepFootRightSquat)
};
