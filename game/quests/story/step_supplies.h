#pragma once

#include "engine/core/component.h"

// Beside a box of the story whose things a step can't do without. Whoever has taken them and lost some finds it
// untouched when he comes back.
class StepSupplies : public Component {
 public:
  void onCreate() override;
};
