#pragma once

#include "engine/core/component.h"
#include "engine/widgets/controls/pointer.h"

// Tells what the thing in a cell is when the finger rests on it.
class ItemLongPress : public Component, public PointerListener {
 public:
  void onLongPress(PointerEvent& event) override;

  int itemId = -1;  // an `Item` on the same object knows better

  FIELDS(itemId)
};
