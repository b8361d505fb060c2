#include "game/locations/scripts/additional_bench.h"

#include "game/core/tags.h"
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
