/*
 * Sets the mill's animator going with the trigger "isRepaired", either at the start, if the stored
 * value is already 1, or when the linked mechanism reports that it is finished.
 */
#include "game/world/mechanisms/water_mill_controller.h"

#include "game/core/saving/shared_values.h"

REGISTER(WaterMillController)

void WaterMillController::onStart() {
  if (Stored::kWatermillRepaired.get() == 1) turn();
}

void WaterMillController::onEnable() {
  if (mechanismTrigger) MechanismTrigger::OnMechanismFinished.add(this, &WaterMillController::RunAnimation);
}

void WaterMillController::onDisable() {
  MechanismTrigger::OnMechanismFinished.remove(this, &WaterMillController::RunAnimation);
}

void WaterMillController::RunAnimation(const std::string& uniqueName) {
  // The event belongs to the whole class of triggers, so the name tells this mill's mechanism from
  // the others.
  if (mechanismTrigger && mechanismTrigger->uniqueName() == uniqueName) turn();
}

void WaterMillController::turn() {
  if (anim) anim->setTrigger("isRepaired");
}
