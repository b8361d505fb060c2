#pragma once

#include <memory>
#include <string>

#include "game/core/interaction/trigger_base.h"
#include "game/core/names/short_names.h"
#include "game/crafting/benches/crafting_progress_container.h"
#include "game/inventory/collections/named_holder.h"

namespace Framework::Inventory {

class CraftingWindowLayoutUI;

// A bench in the world with things in it. Whoever uses it sees them in the window for benches; the window and the bench
// show the same items, whichever of the two changes them, and the bench works on when its window is closed.
class CraftingLayoutTrigger : public Component,
                              public ICraftingActionValidator,
                              public ITriggerCallbacks,
                              public NamedHolder {
 public:
  std::string _craftingCategory;  // a BlueprintCategory
  Ref<ItemCollectionBase> craftingItemsCollection;
  Ref<ItemCollectionBase> craftingRewardItemsCollection;  // some have none
  Ref<CraftingWindowLayoutUI> craftingWindow;
  Ref<TriggerBase> trigger;

  std::string uniqueName() const override { return _uniqueName; }
  void SetUniqueName(const std::string& name) override { _uniqueName = name; }
  // How many things the biggest recipe that the survivor knows for it asks for.
  virtual uint32_t ingredientSlots() const;
  CraftingCategory* craftingCategory() const;

  virtual std::shared_ptr<CraftingProgressContainer> progressContainer() { return progressContainer_; }
  bool CanCraftBlueprint(InventoryPlayer* player, CraftInfo& craftInfo) override;
  void RemoveRequiredCraftItemsAndCurrency(CraftInfo& craftInfo) override;
  void GiveCraftReward(CraftInfo& craftInfo) override;
  RoutineHandle StartCraft(Routine routine) override { return start(std::move(routine)); }

  void onCreate() override;
  virtual void SetWindow();
  void OnTriggerUsed(Player* player) override;
  void OnTriggerUnUsed(Player* player) override;
  virtual void CopyItemsFromUIToDataCollection();
  virtual void CopyItemsFromDataCollectionToUI();

  FIELDS(_craftingCategory, _uniqueName, craftingItemsCollection, craftingRewardItemsCollection, craftingWindow,
         trigger)

 private:
  using Collection = Ref<ItemCollectionBase>;

  void Show(const Collection& from, const Collection& to, bool takesThem);
  void Follow(const Collection& shown);
  void Leave(const Collection& shown);
  void windowClosed();

  std::string _uniqueName;
  std::shared_ptr<CraftingProgressContainer> progressContainer_;
  bool isOpen_ = false;
  bool isCopying_ = false;
};

}  // namespace Framework::Inventory
