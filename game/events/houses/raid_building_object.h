#pragma once

#include "game/events/houses/raid_objects.h"

class GeneratorSelection;
class Material;
class Visual;

// A wall, a door or a chest in the house of others. With it fall the roofs that it carries, and a chest leaves its
// loot behind.
class RaidBuildingObject : public BreakableRaidObject {
 public:
  static inline PerRun<Event<>> OnHit;
  static inline PerRun<Event<>> BuildingDestroyed;

  RaidBuildingObject() { interactionType = InteractionType::WreckingWalls; }

  void SetIsBroken(bool broken) override;
  int metresAside() const override;
  bool leadsNowhere() const;  // there is a floor on one side only
  bool isDoor() const { return ObjectName.ends_with("Door"); }

  std::vector<int> RoofObjects;

  FIELDS(RoofObjects)

 protected:
  void beGone() override { SetIsBroken(true); }  // it lies in ruins
  void write(RaidBuildingObject_DataSO& record) const override;
  void read(const RaidBuildingObject_DataSO& record) override;
  void tellOfHit() override { OnHit(); }
  void giveWay() override;
  Vector3 standOn(Vector3 ground) const override;
};

// Which of several boxes a chest leaves behind. All of them are saved under one name: the first one has no loot of its
// own, and at a later visit stands in for whichever was uncovered.
class GeneratorSelection : public Component {
 public:
  void setUniqueName(const std::string& name);
  void EnableRandomGenerator();  // chooses, shows and fills
  void EnableLoot();
  void DisableLoot();

  void onCreate() override { DisableLoot(); }

  int BigBoxNumber = 0;  // the option that it is to be; 0 leaves that to chance
  std::vector<Ref<BoxTrigger>> LootOptions;
  Ref<BoxTrigger> CurrentLoot;

  FIELDS(BigBoxNumber, LootOptions)
};

// Shows the colours of those who own the house.
class BuildingMaterialPickerBehaviour : public Component {
 public:
  struct MaterialItem {
    RaidFactions Faction = RaidFactions::None;
    Ref<::Material> Material;

    FIELDS(Faction, Material)
  };

  void SetMaterial(RaidFactions faction);

  void onStart() override;

  std::vector<Ref<Visual>> meshRenderers;
  std::vector<Ref<Object>> GameObjects;  // with all that is seen below them
  std::vector<MaterialItem> BuildingMaterials;

  FIELDS(meshRenderers, GameObjects, BuildingMaterials)
  OPERATIONS(SetMaterial)
};
