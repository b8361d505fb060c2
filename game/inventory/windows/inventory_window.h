#pragma once

#include "engine/widgets/controls/control.h"
#include "engine/widgets/label.h"
#include "game/core/names/short_names.h"
#include "game/core/player/boosts.h"
#include "game/inventory/collections/item_collection_base.h"
#include "game/inventory/survivor/known_stats.h"
#include "game/inventory/survivor/stat.h"

namespace Corvane::Inventory {

// A collection whose items can't be used from where they lie.
class ItemCollectionContainer : public ItemCollectionBase {
 public:
  bool OverrideUseMethod(InventoryItemBase* item) override;
};

// The window with the survivor's bag. It only shows: his numbers are kept by his `Vitals`, and what is asked of them
// here is passed on.
class InventoryWindow : public Component, public KnownStats {
 public:
  using Item = InventoryItemBase;
  using Collection = ItemCollectionBase;
  static inline PerRun<Ref<InventoryWindow>> Instance;

  void SetGold(float gold);
  void ShowMoney();
  void SetHP(float HP, bool fireEvents) { statHP.set(HP, fireEvents); }
  void SetLVL(float lvl, bool fireEvents) { statLVL.set(lvl, fireEvents); }
  void SetExperience(float experience, bool fireEvents) { statExperience.set(experience, fireEvents); }
  void SetEnergy(float energy, bool fireEvents) { statEnergy.set(energy, fireEvents); }
  void SetRadiation(float radiation, bool fireEvents);
  void SetHunger(float hunger, bool fireEvents) { statHunger.set(hunger, fireEvents); }
  void SetWater(float water, bool fireEvents) { statWater.set(water, fireEvents); }

  // The current player's live stat of that definition; none without a player, a definition or such a stat.
  IStat* statOfPlayer(const StatDefinition* definition) const;

  // The buttons; they are for the chosen slot.
  ItemCollectionSlot* ChosenSlot() const;
  void ChooseButton();
  void BuildButton();
  void SeparateButton();
  void SortButton();
  void DropButton();
  void CloseButton();
  void ChooseButtonStatus(const Item* item);

  void RebuildScrollAreas();
  void PlayerDamageTaken();

  void RestartTinctureTimers() { Boost::restartAll(); }
  void StopInvisibleGenomTimer() { Boost::of(Boost::Invisibility).stop(); }
  void SetBoosterStats() { Boost::showAllInStats(); }

  Ref<Button> chooseButton;
  Ref<Button> buildButton;
  Ref<Button> separateButton;
  Ref<Button> sortButton;
  Ref<Button> dropButton;
  Ref<Button> closeButton;
  Ref<Button> goldButton;
  Ref<Button> capButton;
  Ref<Button> creditButton;
  Ref<Label> count;  // filled slots and all
  Ref<Label> about;  // what the thing under the mouse is, or the chosen one
  Ref<Label> gold;
  Ref<Label> cap;
  Ref<Label> credit;
  Ref<Label> arenaCredit;
  Ref<Label> arenaCredit2;
  Ref<Slider> sliderRadiation;
  std::string currencyGold = "Gold";

  void onCreate() override;
  void onStart() override;
  void onFrame() override;

  FIELDS(chooseButton, buildButton, separateButton, sortButton, dropButton, closeButton, goldButton, capButton,
         creditButton, count, about, gold, cap, credit, arenaCredit, arenaCredit2, currencyGold)
  OPERATIONS(ChooseButton, BuildButton, SeparateButton, SortButton, DropButton, CloseButton)

 private:
  void followCollections();
  void wireButtons();
  void OnOnAddItem(const Collection::Items& items, uint32_t amount, bool cameFromCollection);
  void showCount();
  const Item* itemOfInterest() const;
  void WindowOnShow();
  void WindowOnHide();
  void BuyGold();
  void buyCurrency();
  void showButtons();
};

}  // namespace Corvane::Inventory
