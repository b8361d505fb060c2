#pragma once

#include "game/world/interaction_object.h"

// A note that somebody has left.
class LetterObject : public InteractionObject {
 public:
  int noteID = 0;
};
