#pragma once

#include <string>

#include "game/core/interaction/interaction_object.h"
#include "game/core/names/short_names.h"
#include "game/core/place_saving/saved.h"

class Material;
class NavigationObstacle;
class Visual;
struct Resource_LocationDataSO;

// A door that the survivor opens, or mends first: it is broken when a repair trigger stands on its object. It saves
// nothing itself.
class DoorObject : public InteractionObject {
 public:
  DoorObject() { interactionType = InteractionType::Interacting; }

  using InteractionObject::ApplyInteraction;
  void ApplyInteraction(RequiredInstrument instrument, int& instrumentDurabilityLoss) override;
  void Repaired() override { OpenDoor(); }

  virtual void OpenDoor();         // and starts the fight that waits behind it
  virtual void OpenDoorNoSound();  // as if it had always stood open
  void CloseDoor();
  bool IsOpen() const { return isOpen; }
  void SetIsOpen(bool open);  // false only forgets that it is open
  bool IsBroken() const;

  void onCreate() override;

  std::string uniqueName;  // in its location
  Ref<Visual> DoorRenderer;
  Ref<Material> OpenDoorMaterial;
  Ref<Material> CloseDoorMaterial;
  Ref<NavigationObstacle> MeshObstracle;
  std::vector<Ref<Object>> hiddenRoomObjects;  // what covers the room behind it

  FIELDS(uniqueName, DoorRenderer, OpenDoorMaterial, CloseDoorMaterial, MeshObstracle, hiddenRoomObjects)
  OPERATIONS(OpenDoor, OpenDoorNoSound, CloseDoor)

 protected:
  void setOpen(bool open);

  bool isOpen = false;
};

// Beside a door that is to stand open at the next visit, too.
class DoorSaver : public Component, public Saved<Resource_LocationDataSO> {
 public:
  void onStart() override { joinLocation(); }

 protected:
  void write(Resource_LocationDataSO& record) const override;
  void read(const Resource_LocationDataSO& record) override;
};

// Opens for the right key card, which it keeps.
class CardAccessObject : public DoorObject {
 public:
  CardAccessObject() { interactionType = InteractionType::Chest; }

  void ApplyInteraction(RequiredInstrument instrument, int& instrumentDurabilityLoss) override;

  Ref<InventoryItemBase> accessKey;

  FIELDS(accessKey)
};

// Anything that is mended like a broken door, and has nothing to swing open.
class InteractionPrefab : public DoorObject {
 public:
  InteractionPrefab() { InteractionTypeIcon = InteractionTypeIcons::Wrench_Craft; }

  void OpenDoor() override;
  void OpenDoorNoSound() override { setOpen(true); }
  void BrakeAgain() { setOpen(false); }

  void onCreate() override;

  OPERATIONS(BrakeAgain)
};
