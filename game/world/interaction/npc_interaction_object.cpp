/*
 * Starts a talk by running the actions set on the object, and widens the range in which it holds.
 */
#include "game/world/interaction/npc_interaction_object.h"

#include "engine/scenery/world_sprite.h"

REGISTER(NPC_InteractionObject)

namespace {

constexpr float kTalkBeyondReach = 1.25f;  // he stands well inside the range when the talk begins

}  // namespace

void NPC_InteractionObject::onCreate() {
  // With a reach of 4 the talk carries to 5.
  if (qRangeHandler) qRangeHandler->useRange = kTalkBeyondReach * MaximumInteractionDistance;
  InteractionTypeIcon = InteractionTypeIcons::Dialoge_Talk;
}

void NPC_InteractionObject::ApplyInteraction(RequiredInstrument, int& instrumentDurabilityLoss) {
  instrumentDurabilityLoss = 0;
  DoActionsOnApplyInteraction();
}
