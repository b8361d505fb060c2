#pragma once

#include <string>

#include "engine/core/component.h"
#include "engine/core/per_run.h"
#include "game/core/names/short_names.h"

namespace Framework::Inventory::UI {
struct UIDragModel;
}

// Leads a new player through the bunker.
class TutorialManager : public Component {
 public:
  static inline PerRun<Ref<TutorialManager>> Instance;

  void onCreate() override;  // begins to follow the player

  virtual void ClickedChooseItemButton(InventoryItemBase* item) = 0;
  virtual void OnDraggedItem(InventoryItemBase* item, const Framework::Inventory::UI::UIDragModel& dragModel) = 0;
  virtual void ClickedTakeAllButton() = 0;
  virtual void CleanAllInventoryHints(Object* obj, const std::string& methodName) = 0;

  Ref<Object> lootBox;
};
