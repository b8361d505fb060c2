#include "game/tutorials/new_arrow_home_controller.h"

#include "game/tutorials/tutorial_inventory_hints.h"

REGISTER(NewArrowHomeController)

void NewArrowHomeController::onEnable() {
  if (!Instance) Instance = this;
}

void NewArrowHomeController::ClickedTakeAllButton() {
  clearHints();
  if (tutorialInventoryHints) tutorialInventoryHints->SetHintClosePlayerWindowON();
}

void NewArrowHomeController::CleanAllInventoryHints(Object*, const std::string&) {
  clearHints();
}

void NewArrowHomeController::bagShown() {
  clearHints();
  if (tutorialInventoryHints && isChestFull()) tutorialInventoryHints->SetHintTakeAllON();
}
