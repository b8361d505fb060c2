/*
 * Drives the cards of offers in the shop. A card with a currentOffer counts down from its start
 * and then calls expire, which hides it and, for a gift, first clears the flag that the gift
 * waits. Depending on the kind of card, its button buys at once, opens a window or takes the
 * promotion.
 */
#include "game/store/offers/offer_cards.h"

#include "engine/core/run.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "game/core/clock_texts.h"
#include "game/core/if_present.h"
#include "game/store/boxes/gift_loot_box.h"
#include "game/store/catalogue/store_packs.h"
#include "game/store/offers/offer.h"
#include "game/store/offers/offer_controller.h"
#include "game/store/offers/promotion.h"
#include "game/store/payment/purchaser.h"
#include "game/store/shop/store_box.h"
#include "game/store/shop/store_panels.h"
#include "game/store/store.h"
#include "game/store/store_events.h"

REGISTER(OfferPreview)
REGISTER(OfferItemPreview)
REGISTER(OfferPackPreview)
REGISTER(OfferGiftPreview)
REGISTER(OfferPromoPreview)

void OfferPreview::onStart() {
  if (itemTimeLeft) itemTimeLeft->object().parent()->setActive(currentOffer);
  if (currentOffer) start(BeginTimer());
}

Routine OfferPreview::BeginTimer() {
  // Asks the offer again at each step instead of counting by itself, so a stay that was restarted
  // meanwhile lengthens the countdown.
  for (int left; (left = currentOffer->secondsLeftInShop()) >= 1; co_await realSeconds(1))
    showText(itemTimeLeft, hoursText(left));
  expire();
}

void OfferItemPreview::Buy() {
  if (config().isPriceGold) {
    Store::Instance->BuyPackForGold(packID(), object(), true, false);
  } else {
    // Written before the purchase begins, so the source is already noted while it runs.
    OfferController::LastOfferWasBoughtFrom.set("store");
    Purchaser::Instance->BuyPack(config().pack);
  }
}

void OfferPackPreview::FillInfo() {
  OfferPreview::FillInfo();
  packIcon->setSprite(dice().pick(StorePacks::Instance->offerIcons));
}

void OfferPackPreview::OpenBox() {
  // Hands on the picture picked in FillInfo, as a new pick could differ from the card.
  StoreCore::Instance->storeBox->FillInfo(packID(), packIcon->sprite());
}

void OfferGiftPreview::FillInfo() {
  OfferPreview::FillInfo();
  // The gift is opened in giftLootBox, so the card learns by the event that it is gone.
  listen(StoreEvents::kGiftTaken + packID(), [this] { hide(); });
}

void OfferGiftPreview::expire() {
  Store::GiftWaits.set(config().idLong, false);
  hide();
}

void OfferGiftPreview::OpenBox() {
  StoreCore::Instance->giftLootBox->FillInfo(packID());
}

void OfferPromoPreview::OpenBox() {
  Promotion::take(config(), "store");
  hide();
}
