/*
 * Handles the buttons of the shop's cards, each kind of card adding its way of buying to what
 * PackCard shows. Gold purchases go to Store, purchases for money to Purchaser, and goods in
 * several sizes or in boxes first open a window of StoreCore. Paths that lead to money or to a
 * window call noteViewed() beforehand, so that Store knows which pack the player was looking at.
 */
#include "game/store/shop/goods_cards.h"

#include <algorithm>

#include "game/core/if_present.h"
#include "game/store/catalogue/store_packs.h"
#include "game/store/payment/purchaser.h"
#include "game/store/shop/store_box.h"
#include "game/store/shop/store_multiple_box.h"
#include "game/store/shop/store_panels.h"
#include "game/store/store.h"
#include "game/store/store_events.h"

REGISTER(StoreItemForGold)
REGISTER(StoreItemForMoney)
REGISTER(StoreItemMultiple)
REGISTER(StoreItemPreview)
REGISTER(StoreBoxPreview)

void StoreItemForGold::BuyWithGold() {
  Store::Instance->BuyPackForGold(packID(), object(), false, false);
}

bool StoreItemForMoney::isOfUse(const std::string& idShort) const {
  // Days already paid for keep the card of use even when nothing can be bought for money, or the
  // player couldn't begin them.
  return PackCard::isOfUse(idShort) || Store::ExperienceDays.get(idShort) > 0;
}

void StoreItemForMoney::FillInfo() {
  PackCard::FillInfo();
  // The days can change while the card is on screen, and the buttons have to follow.
  listen(StoreEvents::kExperienceDaysChanged + packID(), [this] { SwitchButtons(); });
  SwitchButtons();
}

void StoreItemForMoney::SwitchButtons() {
  const bool hasDays = Store::ExperienceDays.get(packID()) > 0;
  buyButton->setActive(!hasDays);
  applyButton->setActive(hasDays);
}

void StoreItemForMoney::BuyWithMoney() {
  noteViewed();
  Purchaser::Instance->BuyPack(config().pack);
}

void StoreItemForMoney::ApplyXP() {
  Store::Instance->AddXP(Store::ExperienceDays.get(packID()));
  Store::ExperienceDays.set(packID(), 0);
  // Saved after both changes, so that the save has the days as begun and no longer as waiting.
  Store::Instance->Save();
  SwitchButtons();
}

void StoreItemMultiple::BuyWithMoney() {
  noteViewed();
  StoreCore::Instance->storeMultipleBoxBuy->FillInfoItems(StorePacks::Instance->formOf(packID()));
}

void StoreItemMultiple::ShowContents() {
  noteViewed();
  StoreCore::Instance->storeMultipleBox->FillInfo(StorePacks::Instance->formOf(packID()));
}

void StoreItemPreview::Buy() {
  const PackForm packForm = StorePacks::Instance->formOf(packID());
  // The currency is looked at before the form: a pack for gold is bought outright, whether or not
  // it belongs to a family of sizes.
  if (config().isPriceGold) {
    Store::Instance->BuyPackForGold(packID(), object(), false, false);
  } else if (packForm == PackForm::normal) {
    BuyWithMoney();
  } else {
    noteViewed();
    StoreCore::Instance->storeMultipleBoxBuy->FillInfoItems(packForm);
  }
}

void StoreBoxPreview::FillInfo() {
  PackCard::FillInfo();
  // The tag depends on the list set on this card, not on the catalogue.
  setShown(new_tag, std::ranges::count(newPacks, packID()) > 0);
}

void StoreBoxPreview::OpenBox() {
  noteViewed();
  StoreCore::Instance->storeBox->FillInfo(packID(), data().icon);
}
