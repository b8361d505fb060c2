/*
 * Fills a window with pooled entries, either things to choose from or things that are needed. Both
 * lists share one pool, so filling one replaces the other. Derived windows do their filling in
 * OnWindowShown, which onCreate ties to the window's opening.
 */
#include "game/crafting/improving/item_list_window.h"

#include "game/core/windows/ui_window.h"
#include "game/crafting/benches/item_views.h"
#include "game/inventory/inventory_manager.h"

REGISTER(Corvane::Inventory::ItemListWindow)

namespace Corvane::Inventory {

UIWindow* ItemListWindow::window() const {
  return Framework::General::UI::windowOf(*this);
}

void ItemListWindow::onCreate() {
  ItemCollectionBase::onCreate();
  // Without a usable template the pool stays unset, and both list methods then return at once.
  if (auto* entry = slotTemplate ? slotTemplate->find<ItemCollectionSlotStatic>() : nullptr)
    entries_ = {*entry, container};
  if (window()) window()->OnShow.add(this, &ItemListWindow::OnWindowShown);
}

ItemListWindow::Items ItemListWindow::carried(const std::function<bool(const Thing&)>& suits) {
  Items all = InventoryManager::GetItemInventory();
  for (const auto& worn : InventoryManager::GetAllCurrentEquippableItemsInventory()) all.push_back(worn);
  // Empty places are dropped before the test, so suits always gets an existing thing.
  std::erase_if(all, [&](const auto& thing) { return !thing || !suits(*thing); });
  return all;
}

void ItemListWindow::listToChoose(const Items& things, std::function<void(Thing&)> tapped) {
  if (!entries_) return;
  entries_.giveBackAll();
  for (const auto& thing : things) {
    ItemCollectionSlotStatic& entry = entries_.get();
    entry.object().setName(thing->icon());
    entry.SetItem(thing);
    entry.Repaint();
    if (!entry.button) continue;
    // Entries are reused, so the handler of the previous thing has to go first.
    entry.button->tapped.clear();
    // The handler keeps its own copies of the reference and the callback, since it runs long after
    // this call has returned. The thing is tested again at the tap.
    entry.button->tapped.add(this, [thing, tapped] {
      if (thing) tapped(*thing);
    });
  }
}

// Goes through the entries now in use, so call it after listing and again when the choice changes.
// An entry without an item is left unmarked.
void ItemListWindow::mark(const std::function<bool(const Thing&)>& isChosen) {
  for (const auto& entry : entries_.used()) {
    const Object* frame = entry->object().child("chosen");
    if (auto* image = frame ? frame->find<Image>() : nullptr)
      image->setEnabled(entry->item() && isChosen(*entry->item()));
  }
}

void ItemListWindow::listNeeds(const Rows& needs, const std::function<uint32_t(uint32_t id)>& owned) {
  if (!entries_) return;
  entries_.giveBackAll();
  for (const auto& [kind, amount] : needs) {
    // The count comes from the caller by item ID, so each window decides which stocks it includes.
    showNeed(entries_.get(), *kind, owned(kind->ID()), amount, itemsAvailableColor, itemsNotAvailableColor);
  }
}

}  // namespace Corvane::Inventory
