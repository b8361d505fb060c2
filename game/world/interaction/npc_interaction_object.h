#pragma once

#include "game/world/boxes/trigger_base.h"
#include "game/world/interaction_object.h"

// Somebody whom the survivor can talk to.
class NPC_InteractionObject : public InteractionObject {
 public:
  using InteractionObject::ApplyInteraction;
  void ApplyInteraction(RequiredInstrument instrument, int& instrumentDurabilityLoss) override;

  Ref<Framework::General::TriggerRangeHandler> qRangeHandler;  // how far the talk carries

  void onCreate() override;

  FIELDS(qRangeHandler)
};
