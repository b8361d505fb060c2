#pragma once

#include "game/world/mechanism_ui.h"

namespace Corvane::Inventory {

// The window in which a wandering trader takes certain things for another one.
class TraderUIC : public Component {
 public:
  static inline PerRun<Ref<TraderUIC>> Instance;

  std::string uniqueName;  // "Quest" for whoever gives quests
  Ref<Framework::Inventory::ItemCollectionBase> mainItemsCollection;
  Dictionary<int, CurrentBlueprintItems> currentBlueprintItems;  // by slot
};

}  // namespace Corvane::Inventory
