/*
 * Shows the items that come with a message and forgets them when the window hides. A caller fills
 * itemsMsg first; OnWindowShown then puts a copy of each known item into a pooled slot, and
 * OnWindowHidden empties the entries so that the next message starts without them.
 */
#include "game/inventory/windows/message_dialog.h"

#include "game/core/windows/ui_window.h"

REGISTER(Corvane::Inventory::MessageDialog)

namespace Corvane::Inventory {

namespace {

constexpr int kMostItems = 6;

}  // namespace

UIWindow* MessageDialog::window() const {
  return Framework::General::UI::windowOf(*this);
}

void MessageDialog::onCreate() {
  ItemCollectionBase::onCreate();
  auto* slot = slotTemplate ? slotTemplate->find<ItemCollectionSlotUI>() : nullptr;
  // Without a slot template the pool stays unset, and OnWindowShown then leaves at once.
  if (slot) itemsPool = {*slot, container, kMostItems};
  window()->OnShow.add(this, &MessageDialog::OnWindowShown);
  window()->OnHide.add(this, &MessageDialog::OnWindowHidden);
}

void MessageDialog::onEnable() {
  if (okButton) okButton->tapped.add(this, &MessageDialog::OkButtonClick);
}

void MessageDialog::onDisable() {
  if (okButton) okButton->tapped.clear();
}

void MessageDialog::OkButtonClick() {
  window()->Hide();
}

void MessageDialog::OnWindowShown() {
  if (!itemsPool) return;
  itemsPool.giveBackAll();
  int shown = 0;
  for (const auto& [key, sent] : itemsMsg) {
    // With eight known entries the last two get a null kind and are skipped. An unknown ID is
    // skipped too, but uses up none of the six places.
    auto* kind = shown < kMostItems ? ItemManager::database()->item(static_cast<int64_t>(sent.ID)) : nullptr;
    if (!kind) continue;
    ++shown;
    // The amount is written to a copy, so the database's own item keeps its stack size.
    auto& item = kind->CreateCopy();
    item.currentStackSize = static_cast<uint32_t>(sent.amount);
    park(item);
    ItemCollectionSlotUI& slot = itemsPool.get();
    slot.SetItem(&item);
    slot.Repaint();
  }
}

void MessageDialog::OnWindowHidden() {
  itemsMsg.clear();
}

}  // namespace Corvane::Inventory
