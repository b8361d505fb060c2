#pragma once

#include <string>

#include "engine/core/component.h"
#include "game/core/names/short_names.h"

class Image;
class Label;

// One of the three pockets under the thumb. A tap eats, drinks or applies what lies there, or swaps it for what the
// survivor holds or wears.
class PocketButtonUI : public Component {
 public:
  void SetPocket(int index, const InventoryItemBase* item, uint32_t count);
  void Refresh();
  void OnPocketUse();

  void onEnable() override;

  Ref<Image> PocketIcon;
  Ref<Label> PocketCount;  // on its badge
  Ref<Image> brokenPocketIcon;
  std::string iconButtonBackDefault;  // of the empty pocket
  std::string emptyTerm;              // told to whoever reaches into it
  int indexCurrent = 0;

  FIELDS(PocketIcon, PocketCount, brokenPocketIcon, iconButtonBackDefault, emptyTerm, indexCurrent)
  OPERATIONS(OnPocketUse)

 private:
  Routine followHisWounds();
};
