/*
 * Picks the offer that the player gets to see and brings its popup. The entry points filter the
 * offers through TryActivateOffers, which stops at the first that TryActiveOffer accepts;
 * Offer::Show records it, and a routine opens the popup after a short wait for prices, once the
 * scene is quiet. ShowOfferByTrigger skips the choice but shares the last steps. Initialize must
 * run first, since it loads the saved states on which the choice rests. Apart from this, onFrame
 * fades the background that the popups share.
 */
#include "game/store/offers/offer_controller.h"

#include <algorithm>

#include "engine/core/calendar.h"
#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "engine/widgets/canvas.h"
#include "engine/widgets/image.h"
#include "engine/widgets/widget_group.h"
#include "game/core/game_manager.h"
#include "game/quests/windows/quest_herald.h"
#include "game/store/catalogue/store_packs.h"
#include "game/store/offers/offer.h"
#include "game/store/offers/offer_popup.h"
#include "game/store/offers/offer_tiers.h"
#include "game/store/offers/promotion.h"
#include "game/store/payment/purchaser.h"
#include "game/store/store.h"
#include "game/ui/popups/unasked_windows.h"

REGISTER(OfferController)

namespace {

constexpr float kFadePerSecond = 4;
constexpr const char* kOwnCanvas = "Popups";
constexpr int kOrderOfOwnCanvas = 70;

constexpr StoredValue<bool> kViewAllOffers{"OfferViewAllInStore"};
constexpr StoredValue<bool> IsLastChanceMigrationDone{"LAST_CHANCE_MIGRATION_DONE_KEY"};
constexpr double kHoursBetweenOffersAfterBuying = 120;
constexpr double kSecondsBetweenLooksAtPurchases = 0.5;
constexpr double kLongestWaitForPrices = 3;

// Nobody is tempted with what he couldn't have.
bool canBeHad(Pack pack) {
  const PackConfig* config = StorePacks::Instance->storePacksConfig->find(textOf(pack));
  if (!config || !StorePacks::Instance->packs.contains(config->idShort)) return false;
  return config->isPromo ? Promotion::hasLink() : !config->costsMoney() || Store::sells();
}

// At a price of 50 gold, having 50 is not enough. Packs that aren't priced in gold pass.
bool canPayNow(Pack pack) {
  const PackConfig& config = StorePacks::config(pack);
  // As in the shop, his last coin stays with him.
  return !config.isPriceGold ||
         GameManager::Instance->gold() > static_cast<float>(StorePacks::contents(config.idShort).gold);
}

template <OffersCondition::Condition condition>
bool hasCondition(const Offer& offer) {
  return offer.condition == condition;
}

bool anyOffer(const Offer&) {
  return true;
}

}  // namespace

Object& OfferController::popupParent() {
  if (Instance && Instance->transformParent) return *Instance->transformParent;
  if (Object* canvas = findObject(kOwnCanvas)) return *canvas;
  Object& canvas = createObject(kOwnCanvas);
  canvas.add<Canvas>().setOrder(kOrderOfOwnCanvas);
  return canvas;
}

void OfferController::onFrame() {
  const float wanted = CountActivePopup >= 1 ? 1 : 0;
  // Nothing below runs once the fade has arrived, so StartEventsQuests is called once when it gets
  // back to 0, not in every frame.
  if (dimmed_ == wanted || !backgroundOfferParent) return;
  dimmed_ = moveTowards(dimmed_, wanted, kFadePerSecond * time().realDelta());
  backgroundOfferParent->setEnabled(dimmed_ > 0);
  backgroundOfferParent->object().find<WidgetGroup>()->setOpacity(dimmed_);
  if (dimmed_ == 0 && GameManager::Instance) GameManager::Instance->StartEventsQuests();
}

void OfferController::Initialize() {
  if (Instance) return;
  Instance = this;
  for (Offer& offer : AllOffers()) offer.LoadFromPP();
  offerViewAllInStore = kViewAllOffers.get();
  // Removed once read, so the setting holds for one run.
  kViewAllOffers.remove();
  ApplyLastChanceMigrationIfNeeded();
}

// An older saved game can hold many offers that have run out. Only the latest gets its last chance.
void OfferController::ApplyLastChanceMigrationIfNeeded() {
  std::vector<Offer*> expired;
  for (Offer& offer : AllOffers()) {
    if (offer.IsWaitingForLastChance()) expired.push_back(&offer);
  }
  // With fewer than two the mark isn't set, so the search is repeated at the next start.
  if (IsLastChanceMigrationDone.get() || expired.size() < 2) return;
  // Of -500, -20 and -3000 seconds left, -20 is the largest: that offer comes off the list and
  // keeps its last chance.
  expired.erase(std::ranges::max_element(expired, {}, &Offer::secondsLeftInShop));
  for (Offer* offer : expired) {
    offer->state.lastChanceShown = true;
    offer->SaveToPP();
  }
  IsLastChanceMigrationDone.set(true);
}

bool OfferController::ActivateOffersOnEnterGlobalMap() {
  // mayOpen is asked first, so that a refusal doesn't use up the condition of an offer.
  if (!UnaskedWindows::mayOpen() || !TryActivateOffers(&anyOffer)) return false;
  start(TryActiveOffersAfterBought());
  return true;
}

// Who buys the offer while he is still on the map is shown the next.
Routine OfferController::TryActiveOffersAfterBought() {
  const int purchases = Store::PurchasersCountHaveBought.get();
  const SceneName scene = GameManager::GetActiveSceneName();
  do {
    co_await seconds(kSecondsBetweenLooksAtPurchases);
    // Looked at before the count, so a purchase followed by leaving the map brings nothing.
    if (GameManager::GetActiveSceneName() != scene) co_return;
  } while (Store::PurchasersCountHaveBought.get() == purchases);
  // Goes straight to TryActivateOffers, so no second watch begins: one further offer for each
  // entry.
  TryActivateOffers(&anyOffer);
}

bool OfferController::ActivateOffersOnEnterHome() {
  return TryActivateOffers(&hasCondition<OffersCondition::Condition::Unshackled>);
}

void OfferController::CheckNeedShowOfferAfterBuy() {
  if (!std::exchange(flagBuyInStore, false)) return;
  const DateTime last = OffersCondition::DateTimeLastOfferAfterPurchase.get().value_or(DateTime());
  if ((trustedUtcNow() - last).totalHours() <= kHoursBetweenOffersAfterBuying) return;
  // Written before the attempt, so the 120 hours begin even when no offer fits.
  OffersCondition::DateTimeLastOfferAfterPurchase.set(trustedUtcNow());
  OffersCondition::ChargeUnbreakable.set(1);
  TryActivateOffers(&hasCondition<OffersCondition::Condition::Unbreakable>);
}

bool OfferController::TryActivateOffers(Filter isMeant) {
  std::vector<Offer*> offers;
  for (Offer& offer : AllOffers()) {
    if (isMeant(offer)) offers.push_back(&offer);
  }
  // With last chances starred, A, B*, C, D* become B*, D*, A, C: the order of the config still
  // holds within both parts.
  std::ranges::stable_partition(offers, &Offer::IsWaitingForLastChance);

  const OfferType type = Store::IsPayingPlayer() ? OfferType::progressive : OfferType::conversion;
  const int tier = Store::IsPayingPlayer() ? ReCalculateProgressiveTier() : GetTierLvlConversion(AllOffers());
  for (Offer* offer : offers) {
    // A paying player is offered just those that belong to a group, even among the last chances.
    if (type == OfferType::progressive && offer->groupProgressive.empty()) continue;
    // A gift has been recorded as shown by now but gets no popup, so the answer is false although
    // the search ends.
    if (TryActiveOffer(*offer, tier, type)) return !StorePacks::config(offer->state.lastPackShown).isGift;
  }
  return false;
}

bool OfferController::TryActiveOffer(Offer& offer, int tier, OfferType type) {
  // The last chance repeats the pack that he saw, even if his tier has changed since.
  const Pack pack = offer.IsWaitingForLastChance() ? offer.state.lastPackShown : offer.GetSuitablePack(tier, type);
  // CanBeShow must stay last: asking it uses up the condition, which would be wasted on a pack
  // that he can't have.
  if (!canBeHad(pack) || !canPayNow(pack) || !offer.CanBeShow(tier, type)) return false;
  offer.Show(pack, type);
  start(ShowOfferPopupRoutine(offer));
  return true;
}

int OfferController::ReCalculateProgressiveTier() {
  const int tier = CalculateLvlProgressiveTier(Store::TotalAmountPaid.get());
  for (const Offer& offer : AllOffers()) {
    // Replaces the step up that Offer::Buy made: with 5 dollars paid, the groups are put at tier
    // 4.
    if (!offer.tiersProgress.empty() && !offer.groupProgressive.empty())
      SetTierProgressiveGroup(offer.groupProgressive, tier);
  }
  return tier;
}

void OfferController::ShowOfferByTrigger(Offer& offer) {
  const OfferType type = offer.tiersConvert.empty() ? OfferType::progressive : OfferType::conversion;
  if (offer.ladder(type).empty()) return logError("ShowOfferByTrigger: Offer {} has no tiers!", offer.idOffer);
  const int tier = type == OfferType::conversion ? GetTierLvlConversion(AllOffers()) : ReCalculateProgressiveTier();
  const Pack pack = offer.GetSuitablePack(tier, type);
  if (!canBeHad(pack)) return;
  // canPayNow isn't asked before this, so a pack too dear for him still enters the shop; the
  // routine then leaves out the popup.
  offer.Show(pack, type);
  start(ShowOfferPopupRoutine(offer));
}

Routine OfferController::ShowOfferPopupRoutine(Offer& offer) {
  // It does not follow him into the next place. The shop has it for as long as it lasts.
  const Ref<Scene> place = &scenes().active();
  const double begun = time().realNow();
  while (!Purchaser::Instance->updatePrices && time().realNow() - begun < kLongestWaitForPrices) co_await nextFrame();
  if (!place || StorePacks::config(offer.state.lastPackShown).isGift) co_return;
  // The offer is a reference into config->offers, so that vector must not grow or be replaced
  // while a popup waits.
  QuestHerald::whenQuiet(*place, [&offer, bought = offer.CountBought()] {
    // Meanwhile it lay in the shop, where he may have found it.
    if (offer.CountBought() != bought || !canPayNow(offer.state.lastPackShown)) return;
    UnaskedWindows::noteOpened();
    OfferPopupBase::open(offer);
  });
}

std::span<Offer> OfferController::AllOffers() const {
  return config ? std::span(config->offers) : std::span<Offer>();
}

std::vector<Offer*> OfferController::GetActiveOffers() const {
  std::vector<Offer*> active;
  for (Offer& offer : AllOffers()) {
    // canPayNow is left out, so the shop also lists what he can't afford yet.
    if (offer.CanBeBought() && canBeHad(offer.state.lastPackShown)) active.push_back(&offer);
  }
  return active;
}

Offer* OfferController::GetOfferWithLastShownPack(Pack pack) const {
  for (Offer& offer : AllOffers()) {
    // The first in the order of the config wins, whether or not it is in the shop. Pack::_unknown
    // matches an offer that hasn't been shown yet.
    if (offer.state.lastPackShown == pack) return &offer;
  }
  return nullptr;
}

Offer* OfferController::GetOfferByID(const std::string& idOffer) const {
  const std::span<Offer> offers = AllOffers();
  const auto found = std::ranges::find(offers, idOffer, &Offer::idOffer);
  return found == offers.end() ? nullptr : &*found;
}

Offer* OfferController::GetOfferByID(Pack pack) const {
  // Finds an offer whose id is spelled like the pack.
  return GetOfferByID(textOf(pack));
}
