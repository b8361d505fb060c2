#pragma once

#include <limits>
#include <string>

#include "engine/core/component.h"
#include "engine/core/dictionary.h"
#include "engine/core/per_run.h"

namespace Framework::Inventory {
class ItemCollectionBase;
}

namespace Corvane::Inventory {

// What belongs into one slot of a trader or a broken machine, and how much of it.
struct CurrentBlueprintItems {
  static constexpr uint32_t kNone = std::numeric_limits<uint32_t>::max();

  uint32_t ID = kNone;
  int amount = 0;
  std::string icon;
};

// The window of a machine that can be repaired with the right things.
class MechanismUI : public Component {
 public:
  static inline PerRun<Ref<MechanismUI>> Instance;

  Ref<Framework::Inventory::ItemCollectionBase> mainItemsCollection;
  Dictionary<int, CurrentBlueprintItems> currentBlueprintItems;  // by slot
};

}  // namespace Corvane::Inventory
