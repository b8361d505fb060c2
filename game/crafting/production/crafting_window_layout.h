#pragma once

#include <vector>

#include "game/core/names/short_names.h"
#include "game/crafting/benches/crafting_window_layout_ui.h"
#include "game/inventory/slots/window_beside_bag.h"

class Translation;

namespace Corvane::Inventory {

class RecipeList;

// The grid of a bench: a stack that does not fit whole fills up the one that lies there.
class ItemCollectionContainerCraft : public ItemCollectionBase {
 public:
  ItemCollectionContainerCraft() { fillsUpStacks = true; }
  bool OverrideUseMethod(InventoryItemBase*) override { return true; }
};

// The window that all benches with a grid share. One sheet shows the grid, the work and what it has made; the other
// one lists the recipes, and a tap on one draws it into the empty grid.
class CraftingWindowLayout : public Framework::Inventory::CraftingWindowLayoutUI, public WindowBesideBag {
 public:
  using Item = InventoryItemBase;
  using Blueprint = CraftingBlueprint;
  using Category = CraftingCategory;
  using Slot = ItemCollectionSlotUI;

  static inline PerRun<Ref<CraftingWindowLayout>> Instance;

  CraftingWindowLayout() : WindowBesideBag(*this, {.drag = 50, .tap = 20}) {}

  Ref<CraftingLayout> bench;  // that it shows
  bool generator = false;     // that bench burns fuel
  std::vector<Ref<Item>> fuelItems;

  Ref<Translation> categoryTitle;
  Ref<Image> benchIcon;
  Ref<Button> craftingTab;
  Ref<Button> recipeTab;
  std::string normalTab, activeTab;  // plates
  Ref<Object> craftingSheet;
  Ref<RecipeList> recipeSheet;

  std::string iconFuel;   // in the empty place for it
  Ref<Image> resultIcon;  // of what is being made, until the first one is there
  Ref<Image> energyImage;
  std::string iconEnergyNormal, iconEnergyActive;
  Ref<Translation> stateText;
  Ref<Label> timer;
  Ref<Button> speedUpButton;
  Ref<Label> costSpeedUp;
  Ref<Button> reclamaButton;
  Ref<Label> timerReclama;

  Ref<Button> helpButton;  // tells what the bench burns
  Ref<Button> helpClose;
  Ref<Object> helpContainer;
  Ref<Object> helpItemsContainer;
  Ref<Slot> helpItemPrefab;

  void Bind(CraftingLayout& shown);
  void CraftingTabClick() { showSheet(false); }
  void RecipeTabClick() { showSheet(true); }
  void HelpButtonClick();
  void HelpCloseClick();
  void ShowHints(Blueprint& recipe);
  void RepaintSlots();

  void SetCraftingCategory(Category* category) override;
  Blueprint* GetBlueprintFromCurrentLayout(ItemCollectionBase* collection, Category* category) override;

  bool AllowsDrag(const SlotDrag& drag) const override;
  bool CarryOutDrag(const SlotDrag& drag) override;
  bool SendTapped(Item& item) override;
  bool LetsUse(const Item&) const override { return false; }
  bool KeepsLastOf(const Item& item) const override;
  Item* AwaitedIn(const ItemCollectionBase& collection, uint32_t slot) const override;

  void onCreate() override;
  void onStart() override;
  void onLateFrame() override;

  FIELDS(categoryTitle, benchIcon, craftingTab, recipeTab, normalTab, activeTab, craftingSheet, recipeSheet, iconFuel,
         resultIcon, energyImage, iconEnergyNormal, iconEnergyActive, stateText, timer, speedUpButton, costSpeedUp,
         reclamaButton, timerReclama, helpButton, helpClose, helpContainer, helpItemsContainer, helpItemPrefab)

 protected:
  void OnWindowHidden() override;

 private:
  void showSheet(bool recipes);
  void PreRepaintSlot();
  void RepaintResultContainer();
  void showWork();
  bool isUnlit() const;
  std::string_view stateTerm() const;
  std::optional<uint32_t> placeFor(const Item& item) const;
  bool wouldOustBurning(const Item& coming, const Item* there) const;
  bool takeBack(Item& item);
  void clearWayForHint();

  Ref<Blueprint> hinted_;    // the recipe that is drawn into the grid
  bool wasUseless_ = false;  // what he last tapped in his bag: no recipe here wants it
  bool hasChanged_ = false;
};

}  // namespace Corvane::Inventory
