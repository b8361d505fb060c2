#pragma once

#include <string>

#include "engine/core/component.h"
#include "engine/core/per_run.h"
#include "game/core/names/short_names.h"

// Explains the hospital's medicine and armour.
class HospitalTutorialManager : public Component {
 public:
  static inline PerRun<Ref<HospitalTutorialManager>> Instance;

  void onCreate() override;  // begins to follow the player

  virtual void ClickedChooseItemButton(InventoryItemBase* item) = 0;
  virtual void ClickedUseButton() = 0;
  virtual void ClickedTakeAllButton() = 0;
  virtual void CleanAllInventoryHints(Object* obj, const std::string& methodName) = 0;
};
