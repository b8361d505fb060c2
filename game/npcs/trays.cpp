/*
 * Returns what lies in a window's trays to the bag, or by mail. onStart does so for things saved
 * earlier, and handBack each time that the window hides.
 */
#include "game/npcs/trays.h"

#include "engine/core/scene.h"
#include "game/core/game_manager.h"
#include "game/core/saving/saved_game.h"
#include "game/core/windows/ui_window.h"
#include "game/inventory/collections/item_collection_base.h"
#include "game/inventory/collections/object_saver_loader.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/items/item_record.h"
#include "game/store/store_mail_box.h"

REGISTER(Corvane::Inventory::Trays)

namespace Corvane::Inventory {

namespace {

void handBackFrom(ItemCollectionBase& tray) {
  for (const auto& item : tray.AllItems()) {
    SavedGame::askForSave();
    // The bag of the dead is not saved.
    const bool fits = !GameManager::DoRestartHeroAfterDeath() && InventoryManager::CanAddItem(*item);
    // An item that the bag refuses after all goes on to the mail below.
    if (fits && InventoryManager::AddItemAndRemove(item)) continue;

    auto* mail = findFirst<StoreMailBox>(Inactive::Include);
    // Without a mailbox the item stays in its tray.
    if (!mail) continue;
    mail->sendBack(ItemRecord::of(item, 0));
    tray.RemoveUnits(*item, item->currentStackSize);
  }
}

}  // namespace

std::vector<ItemCollectionBase*> Trays::all() const {
  std::vector<ItemCollectionBase*> trays;
  for (const auto* loader : object().findAllBelow<ObjectSaverLoader>(Inactive::Include))
    trays.push_back(loader->object().find<ItemCollectionBase>());
  return trays;
}

// What is inside a window starts only when that is first opened, which may be days later.
void Trays::onStart() {
  Framework::General::UI::windowOf(*this)->OnHide.add(this, &Trays::handBack);
  for (ItemCollectionBase* tray : all()) {
    ObjectSaverLoader& loader = *tray->object().find<ObjectSaverLoader>();
    // A tray that already holds something is not loaded over.
    if (tray->isEmpty()) loader.Load();
    handBackFrom(*tray);
    // Saved after the handing back, so that the next start does not load the returned things a
    // second time.
    loader.Save(false);
  }
}

void Trays::handBack() {
  for (ItemCollectionBase* tray : all()) handBackFrom(*tray);
}

}  // namespace Corvane::Inventory
