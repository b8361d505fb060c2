#pragma once

#include "game/core/interaction/interaction_object.h"

// Opens the window of the alchemist, the medic or the smith: whose it is, its object's name says.
class WindowsUITrigger : public InteractionObject {
 public:
  void ApplyInteraction(RequiredInstrument instrument, int& instrumentDurabilityLoss) override;
  void NPCAlertTrigger();  // the survivor comes near

  OPERATIONS(NPCAlertTrigger)
};
