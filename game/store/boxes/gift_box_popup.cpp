#include "game/store/boxes/gift_box_popup.h"

#include "game/store/catalogue/store_packs.h"
#include "game/store/item_cell.h"
#include "game/store/store.h"
#include "game/ui/popups/unasked_windows.h"

REGISTER(GiftBoxPopup)

bool GiftBoxPopup::give(Pack pack) {
  if (GiftBoxHaveBeenTaken.exists() || !Store::Instance) return false;
  Store::Instance->GiftBox(pack);
  if (!UnaskedWindows::mayOpen()) {
    GiftBoxHaveBeenTaken.set(kShown);
    return true;
  }
  GiftBoxHaveBeenTaken.set(kGiven);
  open("UI/Store/GiftBoxPopup")->find<GiftBoxPopup>()->pack = pack;
  UnaskedWindows::noteOpened();
  Active = true;
  return true;
}

void GiftBoxPopup::onStart() {
  Popup::onStart();
  itemTemplate->SetDatasContainer(*items_9, StorePacks::contents(StorePacks::config(pack).idShort).pack);
  GiftBoxHaveBeenTaken.set(kShown);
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
