/*
 * Shows the boat at its stored repair level and decides whether its repair can be used. The
 * permission is a stored flag, set by an active quest or by a message, and nothing here clears it.
 * The wake follows the vehicle's arrival events.
 */
#include "game/world/mechanisms/boat_controller.h"

#include "engine/scenery/particles.h"
#include "game/core/if_present.h"
#include "game/core/player/player_quests.h"
#include "game/core/saving/shared_values.h"
#include "game/world/interaction/station_objects.h"
#include "game/world/mechanisms/repair_steps.h"
#include "game/world/mechanisms/vehicle_controller.h"

REGISTER(BoatController)
REGISTER(AtvController)

namespace {

constexpr StoredValue<bool> kCanRepairBoat{"CanRepairBoat"};
constexpr const char* kBoatQuest = "Main_VavoVizudoz_MotorHead";

}  // namespace

bool BoatController::CanRepairBoat() {
  // An active quest writes the permission down, so it outlasts the quest.
  if (isQuestActive(kBoatQuest)) SetCanRepairBoat(true);
  return kCanRepairBoat.get();
}

void BoatController::SetCanRepairBoat(bool allowed) {
  kCanRepairBoat.set(allowed);
}

void BoatController::CheckCanInteractState() {
  if (repairCraftObject) repairCraftObject->canInteract = CanRepairBoat();
}

void BoatController::OnMessage(const QuestRuntime::Message&) {
  // Stored first, because the check that follows reads the flag back.
  SetCanRepairBoat(true);
  CheckCanInteractState();
}

void BoatController::onCreate() {
  // Before its mechanisms ask how far it is.
  if (Stored::kBoatRepaired.get() == 0 && isQuestSuccessful(kBoatQuest)) Stored::kBoatRepaired.set(1);
  auto* vehicleController = object().find<VehicleController>();
  // A boat without a vehicle controller gets no arrival events, so its wake is left as it was set
  // up.
  if (!vehicleController) return;
  vehicleController->OnArriveStarted.add(this, [this] { setWake(true); });
  vehicleController->OnArriveStopped.add(this, [this] { setWake(false); });
}

void BoatController::onStart() {
  const int level = Stored::kBoatRepaired.get();
  // At most one model is shown; level 0 hides all three.
  setShown(boatLevel1, level == 1);
  setShown(boatLevel2, level == 2);
  setShown(boatLevel3, level == 3);
  // Only an unrepaired boat has its craft object's use tied to the permission here.
  if (level == 0) CheckCanInteractState();
}

void BoatController::setWake(bool foams) {
  if (!effectParticles) return;
  for (Particles* foam : effectParticles->object().findAllBelow<Particles>()) foam->emits = foams;
}
