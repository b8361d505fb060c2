/*
 * Mails a welcome pack once and then shows its contents once, with the progress kept in a stored
 * number. give mails the pack and stores kGiven, and show moves on to kShown before it opens the
 * popup.
 */
#include "game/store/boxes/gift_box_popup.h"

#include "engine/core/scene.h"
#include "game/quests/windows/quest_herald.h"
#include "game/store/catalogue/store_packs.h"
#include "game/store/item_cell.h"
#include "game/store/store.h"
#include "game/ui/popups/unasked_windows.h"

REGISTER(GiftBoxPopup)

bool GiftBoxPopup::give(Pack pack) {
  if (!Store::Instance) return false;
  const bool isNew = !GiftBoxHaveBeenTaken.exists();
  if (isNew) {
    Store::Instance->GiftBox(pack);
    GiftBoxHaveBeenTaken.set(kGiven);
  }
  if (GiftBoxHaveBeenTaken.get() == kGiven) QuestHerald::whenQuiet(scenes().active(), [pack] { show(pack); });
  return isNew;
}

void GiftBoxPopup::show(Pack pack) {
  // Several calls of give can each have a popup waiting; the first one shown moves the number on,
  // and the others stop here.
  if (GiftBoxHaveBeenTaken.get() != kGiven) return;
  GiftBoxHaveBeenTaken.set(kShown);
  // onStart lists the contents of this pack, so it has to be set before that runs.
  open("UI/Store/GiftBoxPopup")->find<GiftBoxPopup>()->pack = pack;
  UnaskedWindows::noteOpened();
  Active = true;
}

void GiftBoxPopup::onStart() {
  Popup::onStart();
  itemTemplate->SetDatasContainer(*items_9, StorePacks::contents(StorePacks::config(pack).idShort).pack);
}

void GiftBoxPopup::OnClickTake() {
  if (isClosing()) return;
  Store::Instance->OpenMailBoxWindow();
  ClosePopup();
}

void GiftBoxPopup::onDestroy() {
  Popup::onDestroy();
  Active = false;
}
