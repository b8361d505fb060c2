#pragma once

#include <string>

#include "engine/core/component.h"

class Image;
class Label;

namespace Framework::Inventory {
class InventoryItemBase;
}

// One of the three pockets under the thumb. A tap eats, drinks or applies what lies there, or swaps it for what the
// survivor holds or wears.
class PocketButtonUI : public Component {
 public:
  void SetPocket(int index, const Framework::Inventory::InventoryItemBase* item, uint32_t count);
  void OnPocketUse();

  Ref<Image> PocketIcon;
  Ref<Label> PocketCount;  // on its badge
  Ref<Image> brokenPocketIcon;
  std::string iconButtonBackDefault;  // of the empty pocket
  int indexCurrent = 0;

  FIELDS(PocketIcon, PocketCount, brokenPocketIcon, iconButtonBackDefault, indexCurrent)
  OPERATIONS(OnPocketUse)
};
