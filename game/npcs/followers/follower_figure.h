#pragma once

#include "game/inventory/windows/survivor_figure.h"

namespace Corvane::Inventory {

// The follower himself in his window, with the weapon that he holds.
class FollowerFigure : public SurvivorFigure {
 protected:
  void dress(Model& figure) const override;
};

}  // namespace Corvane::Inventory
