#pragma once

#include "game/core/names/short_names.h"
#include "game/crafting/improving/item_list_window.h"

class Translation;

namespace Corvane::Inventory {

// The window that mends weapons or clothes with a repair kit, one kit for each repair.
class RepairKitUI : public ItemListWindow {
 public:
  static inline PerRun<Ref<RepairKitUI>> Instance;

  int incrementRepair = 10;  // percent of its best condition that a thing loses
  Ref<Thing> repairItem;     // the kit
  Ref<ItemCollectionSlotUI> repairKitSlot;
  Ref<Label> repairItemName;
  Ref<Image> repaireItemIcon;
  Ref<Object> statContainer;
  Ref<Object> statPrefab;
  Ref<Translation> restoreDescription;
  Ref<Translation> loseDescription;
  std::vector<Ref<Slider>> slider{4};
  std::vector<Ref<Label>> percent{4};
  Ref<Object> details;  // all about the chosen thing
  Ref<Object> emptyPage;
  Ref<Button> repairButton;
  Ref<Sound> repairAudioClip;

  bool CanRepair() const;
  bool CanRepair2() const;  // apart from the kit
  void Repair();
  void RepaintLayout();

  void onCreate() override;

  FIELDS(incrementRepair, repairKitSlot, repairItemName, repaireItemIcon, statContainer, statPrefab, restoreDescription,
         loseDescription, slider, percent, details, emptyPage, repairButton, repairAudioClip)
  OPERATIONS(Repair)

 protected:
  void OnWindowShown() override;

 private:
  void listThings();
  void spendKit();
  void showKit();
  void showOffer();

  Ref<Thing> kit_;  // its kind, also when the last one is used up
};

}  // namespace Corvane::Inventory
