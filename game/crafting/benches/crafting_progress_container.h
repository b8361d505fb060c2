#pragma once

#include <deque>

#include "engine/audio/sound_source.h"
#include "engine/core/component.h"
#include "game/inventory/items/crafting_blueprint.h"
#include "game/inventory/survivor/inventory_player.h"

namespace Framework::Inventory {

class ICraftingActionValidator;

// Makes things one after the other, each in its time. Whoever owns it decides what can be made, takes what it needs and
// hands out the result.
class CraftingProgressContainer : public Referable {
 public:
  // An order for several pieces of one thing.
  struct CraftInfo {
    RoutineHandle activeCraft;
    Ref<SoundSource> audioSource;
    Ref<CraftingBlueprint> blueprint;
    Ref<CraftingCategory> category;
    int craftAmount = 0;             // still to make
    bool removedCraftItems = false;  // what the present piece needs is taken already
    Ref<ItemCollectionBase> storeItemsInCollection;
    Ref<ItemCollectionBase> removeItemsFromCollection;
    Ref<ICraftingActionValidator> validator;
    Ref<InventoryPlayer> player;
  };
  using Order = std::shared_ptr<CraftInfo>;

  CraftingProgressContainer(ICraftingActionValidator& validator, int instanceID, SoundSource* audioSource);

  Event<CraftInfo&> OnCraftStart;
  Event<CraftInfo&> OnCraftSuccess;
  Event<CraftInfo&> OnCraftFailed;
  Event<CraftInfo&, float> OnCraftProgress;
  Event<CraftInfo&, float> OnCraftCancelled;

  float currentCraftProgress = 0;
  bool removeItemsOnCraftStart = false;
  int maxCraftQueueCount = 1;
  Ref<ICraftingActionValidator> validator;
  Ref<SoundSource> audioSource;
  const int instanceID;

  CraftInfo* activeCraft() const { return craftQueue_.empty() ? nullptr : craftQueue_.front().get(); }
  bool isCrafting() const { return !craftQueue_.empty(); }

  bool AddBlueprintToCraftingQueue(InventoryPlayer* player, CraftingCategory* category, CraftingBlueprint& blueprint,
                                   int amount, ItemCollectionBase* storeRewardsCollection,
                                   ItemCollectionBase* removeItemsFromCollection);
  bool CraftItem(InventoryPlayer* player, const Order& craftInfo);
  void CancelActiveCraft();
  void CancelActiveCraftAndClearQueue();

  void NotifyCraftStart(CraftInfo& order);
  void NotifyCraftSuccess(CraftInfo& order);
  void NotifyCraftFailed(CraftInfo& order);
  void NotifyCraftProgress(CraftInfo& order, float progress);
  void NotifyCraftCanceled(CraftInfo& order, float progress);

 private:
  Routine Craft(Order order, float time);
  void finishPiece(CraftInfo& order);
  void Remove(const Order& order);

  std::deque<Order> craftQueue_;
};

// A window or a bench for which things are made.
class ICraftingActionValidator {
 public:
  using CraftInfo = CraftingProgressContainer::CraftInfo;

  virtual ~ICraftingActionValidator() = default;
  virtual bool CanCraftBlueprint(InventoryPlayer* player, CraftInfo& craftInfo) = 0;
  virtual void RemoveRequiredCraftItemsAndCurrency(CraftInfo& craftInfo) = 0;
  virtual void GiveCraftReward(CraftInfo& craftInfo) = 0;
  virtual RoutineHandle StartCraft(Routine routine) = 0;  // on its object, with which it ends
};

}  // namespace Framework::Inventory
