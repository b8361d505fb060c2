#pragma once

#include "engine/core/component.h"

namespace Corvane::Inventory {

// One link of a chain: the slots with what was made light up one after the other.
class ItemAnimation : public Component {
 public:
  Ref<ItemAnimation> nextHighlight;
  bool exists = false;  // what lies there was there before

  void PlayNextItem();  // its clip calls it

  FIELDS(nextHighlight, exists)
  OPERATIONS(PlayNextItem)

 private:
  void highlight(bool on);
  void showArrival();
};

}  // namespace Corvane::Inventory
