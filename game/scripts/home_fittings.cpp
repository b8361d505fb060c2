#include "game/scripts/home_fittings.h"

#include <algorithm>

#include "engine/core/run.h"
#include "engine/navigation/agent.h"
#include "engine/storage/stored_settings.h"
#include "game/building/building_assistant.h"
#include "game/building/model/building_model.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/core/if_present.h"
#include "game/core/saving/shared_values.h"

REGISTER(FloorController)
REGISTER(CarpetHeroRelocate)
REGISTER(ObstacleCellController)
REGISTER(ObstacleForBuilding)
REGISTER(ImprovedRadioController)
REGISTER(HomePierController)

namespace {

constexpr const char* kPileKey = "pileRotation";  // of this device alone

}  // namespace

int FloorController::pileRotation() {
  return storedSettings().getInt(kPileKey, 0);
}

void FloorController::onStart() {
  std::vector<int> others = pilesRotation;
  std::erase(others, pileRotation());
  const int angle = dice().pick(others);
  storedSettings().setInt(kPileKey, angle);
  piles->setLocalRotation(Rotation::about(kUp, static_cast<float>(angle)));
}

void CarpetHeroRelocate::onStart() {
  const auto* hero = PlayerMainCharacterController::Instance.get();
  if (!hero || !BuildingAssistant::Instance || BuildingAssistant::Instance->isBuildingMode) return;
  auto* agent = hero->object().find<Agent>();
  if (agent) agent->setEnabled(false);
  hero->object().setPosition(object().position());
  if (agent) agent->setEnabled(true);
}

void ObstacleForBuilding::onStart() {
  if (!BuildingAssistant::Instance || !go) return;
  BuildingAssistant::Instance->BuildingDataModel->changed.add(this, &ObstacleForBuilding::makeWay);
  makeWay();
}

void ObstacleForBuilding::makeWay() {
  if (!BuildingAssistant::Instance || !go) return;
  const Cell cell = BuildingAssistant::Instance->addressOf(object().position());
  const BuildingItems& built = BuildingAssistant::Instance->BuildingDataModel->GetAllBuildingItems();
  go->setActive(
      std::none_of(built.begin(), built.end(), [&](const auto& item) { return item->footprint().covers(cell); }));
}

void ImprovedRadioController::onStart() {
  Stored::kRadioIsImproved.set(true);
}

void HomePierController::onStart() {
  const bool isAllowed = Stored::kPierRepaired.get() != 0 || PlayerPrefsExtend::GetInt("isAllowPierRepair") != 0;
  if (!isAllowed) setShown(peirLevel0Triger, false);
}
