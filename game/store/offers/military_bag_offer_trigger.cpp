/*
 * Shows one offer, named by content, when the hero walks in, unless that offer is already for sale
 * in the shop.
 */
#include "game/store/offers/military_bag_offer_trigger.h"

#include "engine/core/log.h"
#include "game/store/offers/offer.h"
#include "game/store/offers/offer_controller.h"

REGISTER(MilitaryBagOfferTrigger)

void MilitaryBagOfferTrigger::heroEntered() {
  // The first entry is used up even if no offer gets shown.
  if (!std::exchange(hasTriggered, true) || !showOnceOnly) ShowOfferByTrigger();
}

void MilitaryBagOfferTrigger::ShowOfferByTrigger() {
  OfferController* offers = OfferController::Instance;
  if (!offers) return logError("OfferController.Instance is null!");
  if (offerToShow.id.empty()) return logError("OfferToShow ID is not set!");
  if (offers->AllOffers().empty()) return logError("No offers found!");

  // "MilitaryBag/first visit" becomes "MilitaryBag"; without a slash find gives npos, and the
  // whole id is kept.
  const std::string id = offerToShow.id.substr(0, offerToShow.id.find('/'));
  Offer* offer = offers->GetOfferByID(id);
  if (!offer) return logError("Offer '{}' not found!", id);
  if (offer->CanBeBought())
    return logWarning("[OfferTrigger] Offer '{}' is already active in the store. Skipping trigger show.", id);
  // The controller may decline without a word, so a grown count is the proof of a show.
  const int showsBefore = offer->CountShow();
  offers->ShowOfferByTrigger(*offer);
  if (offer->CountShow() > showsBefore) logInfo("[OfferTrigger] Offer '{}' triggered and shown!", id);
}
