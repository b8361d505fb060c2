#pragma once

#include "game/crafting/benches/crafting_layout_trigger.h"

namespace Corvane::Inventory {

// A broken mechanism of the world that the survivor can repair: a bridge, a boat, a mill.
class MechanismTrigger : public Framework::Inventory::CraftingLayoutTrigger {
 public:
  // With the name of the one that works again.
  static inline PerRun<Event<const std::string&>> OnMechanismFinished;
};

}  // namespace Corvane::Inventory
