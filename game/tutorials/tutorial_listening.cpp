/*
 * Connects seven tutorials with the deeds they react to, by defining their onCreate() side by
 * side. The helper templates fit a deed's arguments to the handler and add a condition where one
 * is needed. Turns are counted per deed and not per class: those for ChoseSlot run from 1 to 6
 * across the classes below, so a new listener has to be fitted into the row of its deed.
 */
#include "game/building/building_events.h"
#include "game/core/windows/ui_window.h"
#include "game/inventory/player_deeds.h"
#include "game/inventory/windows/box_ui.h"
#include "game/tutorials/hospital_tutorial_manager.h"
#include "game/tutorials/jewelery_arrow_controller.h"
#include "game/tutorials/level_starting_tutorial.h"
#include "game/tutorials/new_arrow_home_controller.h"
#include "game/tutorials/new_hospital_tutorial_controller.h"
#include "game/tutorials/tutorial_arrow_controller.h"
#include "game/tutorials/tutorial_manager.h"

// Which of the player's deeds each tutorial follows. The numbers are their turns among those who hear of the same deed.

namespace {

// Drags only teach something while a chest is open.
template <class Tutorial>
void followDrags(Tutorial* tutorial, int turn) {
  // The chest is asked about at each drag, not when the tutorial subscribes.
  const auto dragged = [tutorial](InventoryItemBase* item, const Framework::Inventory::UI::UIDragModel& drag) {
    if (Framework::General::UI::isOpen<BoxUI>()) tutorial->OnDraggedItem(item, drag);
  };
  PlayerDeeds::DraggedItem.add(tutorial, dragged, turn);
}

template <class Tutorial>
void followUseOfItems(Tutorial* tutorial, int turn) {
  // Taps without an item are left out here, while followUseButton() passes on each tap, with or
  // without one.
  const auto tapped = [tutorial](InventoryItemBase* item) {
    if (item) tutorial->ClickOnUse();
  };
  PlayerDeeds::TappedUse.add(tutorial, tapped, turn);
}

template <class Tutorial>
void followUseButton(Tutorial* tutorial, int turn) {
  const auto tapped = [tutorial](InventoryItemBase*) { tutorial->ClickedUseButton(); };
  PlayerDeeds::TappedUse.add(tutorial, tapped, turn);
}

template <class Tutorial>
void cleanHintsAfterUse(Tutorial* tutorial, int turn) {
  // UsedItem brings no arguments, so the handler gets an empty object and an empty text.
  const auto used = [tutorial] { tutorial->CleanAllInventoryHints(nullptr, ""); };
  PlayerDeeds::UsedItem.add(tutorial, used, turn);
}

}  // namespace

void TutorialManager::onCreate() {
  PlayerDeeds::ChoseSlot.add(this, &TutorialManager::ClickedChooseItemButton, 1);
  // This one follows BeganTakingAll and therefore has no turn among the listeners of TookAll.
  PlayerDeeds::BeganTakingAll.add(this, &TutorialManager::ClickedTakeAllButton);
  cleanHintsAfterUse(this, 1);
  followDrags(this, 3);
}

void HospitalTutorialManager::onCreate() {
  PlayerDeeds::ChoseSlot.add(this, &HospitalTutorialManager::ClickedChooseItemButton, 2);
  PlayerDeeds::TookAll.add(this, &HospitalTutorialManager::ClickedTakeAllButton, 1);
  // For TappedUse the turns are 1 for NewHospitalTutorialController, 2 here, 3 for
  // JeweleryArrowController and 4 for LevelStartingTutorial.
  followUseButton(this, 2);
  cleanHintsAfterUse(this, 2);
}

void NewArrowHomeController::onCreate() {
  PlayerDeeds::TookAll.add(this, &NewArrowHomeController::ClickedTakeAllButton, 2);
  PlayerDeeds::GaveAll.add(this, &NewArrowHomeController::ClickedGiveAllButton);
}

void JeweleryArrowController::onCreate() {
  PlayerDeeds::ChoseSlot.add(this, &JeweleryArrowController::ClickedChooseItemButton, 3);
  PlayerDeeds::TookAll.add(this, &JeweleryArrowController::ClickedTakeAllButton, 3);
  followUseButton(this, 3);
}

void NewHospitalTutorialController::onCreate() {
  // The override replaces the base's version, so that has to be called by hand.
  QuestScript::onCreate();
  PlayerDeeds::ChoseSlot.add(this, &NewHospitalTutorialController::ClickedChooseItemButton, 4);
  followUseButton(this, 1);
}

void TutorialArrowController::onCreate() {
  // The handler takes an ID, so an empty slot is dropped before the item is asked for it.
  const auto chosen = [this](InventoryItemBase* item) {
    if (item) ClickOnItem(item->ID());
  };
  PlayerDeeds::ChoseSlot.add(this, chosen, 5);
  PlayerDeeds::TappedBuild.add(this, &TutorialArrowController::ClickOnBuildInUI);
  PlayerDeeds::OpenedBlueprints.add(this, &TutorialArrowController::CraftingWindowStandartShown);
  PlayerDeeds::ClosedBlueprints.add(this, &TutorialArrowController::CraftingWindowStandartHidden);
  // Choosing a blueprint runs the same handler as opening the window, because the arrow then has
  // to move from the cell to the button.
  PlayerDeeds::ChoseBlueprint.add(this, &TutorialArrowController::CraftingWindowStandartShown);
  PlayerDeeds::TappedCraft.add(this, &TutorialArrowController::TappedCraft);
  PlayerDeeds::ChoseBlueprintTab.add(this, &TutorialArrowController::OnCraftingCategoryButtonClicked);
  BuildingDeeds::ChoseTab.add(this, &TutorialArrowController::SelectItem);
  BuildingDeeds::SawFurnitureTab.add(this, &TutorialArrowController::GetFurnitureBlueprint);
  BuildingDeeds::SawCard.add(this, &TutorialArrowController::FillBuildingItemInfo);
  BuildingDeeds::ChoseCard.add(this, &TutorialArrowController::ClickOnBuildingItem);
  BuildingDeeds::TappedConfirm.add(this, &TutorialArrowController::OnConfirmBtnClick);
}

void LevelStartingTutorial::onCreate() {
  // Here an empty slot is passed on as ID 0, so this tutorial hears of that tap too, unlike
  // TutorialArrowController.
  const auto chosen = [this](InventoryItemBase* item) { ClickOnItem(item ? item->ID() : 0); };
  PlayerDeeds::ChoseSlot.add(this, chosen, 6);
  PlayerDeeds::TookAndPutOn.add(this, &LevelStartingTutorial::TakeAllBoxUI_ItemOnHero);
  followUseOfItems(this, 4);
  followDrags(this, 1);
}
