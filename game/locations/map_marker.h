#pragma once

#include <string>

#include "engine/core/component.h"

class BaseMovementController;
class Widget;

// The layers of the small map, from the lowest up.
ENUM(CategoryOfMarkers, floor, other, backgroundOfMachineTools, machineTools, loot, fence, wall, door, zombie, roof)

// Shows its object on the small map of the location. Without such a map it only knows whether it would.
class MapMarker : public Component {
 public:
  void show();
  void hide();
  bool isVisible() const;
  Vector3 getPosition() const { return object().position(); }
  void setLocalPos(Vector3 position);
  void setOpacity(float opacity);
  void SetGreenColorMarkerToQuest();
  void ResetColorMarkerToQuest();

  // Makes the icon, once there is a map.
  virtual void Init();
  // The icon follows its object; that of an enemy only while he walks.
  virtual void CustomUpdate();

  CategoryOfMarkers markerCategory = CategoryOfMarkers::other;
  std::string markerSprite;  // left out: that of the category
  float markerSize = 20;
  float markerSizeY = 0;  // 0: as high as wide
  bool isActive = true;
  bool isAnimated = false;
  bool enableReShowing = false;  // it comes back with its object
  bool NotDisable = false;       // seen however far away
  bool isSetRotationOnceAtStart = false;
  bool UpgratePosition = false;
  bool UpgrateRotation = false;
  bool IgnoreEnemyCobdition = false;
  Ref<Widget> MarkerImage;

  void onStart() override;
  void onEnable() override;
  void onDisable() override;
  void onDestroy() override;

  FIELDS(markerCategory, markerSprite, markerSize, markerSizeY, isActive, isAnimated, enableReShowing, NotDisable,
         isSetRotationOnceAtStart, UpgratePosition, UpgrateRotation, IgnoreEnemyCobdition)
  OPERATIONS(show, hide, SetGreenColorMarkerToQuest, ResetColorMarkerToQuest)

 protected:
  // Hangs a new picture into the map, where the object stands.
  void putOnMap(Widget& picture);
  void follow(float turnedBy);
  Routine initWhenMapIsThere();

 private:
  Routine pulse();

  bool needRepaintMarker = false;
  bool hasStarted_ = false;
  Ref<BaseMovementController> legs_;
};

// For the people whom cutscenes move about.
class MapMarkerTimelineNPC : public MapMarker {
 public:
  void CustomUpdate() override { follow(static_cast<float>(rotateOffset)); }

  int rotateOffset = 0;

  FIELDS(rotateOffset)
};
