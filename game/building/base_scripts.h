#pragma once

#include <vector>

#include "engine/core/component.h"
#include "game/core/interaction/interaction_object.h"

class Sound;

// Small behaviours of what stands in a base.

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

// No two floors that are set up one after the other have their piles turned alike.
class FloorController : public Component {
 public:
  static int pileRotation();
  void onStart() override;

  std::vector<int> pilesRotation{0, 90, 180, 270};
  Ref<Object> piles;

  FIELDS(pilesRotation, piles)
};

// A carpet on which the survivor finds himself when he comes home.
class CarpetHeroRelocate : public Component {
 public:
  void onStart() override;
};

// Keeps the cell under it free. Whatever is solid does that anyway; this is for what one can walk through.
class ObstacleCellController : public Component {};

// Grass and pebbles that make way for what is built on their cell.
class ObstacleForBuilding : public Component {
 public:
  void onStart() override;

  Ref<Object> go;

  FIELDS(go)

 private:
  void makeWay();
};

// With this radio in the house the map shows the neighbours.
class ImprovedRadioController : public Component {
 public:
  void onStart() override;
};

// The rubble of something that was built. The survivor clears it away with his hands, and keeps what is still of use.
class BuildingDestroyedController : public InteractionObject {
 public:
  using InteractionObject::ApplyInteraction;
  void ApplyInteraction(RequiredInstrument instrument, int& instrumentDurabilityLoss) override;
  bool IgnoreAuto() const override { return true; }
  void PickupItem();

  void onEnable() override;

 private:
  Routine RemoveDestroyedObject();
};

// Something that is coming down; its clip says when it has.
class BuildingDestroyingController : public Component {
 public:
  void ShowDestroyedModel();

  Ref<Object> destroyedModel;

  FIELDS(destroyedModel)
  OPERATIONS(ShowDestroyedModel)
};
