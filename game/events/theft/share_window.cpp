#include "game/events/theft/share_window.h"

#include <algorithm>

#include "engine/core/scene.h"
#include "engine/maths/rounding.h"
#include "game/core/saving/saved_game.h"
#include "game/core/windows/ui_window.h"
#include "game/inventory/collections/collection_watch.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/items/item_record.h"
#include "game/inventory/slots/slot_drag.h"
#include "game/store/store_mail_box.h"

REGISTER(Corvane::Inventory::ShareWindow)

namespace Corvane::Inventory {

namespace {

constexpr float kCoinsPerLevel = 4;

}  // namespace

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
  window.OnHide.add(this, &ShareWindow::handBack);
  changesOf(*this).add(this, &ShareWindow::RepaintLayout);
}

// The last run may have ended while the window was open.
void ShareWindow::onFrame() {
  if (InventoryManager::wasInventoryLoaded && !isEmpty() && !Framework::General::UI::windowOf(*this)->isVisible())
    handBack();
}

bool ShareWindow::AllowsDrag(const SlotDrag& drag) const {
  return &drag.to() != this || Accepts(*drag.item);
}

bool ShareWindow::SendTapped(InventoryItemBase& item) {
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

// What the bag has no room for comes by mail.
void ShareWindow::handBack() {
  for (InventoryItemBase* item : AllItems()) {
    if (InventoryManager::CanAddItem(*item) && InventoryManager::AddItemAndRemove(item)) continue;
    auto* mail = findFirst<StoreMailBox>(Inactive::Include);
    if (!mail) return;
    mail->sendBack(ItemRecord::of(item, 0));
    RemoveUnits(*item, item->currentStackSize);
  }
}

}  // namespace Corvane::Inventory
