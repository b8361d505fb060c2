/*
 * Fills the shop's page with cards each time it is enabled. Normally there is one card for each
 * active offer, showing the pack last shown for it; with offerViewAllInStore set, there is one for
 * each distinct pack on the offers' ladders. Both ways end in addCard, which picks the template.
 * Cards are later hidden, not removed, and onFrame watches for the moment when none is left
 * active.
 */
#include "game/store/offers/offers_page.h"

#include <algorithm>

#include "engine/core/scene.h"
#include "game/core/game_clock.h"
#include "game/store/catalogue/store_packs.h"
#include "game/store/offers/offer.h"
#include "game/store/offers/offer_cards.h"
#include "game/store/offers/offer_controller.h"
#include "game/ui/popups/gift_for_social_popup.h"
#include "game/ui/popups/outside_links.h"

REGISTER(OffersPage)

namespace {

constexpr Pack kAlsoViewed[] = {Pack::pack_120_1, Pack::pack_157_1, Pack::pack_158_1, Pack::pack_165_1,
                                Pack::pack_166_1};

bool hasSocialCard() {
  // The card goes a day before the stored end: with an end at 200000 seconds it shows while the
  // date is below 113600.
  const bool isRunning = currentDate() < int64_t{GiftForSocialPopup::TimeOfEndCooldown.get()} - kSecondsInDay;
  return !outsideLinks().facebook.empty() &&
         (OfferController::Instance->offerViewAllInStore || (isRunning && !LinkToSocial::hasOpenedMainPage()));
}

}  // namespace

bool OffersPage::hasGoods() const {
  const OfferController& offers = *OfferController::Instance;
  // Has to cover the same cases as onEnable, or the page could be offered with no cards on it.
  return offers.offerViewAllInStore || hasSocialCard() || !offers.GetActiveOffers().empty();
}

void OffersPage::onEnable() {
  clearChildren(*cards);
  if (hasSocialCard()) instantiate(*giftSocialPreviewTemplate, cards);
  OfferController::Instance->offerViewAllInStore ? SetActiveAllOfferCategoryAndPacks()
                                                 : SetActiveOfferCategoryAndPacks();
}

void OffersPage::SetActiveOfferCategoryAndPacks() {
  for (Offer* offer : OfferController::Instance->GetActiveOffers())
    addCard(StorePacks::config(offer->state.lastPackShown), offer);
}

void OffersPage::onFrame() {
  // Looks at whether cards are active, since hidden ones are still children. With no children at
  // all the message shows too.
  noOffers->setActive(std::ranges::none_of(cards->children(), &Object::active));
}

void OffersPage::SetActiveAllOfferCategoryAndPacks() {
  std::vector<Pack> packs(std::begin(kAlsoViewed), std::end(kAlsoViewed));
  for (const Offer& offer : OfferController::Instance->AllOffers()) {
    for (const OfferType type : membersOf<OfferType>()) {
      for (const OffersTier& rung : offer.ladder(type)) {
        // Several rungs can hold the same pack, which gets one card, in the place where it was
        // first met.
        if (std::ranges::count(packs, rung.packs) == 0) packs.push_back(rung.packs);
      }
    }
  }
  for (const Pack pack : packs) addCard(StorePacks::config(pack), nullptr);
}

void OffersPage::addCard(const PackConfig& config, Offer* offer) {
  const bool isOneThing = StorePacks::contents(config.idShort).pack.size() == 1;
  // The number of things decides first: a gift of a single thing gets the item or promo card, not
  // the gift one.
  OfferPreview& kind = isOneThing ? *(config.isPromo ? offerPromoPreviewTemplate : offerItemPreviewTemplate)
                                  : *(config.isGift ? offerGiftPreviewTemplate : offerPackPreviewTemplate);
  OfferPreview& card = instantiate(kind, cards);
  card.currentOffer = offer;
  card.show(config.idShort);
}

void OffersPage::hideCardsOf(Pack pack) {
  for (OfferPreview* card : cards->findAllBelow<OfferPreview>()) {
    if (card->config().pack == pack) card->object().setActive(false);
  }
}
