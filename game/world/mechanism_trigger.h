#pragma once

#include "engine/core/component.h"
#include "engine/core/per_run.h"

namespace Corvane::Inventory {

// A broken mechanism of the world that the survivor can repair: a bridge, a boat, a mill.
class MechanismTrigger : public Component {
 public:
  // With the name of the one that works again.
  static inline PerRun<Event<const std::string&>> OnMechanismFinished;

  std::string uniqueName;

  FIELDS(uniqueName)
};

}  // namespace Corvane::Inventory
