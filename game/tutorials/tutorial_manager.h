#pragma once

#include <string>

#include "engine/core/component.h"
#include "engine/core/per_run.h"

namespace Framework::Inventory {
class InventoryItemBase;
}

namespace Framework::Inventory::UI {
struct UIDragModel;
}

// Leads a new player through the bunker.
class TutorialManager : public Component {
 public:
  static inline PerRun<Ref<TutorialManager>> Instance;

  void onCreate() override;  // begins to follow the player

  virtual void ClickedChooseItemButton(Framework::Inventory::InventoryItemBase* item) = 0;
  virtual void OnDraggedItem(Framework::Inventory::InventoryItemBase* item,
                             const Framework::Inventory::UI::UIDragModel& dragModel) = 0;
  virtual void ClickedTakeAllButton() = 0;
  virtual void CleanAllInventoryHints(Object* obj, const std::string& methodName) = 0;

  Ref<Object> lootBox;
};
