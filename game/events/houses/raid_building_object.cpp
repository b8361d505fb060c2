/*
 * Handles what follows when a part of a raided house breaks, which loot it uncovers and how the
 * house is coloured. giveWay is the moment of breaking and alone chooses and fills loot;
 * SetIsBroken only brings the scene into the broken state, and so also serves a loaded record.
 * That record does not hold the choice of loot: after loading, GeneratorSelection shows its first
 * option.
 */
#include "game/events/houses/raid_building_object.h"

#include <algorithm>

#include "engine/core/run.h"
#include "engine/scenery/material.h"
#include "engine/scenery/visual.h"
#include "game/core/if_present.h"
#include "game/core/place_saving/location_saving_object.h"
#include "game/core/place_saving/saved_record.h"
#include "game/events/houses/raid_house.h"
#include "game/events/houses/roof_manager.h"
#include "game/locations/map_marker.h"
#include "game/world/boxes/box_trigger.h"
#include "game/world/interaction/container_object.h"

REGISTER(RaidBuildingObject)
REGISTER(GeneratorSelection)
REGISTER(BuildingMaterialPickerBehaviour)

namespace {

constexpr float kLowestStand = 1;
constexpr float kBeyondReach = 1000;

}  // namespace

// A wall can be struck from a floor, not from the ground below it.
Vector3 RaidBuildingObject::standOn(Vector3 ground) const {
  // The added 1000 metres double as a mark: ground at 0.2 becomes 1000.2, which leadsNowhere
  // recognises; ground at 3 is kept.
  return ground.y >= kLowestStand ? ground : ground + kUp * kBeyondReach;
}

bool RaidBuildingObject::leadsNowhere() const {
  return std::ranges::any_of(InteractionPosition, [](const InteractionPoint& point) {
    return point.InteractionPosition && point.InteractionPosition->position().y >= kBeyondReach;
  });
}

// An outer wall would cost him his axe, and he would still be inside.
int RaidBuildingObject::metresAside() const {
  if (interactionType != InteractionType::WreckingWalls) return 0;
  return leadsNowhere() ? kNeverMeant : 2;
}

void RaidBuildingObject::giveWay() {
  // Comes before SetIsBroken, whose EnableLoot would otherwise settle on the first option and show
  // that one as well.
  if (auto* loot = object().find<GeneratorSelection>()) loot->EnableRandomGenerator();
  BuildingDestroyed();
  SetIsBroken(true);
  Remove();
}

void RaidBuildingObject::SetIsBroken(bool broken) {
  BreakableRaidObject::SetIsBroken(broken);
  if (!broken) return;
  if (auto* marker = object().find<MapMarker>()) {
    marker->hide();
    marker->setEnabled(false);
  }
  if (auto* loot = object().find<GeneratorSelection>()) loot->EnableLoot();
  if (RoofManagerBehaviour* roofs = RoofManagerBehaviour::instance) {
    for (const int roof : RoofObjects) roofs->DestroyRoof(roof);
  }
}

void RaidBuildingObject::write(RaidBuildingObject_DataSO& record) const {
  record.isBroken = IsBroken();
  record.roofNumbers = RoofObjects;
}

void RaidBuildingObject::read(const RaidBuildingObject_DataSO& record) {
  // The roofs must be known before SetIsBroken, which brings them down.
  RoofObjects = record.roofNumbers;
  SetIsBroken(record.isBroken);
}

void GeneratorSelection::setUniqueName(const std::string& name) {
  for (const auto& option : LootOptions) {
    option->SetUniqueName(name);
    if (auto* saving = option->object().find<LocationSavingObject>()) saving->uniqueName = name + "/Loot";
  }
}

void GeneratorSelection::EnableRandomGenerator() {
  const int count = static_cast<int>(LootOptions.size());
  if (count == 0) return;
  // With several options the draw starts at 1 and leaves out the first, which is kept for later
  // visits. A BigBoxNumber of 7 among 4 options is clamped to 3.
  const int chosen = count == 1 ? 0 : BigBoxNumber != 0 ? BigBoxNumber : dice().below(1, count);
  CurrentLoot = LootOptions[static_cast<std::size_t>(clamp(chosen, 0, count - 1))];
  EnableLoot();
  if (auto* container = CurrentLoot->object().find<ContainerObject>()) {
    // Filled and saved at once, so that the box shown in its place later can find the loot.
    container->generateLoot();
    container->Save();
  }
}

void GeneratorSelection::EnableLoot() {
  if (!CurrentLoot && !LootOptions.empty()) CurrentLoot = LootOptions.front();
  setShown(CurrentLoot.get(), true);
}

void GeneratorSelection::DisableLoot() {
  for (const auto& option : LootOptions) setShown(option.get(), false);
}

void BuildingMaterialPickerBehaviour::onStart() {
  if (RaidHouse::Instance) SetMaterial(RaidHouse::Instance->CurrentFaction());
}

void BuildingMaterialPickerBehaviour::SetMaterial(RaidFactions faction) {
  // A copy, so that the parts found below are not added to the field at each call.
  std::vector<Ref<Visual>> dressed = meshRenderers;
  for (const auto& part : GameObjects) {
    for (Visual* visual : part->findAllBelow<Visual>()) dressed.emplace_back(visual);
  }
  for (const MaterialItem& item : BuildingMaterials) {
    if (item.Faction != faction) continue;
    // Replaces the whole list of materials with one. A faction without an entry leaves everything
    // as it was.
    for (const auto& visual : dressed) visual->materials = {item.Material};
  }
}
