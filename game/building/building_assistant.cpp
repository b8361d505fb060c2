#include "game/building/building_assistant.h"

#include "engine/audio/sound.h"
#include "engine/navigation/navigation_surface.h"
#include "engine/scenery/material.h"
#include "game/core/not_built.h"

REGISTER(BuildingAssistant)

void BuildingAssistant::onCreate() {
  BuildingDataModel = BuildingModel::of(buildingScene);
  if (!Instance) Instance = this;
}
void BuildingAssistant::onStart() {}
void BuildingAssistant::onDestroy() {}
void BuildingAssistant::ExitFromBuildingMode() {
  notBuilt("BuildingAssistant::ExitFromBuildingMode");
}
void BuildingAssistant::AutoBuildFurniture(Blueprint*) {
  notBuilt("BuildingAssistant::AutoBuildFurniture");
}
void BuildingAssistant::SelectBuildedItem(const BuildingItem&, Vector3, Vector3) {
  notBuilt("BuildingAssistant::SelectBuildedItem");
}
void BuildingAssistant::BringDamageBuilding(BuildingItem&, float) {
  notBuilt("BuildingAssistant::BringDamageBuilding");
}
void BuildingAssistant::RemoveBuildingItemGameObject(const BuildingItem&) {
  notBuilt("BuildingAssistant::RemoveBuildingItemGameObject");
}
void BuildingAssistant::SaveAssembledFurniture(const BuildingItem&) {
  notBuilt("BuildingAssistant::SaveAssembledFurniture");
}
void BuildingAssistant::ChangeInventoryTrigger(const Built&, bool) {
  notBuilt("BuildingAssistant::ChangeInventoryTrigger");
}
BuildingAssistant::Built BuildingAssistant::recordOf(const BuildingItem&) const {
  return nullptr;
}
BuildingAssistant::Refusal BuildingAssistant::whyNotImprove(const Built&) const {
  return std::nullopt;
}
BuildingAssistant::Built BuildingAssistant::ImproveBuildingItemGameObject(Built) {
  notBuilt("BuildingAssistant::ImproveBuildingItemGameObject");
  return nullptr;
}
void BuildingAssistant::onLateFrame() {}
int BuildingAssistant::startOrder() const { return 0; }
void BuildingAssistant::RepairBuildings() {}
void BuildingAssistant::DamageBuildings() {}
void BuildingAssistant::ResetBuildingData() {}
void BuildingAssistant::HideRoofs() {}
Rooms::Map BuildingAssistant::DrawRoofs() { return {}; }
