#pragma once

#include "engine/core/component.h"

ENUM(CategoryOfMarkers, floor, other, backgroundOfMachineTools, machineTools, loot, fence, wall, door, zombie, roof)

// Shows its object on the small map of the location.
class MapMarker : public Component {
 public:
  CategoryOfMarkers markerCategory = CategoryOfMarkers::other;
  bool isActive = false;

  virtual void hide() = 0;
  virtual void SetGreenColorMarkerToQuest() = 0;
};
