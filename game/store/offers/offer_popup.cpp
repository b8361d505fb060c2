/*
 * Opens the popup for the pack that an offer has last shown. OfferPopupBase::open chooses the
 * prefab, sets the offer and its config, and then calls the virtual fill, which relies on both.
 * Offer::Show must have run before, as the pack, its type and the mark of the last chance are read
 * from the state. A timer or a click closes the popup; a last chance in OfferPopup has no timer.
 */
#include "game/store/offers/offer_popup.h"

#include "engine/core/run.h"
#include "engine/text/format.h"
#include "engine/text/strings.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "engine/widgets/translation.h"
#include "game/core/clock_texts.h"
#include "game/store/catalogue/store_packs.h"
#include "game/store/item_cell.h"
#include "game/store/offers/offer.h"
#include "game/store/offers/offer_controller.h"
#include "game/store/offers/promotion.h"
#include "game/store/payment/purchaser.h"
#include "game/store/shop/price_tag.h"
#include "game/store/store.h"

REGISTER(OfferPopupBase)
REGISTER(OfferPopup)
REGISTER(OfferPromoPopup)

namespace {

constexpr const char* OFFER_MESSAGE_LOCALIZATION_FORMAT = "Store/Offers/{0}_Message";
constexpr int kBlinks = 6;
constexpr float kHalfABlink = 0.25f, kPalest = 0.3f;

}  // namespace

void OfferPopupBase::open(Offer& offer) {
  const PackConfig& config = StorePacks::config(offer.state.lastPackShown);
  Object& object = *Popup::open(config.isPromo ? "UI/Store/OfferPromoPopup" : "UI/Store/OfferPopup");
  object.setName(replaced(object.name(), "(Clone)", "_" + config.idLong + "_" + textOf(offer.state.lastTypeShown)));
  // With two open, closing one leaves a count of 1, so Active stays true.
  Active = ++openPopups_ > 0;

  OfferPopupBase& popup = *object.find<OfferPopupBase>();
  popup.currentOffer = &offer;
  popup.packConfig = &config;
  popup.localizeHeader->setTerm(StorePacks::contents(config.idShort).namePack);
  popup.fill();
}

void OfferPopupBase::onDestroy() {
  Popup::onDestroy();
  // A popup without an offer was not counted by open, so it must not lower the count.
  if (currentOffer) Active = --openPopups_ > 0;
}

void OfferPopup::fill() {
  characterPicture->setSprite(dice().pick(pictures.at(textOf(currentOffer->iconType))));
  // MilitaryBag gives "Store/Offers/MilitaryBag_Message".
  localizeMessage->setTerm(formatText(OFFER_MESSAGE_LOCALIZATION_FORMAT, currentOffer->idOffer));
  itemTemplate->SetDatasContainer(*itemsContainer, StorePacks::contents(packConfig->idShort).pack);
  price->show(*packConfig);
  showFullPrice();

  const bool isLastChance = currentOffer->state.lastChanceShown;
  _timerPanel->setActive(!isLastChance);
  lastChance->object().setActive(isLastChance);
  // In a last chance the stay is already over, so BeginTimer would close the popup at once.
  start(isLastChance ? BlinkText() : BeginTimer());
}

void OfferPopup::showFullPrice() {
  const int discount = packConfig->discountPercent;
  // A discount of 100 would make the division below one by 0.
  const bool isReduced = !packConfig->isPriceGold && discount > 0 && discount < 100;
  fullPrice->object().parent()->setActive(isReduced);
  if (!isReduced) return;
  const float reduced = StorePacks::Instance->prices_numbers.at(packConfig->idLong);
  // A price of 7.50 at 25 percent off gives 750 / 75, shown as "10,00".
  fullPrice->setText(replaced(formatText("{0:N2}", reduced * 100 / static_cast<float>(100 - discount)), ".", ","));
}

Routine OfferPopup::BeginTimer() {
  for (int left; (left = currentOffer->secondsLeftInShop()) >= 1; co_await realSeconds(1))
    _timer->setText(hoursText(left));
  ClosePopup();
}

Routine OfferPopup::BlinkText() {
  // Six blinks of half a second take 3 seconds. The alpha is 1 at the start, 0.3 after 0.25
  // seconds and 1 again after 0.5.
  for (float passed = 0; passed < kBlinks * 2 * kHalfABlink; passed += time().realDelta()) {
    lastChance->setAlpha(mix(1, kPalest, pingPong(passed / kHalfABlink, 1)));
    co_await nextFrame();
  }
  lastChance->setAlpha(1);
}

void OfferPopup::OnClickToShop() {
  // A second click during the closing would buy again.
  if (isClosing()) return;
  if (packConfig->isPriceGold) {
    // A purchase that fails leaves the popup open for another try.
    if (!Store::Instance->BuyPackForGold(packConfig->idShort, object(), true, true)) return;
  } else {
    OfferController::LastOfferWasBoughtFrom.set("popup");
    Purchaser::Instance->BuyPack(packConfig->pack);
  }
  ClosePopup();
}

void OfferPromoPopup::fill() {
  localizeMessage->setTerm(currentOffer->keyLocalizeMessage);
  start(BeginTimer());
}

Routine OfferPromoPopup::BeginTimer() {
  // Waits the whole length from the opening, not what is left of the stay.
  co_await realSeconds(currentOffer->maxTimeLifeInShop);
  ClosePopup();
}

void OfferPromoPopup::OnOpenPromo() {
  if (isClosing()) return;
  Promotion::take(*packConfig, "popup");
  ClosePopup();
}
