#pragma once

#include "game/core/names/short_names.h"
#include "game/crafting/benches/crafting_window_layout_ui.h"
#include "game/inventory/slots/window_beside_bag.h"
#include "game/world/mechanisms/fuel_tank.h"

class Image;
class Translation;

namespace Corvane::Inventory {

// The window of a vehicle: its baggage, its tank with a slot for fuel, the way to its next upgrade, and the button with
// which the journey begins.
class TransportUI : public Framework::Inventory::CraftingWindowLayoutUI, public WindowBesideBag {
 public:
  static inline PerRun<Ref<TransportUI>> Instance;

  TransportUI() : WindowBesideBag(*this, {.drag = 90, .tap = 60}) {}

  void OnCraftButtonClicked() override;  // sets off
  void OnFillUpButtonClicked();
  void OnPourOutButtonClicked();
  void OnUpgradeButtonClicked();
  void RepaintLayout();

  void SetCraftingCategory(CraftingCategory* category) override;
  bool AllowsDrag(const SlotDrag& drag) const override;
  bool SendTapped(InventoryItemBase& item) override;
  bool LetsUse(const InventoryItemBase&) const override { return false; }

  void onCreate() override;
  void onStart() override;

  // Of the vehicle that has opened it.
  std::string uniqueName;
  Transport transport = Transport::None;
  int baggageSize = 0;  // slots; 8 are two rows of four
  std::string icon;
  Ref<Object> transportTrigger;
  Ref<Object> upgradeTrigger1, upgradeTrigger2;

  Ref<Image> vehicleIcon;
  Ref<Translation> vehicleTitle;
  Ref<Button> fillUpButton;
  Ref<Button> pourOutButton;
  Ref<Button> upgradeButton;
  Ref<Object> gasArrow;
  Ref<Slider> gasSlider;
  Ref<Label> gasPercent;
  std::vector<ItemCountRow> fuelItems;
  std::vector<ItemCountRow> tareItems;           // what can be filled from the tank
  std::string ATVQuest = "Optional_ATVUpgrade";  // without it the ATV stays as it is

  FIELDS(vehicleIcon, vehicleTitle, fillUpButton, pourOutButton, upgradeButton, gasArrow, gasSlider, gasPercent,
         fuelItems, tareItems, ATVQuest)

 protected:
  void OnWindowShown() override { RepaintLayout(); }

 private:
  bool isEndOfRow(int index) const;
  bool belongsAtTheTank(const InventoryItemBase& item) const;
  FuelTank tank() const { return {transport, *storeRewardUIItemsInCollection, fuelItems, tareItems}; }
  Object* nextUpgrade() const;
};

}  // namespace Corvane::Inventory
