#pragma once

#include <string>

#include "game/world/interaction_object.h"

// A door that the survivor opens, or mends first.
class DoorObject : public InteractionObject {
 public:
  std::string uniqueName;  // under which its state is saved
};
