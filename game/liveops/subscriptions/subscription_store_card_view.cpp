/*
 * Paints the shop's subscription cards and passes their clicks on to the purchaser, the store's
 * management page or the calendar. On each refresh a card works out one SubscriptionOffer from the
 * running subscription and its own product, and the goods, the price and the status line are all
 * painted from it, so they can't disagree. Cards repaint on changes of language and of the
 * subscription while they are enabled. The shelf decides which cards are there, and a small panel
 * below leads to the legal pages.
 */
#include "game/liveops/subscriptions/subscription_store_card_view.h"

#include <algorithm>

#include "engine/core/scene.h"
#include "engine/maths/rounding.h"
#include "engine/platform/device.h"
#include "engine/text/format.h"
#include "engine/text/strings.h"
#include "engine/widgets/label.h"
#include "engine/widgets/translation.h"
#include "game/core/game_manager.h"
#include "game/liveops/subscriptions/subscription_controller.h"
#include "game/liveops/subscriptions/subscription_popup_view.h"
#include "game/liveops/subscriptions/subscription_slots.h"
#include "game/store/catalogue/store_packs.h"
#include "game/store/payment/purchaser.h"
#include "game/store/store.h"
#include "game/ui/popups/outside_links.h"

namespace SubscriptionSystem {

REGISTER(SubscriptionStoreCardView)
REGISTER(SubscriptionShelf)
REGISTER(SubscriptionIOSTermsPrivacyPanel)

namespace {

constexpr Colour ActiveStatusColor{125 / 255.0f, 190 / 255.0f, 90 / 255.0f, 1};
constexpr Colour InactiveStatusColor{217 / 255.0f, 96 / 255.0f, 59 / 255.0f, 1};
constexpr double kSecondsOfFlight = 1;

std::string cardWords(const std::string& term) {
  return localisation().textOrTerm("Subscription/" + term);
}

// Takes the first sign that is no digit, comma, point or space, so "1 299,00 ₽" gives "₽". The
// price is searched as UTF-16, so that a sign of several UTF-8 bytes isn't cut apart. A price of
// digits alone gives an empty text.
std::string ExtractCurrencySymbol(std::string_view localizedPrice) {
  const std::u16string signs = toUtf16(localizedPrice);
  // The last two are the no-break spaces that some price formats put between groups of digits or
  // before the currency.
  const std::size_t first = signs.find_first_not_of(u"0123456789,. \u00a0\u202f");
  return first == std::u16string::npos ? "" : toUtf8(signs.substr(first, 1));
}

}  // namespace

// A gift doesn't count as paid, so every product can still be bought while one runs. A paid term
// from this store leaves only products of a longer term to buy, as a switch; the other cards offer
// to manage it instead. A term paid on the web allows neither.
SubscriptionOffer::SubscriptionOffer(const SubscriptionModel& model, const SubscriptionConfig& config) {
  const bool isPaid = model.IsActive() && !model.IsGift();
  const bool isPaidInStore = isPaid && !model.IsWebPayPurchase();
  runs = model.runs(config.ProductId);
  anotherIsPaid = isPaid && !runs;
  isSwitch = anotherIsPaid && isPaidInStore && model.ActiveTerm() < config.Term;
  canBuy = !isPaid || isSwitch;
  canManage = isPaidInStore && !isSwitch;
  // The bonus comes once for each product, so it is no longer promised after it was granted or
  // while the product runs.
  bringsBonus = !runs && !model.IsOneTimeGranted(config.ProductId);
}

// In whole units, unless that would make it look free.
std::string SubscriptionOffer::pricePerDayText(float price, std::string_view priceText, int days) {
  // The number of days must not be 0.
  const float perDay = price / static_cast<float>(days);
  // 299 for 30 days is about 9.97 and shows as 10, while 4.99 for 30 days is about 0.17, rounds to
  // 0 and so shows with its decimals.
  const int whole = halfAwayFromZero(perDay);
  const std::string sum = whole > 0 ? toText(whole) : formatNumber(perDay, "0.00");
  return sum + ExtractCurrencySymbol(priceText) + "/" + cardWords("Day");
}

// The controller is tested first because its model is read right after it.
bool SubscriptionStoreCardView::isOnShelf() const {
  return SubscriptionController::Instance &&
         (Store::sells() || SubscriptionController::Instance->model.runs(productId));
}

// A disabled card hears of no changes, so it catches up with a refresh before it starts to listen.
void SubscriptionStoreCardView::onEnable() {
  Refresh();
  localisation().changed.add(this, &SubscriptionStoreCardView::Refresh);
  SubscriptionController::OneTimeItemsGranted.add(this, &SubscriptionStoreCardView::OnOneTimeItemsGranted);
  SubscriptionController::SubscriptionPurchased.add(this, &SubscriptionStoreCardView::Refresh);
  SubscriptionController::SubscriptionStateChanged.add(this, &SubscriptionStoreCardView::Refresh);
}

// The events outlive the card, so each listener added in onEnable has to be taken off here.
void SubscriptionStoreCardView::onDisable() {
  localisation().changed.remove(this);
  SubscriptionController::OneTimeItemsGranted.remove(this);
  SubscriptionController::SubscriptionPurchased.remove(this);
  SubscriptionController::SubscriptionStateChanged.remove(this);
}

void SubscriptionStoreCardView::Refresh() {
  const SubscriptionConfig* config = SubscriptionModel::GetConfig(productId);
  // An unknown product or a missing controller leaves the card as it was last painted.
  if (!config || !SubscriptionController::Instance) return;
  const SubscriptionOffer offer(SubscriptionController::Instance->model, *config);
  packName->setTerm(StorePacks::contents(productId).namePack);
  showGoods(*config, offer);
  showPrice(*config, offer);
  UpdateInfoText(offer);
}

void SubscriptionStoreCardView::showGoods(const SubscriptionConfig& config, const SubscriptionOffer& offer) {
  dailyItemsTitleText->setText(cardWords(textOf(config.Term) + "Duration") + " • " + cardWords("DailyItemsTitle") +
                               (config.IncludesNoAds ? "\n" + cardWords("NoAds") : ""));
  categoryTemplate->fill(*categoryIcons, config.GetVisibleCategories(GameManager::Instance->Tier()));
  oneTimeBonusBlock->setActive(offer.bringsBonus);
  // The old slots go before the test below, so a card whose bonus has been granted loses them too.
  clearChildren(*onceItems);
  if (!offer.bringsBonus) return;
  // Reached only while the bonus is due, so that no items are drawn for a product that won't bring
  // them.
  for (const DR_StackItem& stack : SubscriptionController::Instance->model.GetOrCreateOneTimeItems(productId))
    instantiate(*slotTemplate, onceItems).SetItem(stack);
}

void SubscriptionStoreCardView::showPrice(const SubscriptionConfig& config, const SubscriptionOffer& offer) {
  const std::string* words = StorePacks::Instance->prices.find(productId);
  const float* price = StorePacks::Instance->prices_numbers.find(productId);
  buyButton->setActive(offer.canBuy && Store::sells());
  manageButton->setActive(offer.canManage && !outsideLinks().manageSubscriptions.empty());
  // On a switch the word takes the place of the price. Without a known price the label is left
  // empty.
  priceText->setText(offer.isSwitch ? cardWords("Switch") : words ? *words : "");

  const bool runsByWeb = offer.runs && SubscriptionController::Instance->model.IsWebPayPurchase();
  // Needs both the price as text, for its currency, and as a number, for the division. A term that
  // was paid on the web has nothing to do with the store's price, so it shows none.
  const bool showsPerDay = words && price && Store::sells() && !runsByWeb;
  pricePerDayText->setText(showsPerDay ? SubscriptionOffer::pricePerDayText(*price, *words, config.days()) : "");
}

// The line is hidden when nothing paid runs and this product doesn't run either. While another
// product is paid for, it says that this one is unavailable.
void SubscriptionStoreCardView::UpdateInfoText(const SubscriptionOffer& offer) {
  const SubscriptionModel& model = SubscriptionController::Instance->model;
  // These aren't renewed by the store, so the days left are shown instead of a plain "active".
  const bool endsByItself = model.IsGift() || model.IsWebPayPurchase();
  infoText->object().setActive(offer.runs || offer.anotherIsPaid);
  infoText->setColour(offer.runs ? ActiveStatusColor : InactiveStatusColor);
  infoText->setText(!offer.runs    ? cardWords("Unavailable")
                    : endsByItself ? formatText(cardWords("DaysLeft"), model.RemainingDays())
                                   : cardWords("Active"));
}

void SubscriptionStoreCardView::OnBuyClicked() {
  Purchaser::Instance->BuyPack(productId);
}

void SubscriptionStoreCardView::OnManageClicked() {
  openLink(outsideLinks().manageSubscriptions);
}

void SubscriptionStoreCardView::OnCalendarClicked() {
  SubscriptionPopupView::Find().Show(productId);
}

// The icons fly from the slots as they stand, so this has to come before any refresh that finds
// the bonus granted and clears them.
void SubscriptionStoreCardView::OnOneTimeItemsGranted(const std::string& grantedId, const Stacks&) {
  if (grantedId != productId) return;
  for (const auto* slot : onceItems->findAllBelow<SubscriptionOnceItemSlotUI>()) slot->fly();
  Store::Instance->RefreshGoldText();
  Store::Instance->RefreshReanimatorText();
  start(showCalendarAfterFlight());
}

// Waits for the icons to land, so that the calendar doesn't cover their flight.
Routine SubscriptionStoreCardView::showCalendarAfterFlight() {
  co_await realSeconds(kSecondsOfFlight);
  OnCalendarClicked();
}

// One card to show is enough to keep the page. The test is the same as in onEnable, so a page with
// goods has a card switched on.
bool SubscriptionShelf::hasGoods() const {
  return std::ranges::any_of(cards, [](const SubscriptionStoreCardView* card) { return card->isOnShelf(); });
}

void SubscriptionShelf::onEnable() {
  for (SubscriptionStoreCardView* card : cards) card->object().setActive(card->isOnShelf());
}

void SubscriptionIOSTermsPrivacyPanel::onEnable() {
  privacyButton->setActive(!outsideLinks().privacyPolicy.empty());
  termsButton->setActive(!outsideLinks().termsOfUse.empty());
}

void SubscriptionIOSTermsPrivacyPanel::OnClickPrivacyPolicy() {
  openLink(outsideLinks().privacyPolicy);
}

void SubscriptionIOSTermsPrivacyPanel::OnClickTermsOfUse() {
  openLink(outsideLinks().termsOfUse);
}

}  // namespace SubscriptionSystem
