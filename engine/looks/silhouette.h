#pragma once

#include "engine/core/component.h"
#include "engine/maths/colour.h"

// The figure of this object is never lost behind a wall: whatever is hidden of it shows in one flat colour.
class Silhouette : public Component {
 public:
  Colour colour;

  FIELDS(colour)
};
