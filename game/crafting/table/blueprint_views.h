#pragma once

#include "game/core/names/short_names.h"
#include "game/crafting/benches/crafting_window_standard_ui.h"
#include "game/crafting/table/blueprint_rules.h"

namespace Framework::Inventory::UI {

// One cell in the grid of the crafting window: a blueprint, a thing of the bag, or nothing.
class InventoryCraftingBlueprintUI : public Component {
 public:
  Ref<CraftingBlueprint> blueprint;
  Ref<InventoryItemBase> item;  // that very thing, where the list is of things

  Ref<Button> button;
  Ref<Image> selectedImage;
  Ref<Image> blueprintIcon;
  Ref<Image> labelIcon;    // it can be learned
  Ref<Label> accessLevel;  // that the survivor still lacks
  Ref<Label> amountText;
  Ref<Slider> sliderDurability;
  Ref<Image> tierImg;
  Ref<Label> tierText;
  Ref<Image> tierIcon;

  void Repaint(CraftingBlueprint* shown, InventoryItemBase* thing);
  void SetColorSlot(float alpha);

  FIELDS(button, selectedImage, blueprintIcon, labelIcon, accessLevel, amountText, sliderDurability, tierImg, tierText,
         tierIcon)
};

}  // namespace Framework::Inventory::UI

namespace Corvane::Inventory {

// The tab of one category of blueprints. Its badge counts those that can be learned now.
class InventoryCraftingCategory : public Framework::Inventory::InventoryCraftingCategoryUI {
 public:
  Ref<CraftingCategory> category;
  Ref<Button> categoryButton;
  Ref<Image> selectedImage;
  Ref<Image> disabledImage;  // it has nothing to show
  Ref<Image> amountBg;
  Ref<Label> amountText;

  bool Selected() const { return selectedImage && selectedImage->object().active(); }
  void Show(CraftingCategory& shown);
  void RecalculateCountBlueprintsNotLearning();

  void onEnable() override;
  void onDisable() override;

  FIELDS(categoryButton, selectedImage, disabledImage, amountBg, amountText)
};

// Asks whether all learned blueprints shall be forgotten, so that their points can be spent anew.
class ResetPointsWindow : public Component {
 public:
  Ref<Label> costReset;

  void ResetButton();

  void onCreate() override;

  FIELDS(costReset)
  OPERATIONS(ResetButton)
};

}  // namespace Corvane::Inventory
