#pragma once

#include "engine/core/component.h"
#include "engine/core/per_run.h"
#include "game/core/names/short_names.h"

namespace Framework::Inventory::UI {
struct UIDragModel;
}

// Points at what is to be done next at home.
class TutorialArrowController : public Component {
 public:
  static inline PerRun<Ref<TutorialArrowController>> Instance;

  void onCreate() override;  // begins to follow the player

  virtual void ClickOnItem(uint32_t ID) = 0;
  virtual void ClickOnUse() = 0;
  virtual void ClickOnBuildInUI() = 0;
  virtual void OnCraftButtonClicked() = 0;
  virtual void OnDraggedItem(InventoryItemBase* item, const Framework::Inventory::UI::UIDragModel& dragModel) = 0;

  // In building mode, each with the hint that stands there.
  using Blueprint = CraftingBlueprint;
  virtual void SelectItem(Object* hint) = 0;
  virtual void GetFurnitureBlueprint(const std::vector<Blueprint*>& blueprints, Object* hint) = 0;
  virtual void FillBuildingItemInfo(Blueprint* blueprint, Object* hint) = 0;
  virtual void ClickOnBuildingItem(Blueprint* blueprint, Object* hint) = 0;
  virtual void OnConfirmBtnClick(Object* hint) = 0;
};
