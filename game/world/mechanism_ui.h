#pragma once

#include "game/crafting/benches/hand_in_window.h"

namespace Corvane::Inventory {

// The window of a machine that can be repaired with the right things.
class MechanismUI : public HandInWindow {
 public:
  static inline PerRun<Ref<MechanismUI>> Instance;

  MechanismUI() : HandInWindow({.drag = 20, .tap = 40}) {}

  bool AllowsDrag(const SlotDrag& drag) const override;
};

}  // namespace Corvane::Inventory
