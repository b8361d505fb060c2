#pragma once

#include "engine/core/component.h"
#include "game/core/not_built.h"

// Shows that a bench at home has finished its work.
class CraftingEffectController : public Component {
 public:
  static void Create() { notBuilt("CraftingEffectController::Create"); }
};
