/*
 * Leads through the emptying of a chest step by step: a full chest brings up the take-all hint,
 * and taking all leads on to closing the window, or to give-all if mustHave stayed behind. Giving
 * all goes through bagShown and so begins the round again.
 */
#include "game/tutorials/new_arrow_home_controller.h"

#include "game/inventory/items/item_name.h"
#include "game/inventory/windows/box_ui.h"
#include "game/tutorials/tutorial_inventory_hints.h"

REGISTER(NewArrowHomeController)

void NewArrowHomeController::onEnable() {
  if (!Instance) Instance = this;
}

void NewArrowHomeController::onDisable() {
  clearHints();
  BagTutorial::onDisable();
}

void NewArrowHomeController::ClickedTakeAllButton() {
  if (!isRunning()) return;  // whoever has moved in knows his boxes
  clearHints();
  if (!tutorialInventoryHints) return;
  // BoxUI::Instance is used without a check of its own, so isChestOpen has to be asked first.
  const bool isRefused = isChestOpen() && BoxUI::Instance->Find(static_cast<uint32_t>(mustHave));
  isRefused ? tutorialInventoryHints->SetHintGiveAllON() : tutorialInventoryHints->SetHintClosePlayerWindowON();
}

void NewArrowHomeController::ClickedGiveAllButton() {
  if (isRunning()) bagShown();
}

void NewArrowHomeController::CleanAllInventoryHints(Object*, const std::string&) {
  clearHints();
}

void NewArrowHomeController::bagShown() {
  clearHints();
  if (tutorialInventoryHints && isChestFull()) tutorialInventoryHints->SetHintTakeAllON();
}
