#pragma once

#include "engine/core/component.h"
#include "game/world/interaction/door_object.h"

// Small helpers that scenes carry.

// Makes the walkable ground from the scene as it stands.
class BuildNavMeshController : public Component {
 public:
  void onStart() override;
};

// Does so once more after a second, when the location has put its things in place.
class UpdateNavMeshController : public Component {
 public:
  void UpdateNavmesh();

  void onStart() override { callLater(this, &UpdateNavMeshController::UpdateNavmesh, 1); }

  OPERATIONS(UpdateNavmesh)
};

// A door that shuts behind the survivor.
class DoorObjectUnableToFixAfterPassing : public DoorObject {
 public:
  void CloseTheDoor();
  std::string GetInteractionIcon() const override { return "icon_opendoor"; }

  void onCreate() override;
  void onAreaExit(Collider& other) override;

  OPERATIONS(CloseTheDoor)
};

// The rest is for those who make scenes, and stands in none.

// Shrinks its object along the ground when it is asked to.
class ResizeScale : public Component {
 public:
  void Resize();

  float scaleD = 90;

  FIELDS(scaleD)
  OPERATIONS(Resize)
};

// A tap on the left half of the screen puts the hour back, one on the right half forward.
class DemoMobileControls : public Component {
 public:
  void onFrame() override;
};

// Lists the scene's enemies and loot in the log.
class FillTheTable : public Component {
 public:
  void Calculate();

  void onStart() override { callLater(this, &FillTheTable::Calculate, 5); }

  OPERATIONS(Calculate)
};
