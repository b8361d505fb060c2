#pragma once

#include <memory>

#include "engine/widgets/component_pool.h"
#include "engine/widgets/control.h"
#include "engine/widgets/label.h"
#include "engine/widgets/text_input.h"
#include "engine/widgets/translation.h"
#include "game/crafting/benches/crafting_progress_container.h"
#include "game/ui/windows/ui_show_value.h"

namespace Framework::General {
class Player;
}
namespace Framework::General::UI {
class UIWindow;
class UIWindowPage;
}  // namespace Framework::General::UI

namespace Framework::Inventory {

class ItemCollectionSlotUI;

// Base of every window in which things are made: it shows what is to be made, says why it can't be, takes what it needs
// and hands over the result. The making itself takes place in a queue, its own or that of the bench that opened it.
class CraftingWindowBase : public Component, public ICraftingActionValidator {
 public:
  Event<CraftInfo&> OnCraftStart;
  Event<CraftInfo&> OnCraftSuccess;
  Event<CraftInfo&> OnCraftFailed;
  Event<CraftInfo&, float> OnCraftProgress;
  Event<CraftInfo&, float> OnCraftCancelled;

  std::string _startCraftingCategory;  // a BlueprintCategory
  bool _cancelCraftingOnWindowClose = true;
  bool _forceSingleInstance = false;  // a queue of its own also at a bench
  Ref<ItemCollectionBase> mainItemsCollection;
  Ref<ItemCollectionBase> storeRewardUIItemsInCollection;
  Ref<ItemCollectionBase> overrideRemoveItemsFromCollection;  // a bench's
  Ref<ItemCollectionBase> overrideStoreRewardItemsInCollection;
  Ref<CraftingCategory> currentCategory;
  Ref<CraftingBlueprint> currentBlueprint;

  Ref<Object> blueprintItemResultContainer;
  Ref<Object> blueprintItemResultPrefab;
  Ref<Object> findingBlueprintItemResultPrefab;  // for blueprints that have to be found
  Ref<Label> blueprintTitle;
  Ref<Label> blueprintDescription;
  Ref<Label> blueprintCraftCost;
  UI::UIShowValue blueprintCraftingProgress;
  Ref<Button> blueprintCraftButton;

  ItemCollectionBase* removeItemsFromCollection() const;
  ItemCollectionBase* storeRewardItemsInCollection() const;
  Framework::General::UI::UIWindow* window() const;
  CraftingProgressContainer* progressContainer() const { return _progressContainer.get(); }

  virtual void UseWithTrigger(CraftingCategory* category, std::shared_ptr<CraftingProgressContainer> container,
                              ICraftingActionValidator* validator, ItemCollectionBase* removeItemsFromCollection,
                              ItemCollectionBase* storeRewardItemsInCollection);
  virtual void UnUseWithTrigger();

  virtual void OnCraftButtonClicked() {}
  virtual void CraftCurrentlySelectedBlueprint(int amount);
  virtual void SetCraftingCategory(CraftingCategory* category) { currentCategory = category; }
  virtual void SetCraftingBlueprint(CraftingBlueprint* blueprint);
  virtual std::vector<CraftingBlueprint*> GetBlueprints(CraftingCategory* category);

  bool CanCraftBlueprint(CraftInfo& craftInfo);
  bool CanCraftBlueprint(InventoryPlayer* player, CraftInfo& craftInfo) override;
  virtual bool CanRemoveRequiredItems(CraftInfo& craftInfo);
  virtual bool CanAddItemsRewardItems(CraftInfo& craftInfo);
  void RemoveRequiredCraftItemsAndCurrency(CraftInfo& craftInfo) override;
  void GiveCraftReward(CraftInfo& craftInfo) override;
  RoutineHandle StartCraft(Routine routine) override { return start(std::move(routine)); }

  void onCreate() override;

  FIELDS(_startCraftingCategory, _cancelCraftingOnWindowClose, _forceSingleInstance, mainItemsCollection,
         storeRewardUIItemsInCollection, blueprintItemResultContainer, blueprintItemResultPrefab,
         findingBlueprintItemResultPrefab, blueprintTitle, blueprintDescription, blueprintCraftCost,
         blueprintCraftingProgress, blueprintCraftButton)
  OPERATIONS(OnCraftButtonClicked)

 protected:
  virtual void OnWindowShown();
  virtual void OnWindowHidden();
  virtual void InstanceOnPlayerChanged(Framework::General::Player* oldPlayer, Framework::General::Player* newPlayer);
  virtual void SetBlueprintResults(CraftingBlueprint* blueprint);
  uint32_t CountOf(
      const InventoryItemBase& item) const;  // that the survivor has, with his bank where the bench sees it
  bool scansBank() const { return currentCategory && currentCategory->alsoScanBankForRequiredItems; }

 private:
  void SetProgressContainer(std::shared_ptr<CraftingProgressContainer> container);
  std::shared_ptr<CraftingProgressContainer> MakeQueue();
  void ShowProgress(CraftInfo& craftInfo, float progress);
  void TellThatFull(const CraftingBlueprint& blueprint) const;

  std::shared_ptr<CraftingProgressContainer> _progressContainer;
  std::vector<Ref<ItemCollectionBase>> subscribedToCollection;
};

// What lies in its grid decides what is made.
class CraftingWindowLayoutUI : public CraftingWindowBase {
 public:
  Dictionary<uint32_t, uint32_t> currentBlueprintItemsDict;  // item and amount that the matched pattern asks for

  void OnCraftButtonClicked() override { CraftCurrentlySelectedBlueprint(1); }
  void SetCraftingCategory(CraftingCategory* category) override;
  bool CanCraftBlueprint(InventoryPlayer* player, CraftInfo& craftInfo) override;
  virtual void ValidateReferences(CraftingCategory* category);
  virtual CraftingBlueprint* GetBlueprintFromCurrentLayout(ItemCollectionBase* collection, CraftingCategory* category);
  void RepaintLayout(CraftingCategory* category);

  void onStart() override;

 protected:
  void OnWindowShown() override;

 private:
  bool Matches(const CraftingBlueprintLayout& layout, const ItemCollectionBase& collection);
};

// A heading in the list of blueprints.
class InventoryCraftingCategoryUI : public Component {
 public:
  Ref<Translation> title;
  Ref<Image> icon;
  Ref<Object> container;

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
  virtual int GetCraftInputFieldAmount() const;
  virtual void ValidateCraftInputFieldAmount();

  void onCreate() override;

  FIELDS(currentCategoryTitle, currentCategoryDescription, blueprintsContainer, blueprintCategoryPrefab,
         blueprintButtonPrefab, findingBlueprintButtonPrefab, blueprintRequiredItemPrefab,
         blueprintRequiredItemsContainer, blueprintCraftAmountInput, noBlueprintSelectedPage, blueprintCraftPage,
         itemsAvailableColor, itemsNotAvailableColor)

 protected:
  void InstanceOnPlayerChanged(Framework::General::Player* oldPlayer, Framework::General::Player* newPlayer) override;

 private:
  void AddButton(CraftingBlueprint& blueprint, Object& container);
  void ShowRequiredItems(const CraftingBlueprint* blueprint);
  void Refresh();

  ComponentPool<InventoryCraftingCategoryUI> categories_;
  ComponentPool<Button> buttons_;
  ComponentPool<Button> findingButtons_;
  ComponentPool<ItemCollectionSlotUI> requiredItems_;
  std::vector<Ref<ItemCollectionBase>> subscribedToCollectionCurrency;
};

}  // namespace Framework::Inventory
