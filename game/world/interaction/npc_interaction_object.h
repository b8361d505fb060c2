#pragma once

#include "game/core/interaction/interaction_object.h"
#include "game/core/interaction/trigger_base.h"

// Somebody whom the survivor can talk to.
class NPC_InteractionObject : public InteractionObject {
 public:
  using InteractionObject::ApplyInteraction;
  void ApplyInteraction(RequiredInstrument instrument, int& instrumentDurabilityLoss) override;

  Ref<Framework::General::TriggerRangeHandler> qRangeHandler;  // how far the talk carries

  void onCreate() override;

  FIELDS(qRangeHandler)
};
