#pragma once

#include "game/crafting/benches/crafting_window_base.h"

namespace Framework::Inventory {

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
  bool matches(const CraftingBlueprintLayout& layout, const ItemCollectionBase& collection);
};

}  // namespace Framework::Inventory
