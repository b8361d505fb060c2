#pragma once

#include "engine/widgets/controls/control.h"
#include "game/core/names/short_names.h"

namespace Corvane::Inventory {

// One thing that can be given to the scavenger, and how much of it.
class ItemScavenger : public Component {
 public:
  Ref<Button> plusButton;
  Ref<Button> minusButton;
  float shopPrice = 0;  // of all that is chosen

  void onStart() override;

  FIELDS(plusButton, minusButton)

 private:
  void OnToggle(bool on);
  void Plus();
  void Minus();
  void Choose();
  void Cancel();
  void Show(uint32_t amount);

  Ref<Toggle> toggle;
  Ref<ItemCollectionSlot> itemSlot;
};

}  // namespace Corvane::Inventory
