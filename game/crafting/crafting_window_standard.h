#pragma once

#include "engine/core/component.h"
#include "engine/core/per_run.h"

class Button;
class Translation;

namespace Corvane::Inventory {

// The window of a workbench: what it can make, and what comes of taking things apart.
class CraftingWindowStandard : public Component {
 public:
  static inline PerRun<Ref<CraftingWindowStandard>> Instance;

  Ref<Button> disassembleButton;
  Ref<Translation> craftToFurnitureText;
  Ref<Object> craftToFurniture;  // tells where the things have gone
};

}  // namespace Corvane::Inventory
