#pragma once

#include "engine/core/component.h"
#include "engine/core/per_run.h"
#include "game/inventory/slots/window_beside_bag.h"

namespace Corvane::Inventory {

// The shop where things are bought for reputation.
class ReputationUI : public Component, public ShopBesideBag {
 public:
  static inline PerRun<Ref<ReputationUI>> Instance;

  ReputationUI() : ShopBesideBag(static_cast<Component&>(*this)) {}
};

}  // namespace Corvane::Inventory
