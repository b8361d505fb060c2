#pragma once

#include "engine/core/component.h"
#include "engine/core/per_run.h"
#include "game/core/names/short_names.h"

// Teaches how to bandage a wound.
class NewHospitalTutorialController : public Component {
 public:
  static inline PerRun<Ref<NewHospitalTutorialController>> Instance;

  void onCreate() override;  // begins to follow the player

  virtual void ClickedChooseItemButton(InventoryItemBase* item) = 0;
  virtual void ClickedUseButton() = 0;
};
