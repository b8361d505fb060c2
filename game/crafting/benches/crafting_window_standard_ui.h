/*
 * Declares a bench window that lists blueprints by category and shows what the chosen one
 * requires, along with the heading component used in that list. Control comes in through the
 * overrides of CraftingWindowBase: choosing a category, choosing a blueprint, pressing the craft
 * button and changing the player. What is on show is drawn from four component pools, one for each
 * prefab, so the entries can be reused when the window is filled again.
 */
#pragma once

#include "engine/widgets/component_pool.h"
#include "engine/widgets/controls/text_input.h"
#include "engine/widgets/translation.h"
#include "game/core/names/short_names.h"
#include "game/crafting/benches/crafting_window_base.h"

namespace Framework::Inventory {

// A heading in the list of blueprints.
class InventoryCraftingCategoryUI : public Component {
 public:
  Ref<Translation> title;
  Ref<Image> icon;
  Ref<Object> container;

  // The category is a reference and has to exist, while the item category is a pointer.
  void Repaint(const CraftingCategory& category, const ItemCategory* itemCategory);

  FIELDS(title, icon, container)
};

// A list of everything that the survivor knows how to make at this bench.
class CraftingWindowStandardUI : public CraftingWindowBase {
 public:
  static constexpr int kMostAtOnce = 999;

  Ref<Label> currentCategoryTitle;
  Ref<Label> currentCategoryDescription;
  Ref<Object> blueprintsContainer;
  Ref<InventoryCraftingCategoryUI> blueprintCategoryPrefab;
  Ref<Button> blueprintButtonPrefab;
  Ref<Button> findingBlueprintButtonPrefab;
  Ref<ItemCollectionSlotUI> blueprintRequiredItemPrefab;
  Ref<Object> blueprintRequiredItemsContainer;
  Ref<TextInput> blueprintCraftAmountInput;
  Ref<Framework::General::UI::UIWindowPage> noBlueprintSelectedPage;
  Ref<Framework::General::UI::UIWindowPage> blueprintCraftPage;
  Colour itemsAvailableColor{1, 1, 1, 1};
  Colour itemsNotAvailableColor{1, 0, 0, 1};

  void OnCraftButtonClicked() override;
  void SetCraftingCategory(CraftingCategory* category) override;
  void SetCraftingBlueprint(CraftingBlueprint* blueprint) override;
  std::vector<CraftingBlueprint*> GetBlueprints(CraftingCategory* category) override;
  // Reading the amount is const and leaves the window unchanged; correcting it is a separate step.
  // A class that overrides one of the two should keep the other in agreement with it.
  virtual int GetCraftInputFieldAmount() const;
  virtual void ValidateCraftInputFieldAmount();

  void onCreate() override;

  // Holds the public references and both colours. The pools and the subscriptions stay out, being
  // working state of the running window.
  FIELDS(currentCategoryTitle, currentCategoryDescription, blueprintsContainer, blueprintCategoryPrefab,
         blueprintButtonPrefab, findingBlueprintButtonPrefab, blueprintRequiredItemPrefab,
         blueprintRequiredItemsContainer, blueprintCraftAmountInput, noBlueprintSelectedPage, blueprintCraftPage,
         itemsAvailableColor, itemsNotAvailableColor)

 protected:
  void InstanceOnPlayerChanged(Player* oldPlayer, Player* newPlayer) override;

  ComponentPool<InventoryCraftingCategoryUI> categoryPool;
  ComponentPool<Button> blueprintPool;
  ComponentPool<Button> findingBlueprintPool;
  ComponentPool<ItemCollectionSlotUI> blueprintRequiredItemsPool;

 private:
  // Needs an existing blueprint, whereas showRequiredItems takes a pointer.
  void addButton(CraftingBlueprint& blueprint, Object& container);
  void showRequiredItems(const CraftingBlueprint* blueprint);
  void Refresh();

  std::vector<Ref<ItemCollectionBase>> subscribedToCollectionCurrency;
};

}  // namespace Framework::Inventory
