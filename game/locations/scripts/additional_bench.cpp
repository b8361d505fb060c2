/*
 * A bench that looks at its creation for a repair trigger on its object. If there is one, using
 * the bench asks for repair until Repaired clears isBroken and destroys the trigger; after that it
 * opens normally. Neither use costs the instrument durability.
 */
#include "game/locations/scripts/additional_bench.h"

#include "engine/core/scene.h"
#include "game/core/names/tags.h"
#include "game/crafting/improving/repair_trigger.h"
#include "game/world/interaction/repair_object.h"

REGISTER(AdditionalBench)

void AdditionalBench::onCreate() {
  object().setTag(Tags::kResource);
  interactionType = InteractionType::Interacting;
  isBroken = object().find<Corvane::Inventory::RepairTrigger>();
}

void AdditionalBench::ApplyInteraction(RequiredInstrument, int& instrumentDurabilityLoss) {
  instrumentDurabilityLoss = 0;
  isBroken ? askForRepairOf(*this) : useTrigger();
}

// The repair trigger goes, or its window would open beside that of the bench.
void AdditionalBench::Repaired() {
  isBroken = false;
  if (auto* repair = object().find<Corvane::Inventory::RepairTrigger>()) destroy(repair);
}
