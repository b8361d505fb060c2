/*
 * Shows one pack's price and contents and sells it through Purchaser; the window stays open when
 * BuyPack answers false.
 */
#include "game/store/shop/store_box.h"

#include "engine/core/scene.h"
#include "engine/widgets/image.h"
#include "game/store/catalogue/store_packs.h"
#include "game/store/item_cell.h"
#include "game/store/offers/offer_controller.h"
#include "game/store/payment/purchaser.h"
#include "game/store/shop/price_tag.h"

REGISTER(StoreBox)

void StoreBox::FillInfo(const std::string& packID, const std::string& icon) {
  open(packID);
  // The caller's icon replaces the one that open has just taken from the pack's data, so this has
  // to come second.
  packIcon->setSprite(icon);
  price->show(StorePacks::config(longIdOf(ID)));
  clearChildren(*slots);
  slotTemplate->SetDatasContainer(*slots, data().pack);
}

void StoreBox::OnBuy() {
  const PackConfig& config = StorePacks::config(longIdOf(ID));
  if (config.isOffer) OfferController::LastOfferWasBoughtFrom.set("store");
  if (Purchaser::Instance->BuyPack(config.pack)) Close();
}
