#pragma once

#include <memory>

#include "engine/widgets/controls/control.h"
#include "engine/widgets/label.h"
#include "game/core/names/short_names.h"
#include "game/crafting/benches/crafting_progress_container.h"
#include "game/ui/windows/ui_show_value.h"

namespace Framework::General::UI {
class UIWindowPage;
}  // namespace Framework::General::UI

namespace Framework::Inventory {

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
  UIWindow* window() const;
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
  virtual void InstanceOnPlayerChanged(Player* oldPlayer, Player* newPlayer);
  virtual void SetBlueprintResults(CraftingBlueprint* blueprint);
  uint32_t countOf(
      const InventoryItemBase& item) const;  // that the survivor has, with his bank where the bench sees it
  bool scansBank() const { return currentCategory && currentCategory->alsoScanBankForRequiredItems; }

 private:
  void setProgressContainer(std::shared_ptr<CraftingProgressContainer> container);
  std::shared_ptr<CraftingProgressContainer> makeQueue();
  void showProgress(CraftInfo& craftInfo, float progress);
  void tellThatFull(const CraftingBlueprint& blueprint) const;

  std::shared_ptr<CraftingProgressContainer> _progressContainer;
  std::vector<Ref<ItemCollectionBase>> subscribedToCollection;
};

}  // namespace Framework::Inventory
