#pragma once

#include "engine/core/component.h"
#include "engine/core/per_run.h"
#include "game/core/names/short_names.h"

namespace Framework::Inventory::UI {
struct UIDragModel;
}

// The tutorial of the first levels.
class LevelStartingTutorial : public Component {
 public:
  static inline PerRun<Ref<LevelStartingTutorial>> Instance;

  void onCreate() override;  // begins to follow the player

  virtual void ApplyInteraction(const std::string& containerName) = 0;
  virtual void ClickOnItem(uint32_t ID) = 0;
  virtual void InventoryAllClean() = 0;
  virtual void ClickOnUse() = 0;
  virtual void LocationExit() {}
  virtual void DistanceToEnemy(float /*distance*/) {}
  virtual void ClickOnBuildInUI() = 0;
  virtual void OnCraftButtonClicked() = 0;
  virtual void TakeAllBoxUI_ItemOnHero(uint32_t ID) = 0;
  virtual void TakeAllBoxUI_ItemInBag(uint32_t ID, uint32_t slot) = 0;
  virtual void OnDraggedItem(InventoryItemBase* item, const Framework::Inventory::UI::UIDragModel& dragModel) = 0;

  // In building mode, each with the hint that stands there.
  using Blueprint = CraftingBlueprint;
  virtual void BuildArrowOff() = 0;
  virtual void SelectItem(Object* hint) = 0;
  virtual void GetFurnitureBlueprint(const std::vector<Blueprint*>& blueprints, Object* hint) = 0;
  virtual void FillBuildingItemInfo(Blueprint* blueprint, Object* hint) = 0;
  virtual void ClickOnBuildingItem(Blueprint* blueprint, Object* hint) = 0;
  virtual void OnConfirmBtnClick(Object* hint) = 0;
};
