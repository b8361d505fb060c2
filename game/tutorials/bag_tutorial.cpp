/*
 * Groundwork shared by the lessons that point an arrow at chest and bag. The start finds the hints
 * and ties the bag window's show and hide events to the derived lesson, and disabling unties them.
 * Between two taps the chosen thing is kept by its ItemName, not by a pointer, so the lesson does
 * not depend on that very item living on.
 */
#include "game/tutorials/bag_tutorial.h"

#include <utility>

#include "engine/core/scene.h"
#include "game/core/windows/ui_window.h"
#include "game/inventory/collections/player_collections.h"
#include "game/inventory/items/item_name.h"
#include "game/inventory/windows/box_ui.h"
#include "game/inventory/windows/inventory_window.h"
#include "game/quests/quest_values.h"
#include "game/tutorials/tutorial_inventory_hints.h"

using Framework::General::UI::UIWindow;

namespace {

UIWindow* windowOfBag() {
  return InventoryWindow::Instance ? Framework::General::UI::windowOf(*InventoryWindow::Instance) : nullptr;
}

}  // namespace

std::optional<int> BagTutorial::cellOf(ItemName item) {
  const auto* bag = InventoryWindow::Instance ? InventoryWindow::Instance->object().find<InventoryUI>() : nullptr;
  const InventoryItemBase* found = bag ? bag->Find(static_cast<uint32_t>(item)) : nullptr;
  return found ? std::optional(static_cast<int>(found->index)) : std::nullopt;
}

bool BagTutorial::isChestOpen() {
  return Framework::General::UI::isOpen<BoxUI>();
}

bool BagTutorial::isChestFull() {
  return isChestOpen() && !BoxUI::Instance->isEmpty();
}

bool BagTutorial::isWanted() {
  return Stored::kFlagTrainingNeed.get();
}

void BagTutorial::onStart() {
  // For a player who wants no training the hints stay null, and that alone keeps clearHints and
  // the lessons' SetHint quiet.
  if (isWanted()) tutorialInventoryHints = findFirst<TutorialInventoryHints>(Inactive::Include);
  if (UIWindow* bag = windowOfBag()) {
    bag->OnShow.add(this, &BagTutorial::bagShown);
    bag->OnHide.add(this, &BagTutorial::bagHidden);
  }
  isInitialized = true;
}

void BagTutorial::onDisable() {
  UIWindow* bag = windowOfBag();
  if (!bag) return;
  bag->OnShow.remove(this);
  bag->OnHide.remove(this);
}

void BagTutorial::clearHints() {
  if (tutorialInventoryHints) tutorialInventoryHints->SetAllHintsState(false);
}

void BagTutorial::remember(const InventoryItemBase* item) {
  chosen_ = item ? std::optional(static_cast<ItemName>(item->ID())) : std::nullopt;
}

std::optional<ItemName> BagTutorial::takeChosen() {
  // The choice is emptied as it is read, so one choice counts for one use.
  return std::exchange(chosen_, std::nullopt);
}
