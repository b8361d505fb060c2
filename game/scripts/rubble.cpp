/*
 * Deals with what a fallen building leaves: it swaps in the destroyed model, lets rubble be
 * cleared, and picks a random heap. Clearing goes from ApplyInteraction through PickupItem to a
 * timed routine, which hands the ruin to BuildingAssistant. Each step asks ruinAround anew.
 */
#include "game/scripts/rubble.h"

#include "engine/content/content.h"
#include "engine/core/run.h"
#include "game/building/building_assistant.h"
#include "game/building/building_item_controller.h"
#include "game/core/if_present.h"
#include "game/world/interaction/resource_objects.h"

REGISTER(BuildingDestroyingController)
REGISTER(BuildingDestroyedController)
REGISTER(ModelRandomizer)

namespace {

// Null stands for three cases: no building above the rubble, a building without an item, and one
// that isn't ruined.
std::shared_ptr<BuildingItem> ruinAround(const Object& rubble) {
  const auto* building = rubble.findAbove<BuildingItemController>();
  return building && building->buildingItem && building->buildingItem->isRuined() ? building->buildingItem : nullptr;
}

}  // namespace

void BuildingDestroyingController::ShowDestroyedModel() {
  object().setActive(false);
  setShown(destroyedModel, true);
}

// It may have been repaired, and have come down again.
void BuildingDestroyedController::onEnable() {
  canInteract = ruinAround(object()) != nullptr;
  InteractionObject::onEnable();
}

void BuildingDestroyedController::ApplyInteraction(RequiredInstrument, int& instrumentDurabilityLoss) {
  instrumentDurabilityLoss = 0;
  PickupItem();
  canInteract = false;
}

void BuildingDestroyedController::PickupItem() {
  if (ruinAround(object())) start(RemoveDestroyedObject());
}

Routine BuildingDestroyedController::RemoveDestroyedObject() {
  co_await seconds(InteractionTime);
  // Looked up again, because the building may have stopped being a ruin during the wait.
  const auto ruin = ruinAround(object());
  if (ruin && BuildingAssistant::Instance) BuildingAssistant::Instance->RemoveDestroyedObject(*ruin);
}

void ModelRandomizer::onEnable() {
  if (ModelNames.empty()) return;
  // One pick serves both templates, so that they match: "heap" gives "RandomHomeDebris/heap" as
  // the model and "RandomHomeDebris/heap_anim" as its replacement.
  const std::string path = "RandomHomeDebris/" + dice().pick(ModelNames);
  if (Object* model = loadTemplate(path)) instantiate(*model, &object());
  if (auto* debris = object().find<MiningObject>()) debris->ObjectReplace = loadTemplate(path + "_anim");
}
