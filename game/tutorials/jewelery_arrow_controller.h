#pragma once

#include "engine/core/component.h"
#include "engine/core/per_run.h"
#include "game/core/names/short_names.h"

// Shows the way through the jeweller's shop.
class JeweleryArrowController : public Component {
 public:
  static inline PerRun<Ref<JeweleryArrowController>> Instance;

  void onCreate() override;  // begins to follow the player

  virtual void ClickedChooseItemButton(InventoryItemBase* item) = 0;
  virtual void ClickedUseButton() = 0;
  virtual void ClickedTakeAllButton() = 0;
};
