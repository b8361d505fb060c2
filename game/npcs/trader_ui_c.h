#pragma once

#include "game/crafting/benches/hand_in_window.h"

namespace Corvane::Inventory {

// The window in which a wandering trader takes certain things for another one.
class TraderUIC : public HandInWindow {
 public:
  static inline PerRun<Ref<TraderUIC>> Instance;

  TraderUIC() : HandInWindow({.drag = 10, .tap = 30}) {}

  std::string uniqueName;  // "Quest" for whoever gives quests

  bool AllowsDrag(const SlotDrag& drag) const override;
  void AfterDrag(const SlotDrag& drag) override;
  Item* AwaitedIn(const Collection& collection, uint32_t slot) const override;
};

}  // namespace Corvane::Inventory
