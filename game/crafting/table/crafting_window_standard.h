#pragma once

#include "game/crafting/benches/crafting_window_standard_ui.h"

namespace Corvane::Inventory {

// The window of a workbench: what it can make, and what comes of taking things apart.
class CraftingWindowStandard : public Framework::Inventory::CraftingWindowStandardUI {
 public:
  static inline PerRun<Ref<CraftingWindowStandard>> Instance;

  std::vector<Ref<Framework::Inventory::CraftingCategory>> craftingCategories;
  bool regenerateBlueprints = false;  // its list of recipes has grown
  Ref<Button> disassembleButton;
  Ref<Translation> craftToFurnitureText;
  Ref<Object> craftToFurniture;  // tells where the things have gone
};

}  // namespace Corvane::Inventory
