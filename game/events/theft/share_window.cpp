/*
 * Holds the loot laid out for the raiders and decides what may go into it. The condition added in
 * onCreate keeps quest items out, while drags and taps each check it before an item enters.
 * Showing the window or changing its contents calls RepaintLayout, which a derived window
 * supplies.
 */
#include "game/events/theft/share_window.h"

#include <algorithm>

#include "engine/maths/rounding.h"
#include "game/core/saving/saved_game.h"
#include "game/core/windows/ui_window.h"
#include "game/inventory/collections/collection_watch.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/slots/slot_drag.h"

REGISTER(Corvane::Inventory::ShareWindow)

namespace Corvane::Inventory {

namespace {

constexpr float kCoinsPerLevel = 4;

}  // namespace

// 11 coins make 2.75 and so level 2, while 40 coins would make 10 and are held at kMostLevel.
int ShareWindow::levelOf(float coins) {
  return std::clamp(roundedDown(coins / kCoinsPerLevel), 0, kMostLevel);
}

float ShareWindow::worthOf(const InventoryItemBase& stack) {
  return stack.Coins() * stack.DurabilityPercentage() * static_cast<float>(stack.currentStackSize);
}

void ShareWindow::onCreate() {
  ItemCollectionBase::onCreate();
  _canAddItemToCollectionConditionals.emplace_back([](const auto& item) { return !item.isUniqueQuestItem; });
}

void ShareWindow::onStart() {
  UIWindow& window = *Framework::General::UI::windowOf(*this);
  window.OnShow.add(this, &ShareWindow::RepaintLayout);
  changesOf(*this).add(this, &ShareWindow::RepaintLayout);
}

bool ShareWindow::AllowsDrag(const SlotDrag& drag) const {
  // Only a drag into this window is checked, so taking something back out is not hindered here.
  return &drag.to() != this || Accepts(*drag.item);
}

bool ShareWindow::SendTapped(InventoryItemBase& item) {
  // A tap works both ways: an item that lies here goes to the inventory, and one from elsewhere
  // comes in if it is accepted.
  if (item.itemCollection == this) return InventoryManager::AddItemAndRemove(&item);
  return CanAddItem(item) && AddItemAndRemove(&item);
}

void ShareWindow::RemoveItemsFromCollection() {
  for (InventoryItemBase* item : AllItems()) RemoveUnits(*item, item->currentStackSize);
}

void ShareWindow::close() {
  Framework::General::UI::windowOf(*this)->Hide();
  SavedGame::askForSave();
}

}  // namespace Corvane::Inventory
