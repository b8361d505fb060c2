#pragma once

#include "engine/core/component.h"
#include "engine/core/per_run.h"
#include "game/core/names/short_names.h"
#include "game/inventory/slots/window_beside_bag.h"

namespace Corvane::Inventory {

// The shop where things are bought for caps.
class CapUI : public Component, public ShopBesideBag {
 public:
  static inline PerRun<Ref<CapUI>> Instance;

  CapUI() : ShopBesideBag(static_cast<Component&>(*this)) {}

  bool LetsUse(const InventoryItemBase&) const override { return false; }
};

}  // namespace Corvane::Inventory
