#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"
#include "game/core/interaction/hero_area.h"
#include "game/world/interaction/door_object.h"

class PortalLightController;
class Sound;

// Doors that swing, shut or unlock where the survivor walks.

// One of the three areas of a built door. The door swings away from whoever comes, and only for the survivor.
class BuildingDoorZone : public Component {
 public:
  Ref<Object> door;        // has the animator
  Ref<Object> passageWay;  // keeps walkers out while it is shut

  FIELDS(door, passageWay)

 protected:
  void open(const Collider& visitor, const char* way, const char* otherWay, Sound* sound);
  void swing(const char* way, bool isOpen, Sound* sound);
  bool isOpen(const char* way) const;
};

// The side of a door from which it swings forwards.
class BuildingDoorForwardWayController : public BuildingDoorZone {
 public:
  void onAreaEnter(Collider& other) override;
  Ref<Sound> doorSoundOpen;
  FIELDS(doorSoundOpen)
};

// The side from which it swings backwards.
class BuildingDoorBackwardWayController : public BuildingDoorZone {
 public:
  void onAreaEnter(Collider& other) override;
  Ref<Sound> doorSoundOpen;
  FIELDS(doorSoundOpen)
};

// Lies around the other two, and shuts the door behind him.
class BuildingDoorController : public BuildingDoorZone {
 public:
  void onAreaExit(Collider& other) override;
  Ref<Sound> doorSoundClose;
  FIELDS(doorSoundClose)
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

// Uncovers the rooms behind a door, once.
class BunkerDoor : public Component {
 public:
  void OpenDoor();

  bool isOpen = false;
  Ref<NavigationObstacle> MeshObstracle;       // what keeps walkers out until then
  std::vector<Ref<Object>> hiddenRoomObjects;  // each with its `HiddenRoom`

  FIELDS(MeshObstracle, hiddenRoomObjects)
  OPERATIONS(OpenDoor)
};

// The door above this area can only be used once he has stood here: from inside.
class OpenDoorTrigger : public HeroArea {
 public:
  Ref<PortalLightController> lightLamp;  // turns green

  void onStart() override;

  FIELDS(lightLamp)

 protected:
  void heroEntered() override;

 private:
  Ref<DoorObject> door;
};
