#pragma once

#include "engine/core/component.h"
#include "engine/core/per_run.h"

namespace Framework::Inventory {
class ItemCollectionBase;
}

namespace Corvane::Inventory {

// The window with the baggage of a vehicle.
class TransportUI : public Component {
 public:
  static inline PerRun<Ref<TransportUI>> Instance;

  Ref<Framework::Inventory::ItemCollectionBase> mainItemsCollection;
  int baggageSize = 0;  // slots; 8 are two rows of four
};

}  // namespace Corvane::Inventory
