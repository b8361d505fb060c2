#pragma once

#include "engine/widgets/rectangle.h"

namespace Corvane::Inventory {

// Puts a bar where it belongs each time it is shown.
class FixBugSlider : public Component {
 public:
  Vector2 positionMin;
  Vector2 positionMax;

  void onEnable() override;

  FIELDS(positionMin, positionMax)
};

}  // namespace Corvane::Inventory
