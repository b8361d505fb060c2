/*
 * Derives where an offer stands from two saved times, when it was added to the shop and when it
 * was last bought, and from the lengths in its config; the status itself is not stored. Show
 * starts a stay or spends the last chance, Buy ends the stay, and both save the state at once.
 * LoadFromPP has to come before them, as it replaces the state and repairs times that lie ahead of
 * the clock.
 */
#include "game/store/offers/offer.h"

#include <algorithm>

#include "engine/core/log.h"
#include "game/core/game_clock.h"
#include "game/core/saving/game_saver.h"
#include "game/core/saving/saved_game.h"
#include "game/core/share_manager.h"
#include "game/services/game_analitics_manager.h"
#include "game/store/offers/offer_tiers.h"
#include "game/store/store_saver.h"

REGISTER(OffersConfig)

namespace {

constexpr int kSecondsBetweenFixedTimes = 120;

// Strictly between a moment and so many seconds after it.
bool isWithin(int64_t now, int64_t from, int seconds) {
  // From 1000 with 60 seconds this holds for 1001 to 1059. A length of 1 leaves no whole second in
  // between, so a cooldown of 1 is no cooldown. The 64 bits keep the sum from overflowing.
  return from < now && now < from + seconds;
}

}  // namespace

int Offer::ServerTimeNow() {
  const auto* clock = ShareManager::Instance.get();
  return clock ? clock->CurrentDateGlobal() : currentDate();
}

StatusOffer Offer::GetCurrentStatus() const {
  const int64_t now = ServerTimeNow(), added = state.timeAddedToShop;
  if (isUnbought() && isWithin(now, added, maxTimeLifeInShop)) return StatusOffer::inShop;
  // Comes before the cooldowns, since a cooldown for not buying would otherwise hide the last
  // chance.
  if (IsWaitingForLastChance()) return StatusOffer::canShow;
  if (added < state.timeLastBought && isWithin(now, state.timeLastBought, cooldownIfBought))
    return StatusOffer::onCooldown_Bought;
  if (isWithin(now, added + maxTimeLifeInShop, cooldownIfNotBought)) return StatusOffer::onCooldown_NotBought;
  return StatusOffer::canShow;
}

int Offer::secondsLeftInShop() const {
  // Below 0 it tells how long ago the stay ended. A clock that is behind timeAddedToShop counts as
  // no time passed.
  return maxTimeLifeInShop - std::max(0, secondsBetween(state.timeAddedToShop, ServerTimeNow()));
}

bool Offer::IsWaitingForLastChance() const {
  return state.timeAddedToShop >= 1 && secondsLeftInShop() < 0 && !state.lastChanceShown && hasPurchasesLeft() &&
         isUnbought();
}

bool Offer::CanBeShow(int maxTierLvl, OfferType type) const {
  // A last chance skips the condition, so nothing that it counts is used up, and it skips the
  // limits on shows too.
  const bool isDue = IsWaitingForLastChance() || (OffersCondition::Get(condition)() && CountShow() < maxCountShow &&
                                                  countShowSession < maxCountShowSession);
  return isDue && hasPurchasesLeft() && GetCurrentStatus() == StatusOffer::canShow &&
         ContaintSuitableTier(maxTierLvl, type);
}

const std::vector<OffersTier>& Offer::ladder(OfferType type) const {
  return type == OfferType::conversion ? tiersConvert : tiersProgress;
}

bool Offer::ContaintSuitableTier(int maxTierLvl, OfferType type) const {
  return std::ranges::any_of(ladder(type), [&](const OffersTier& rung) { return rung.level <= maxTierLvl; });
}

Pack Offer::GetSuitablePack(int maxTierLvl, OfferType type) const {
  const OffersTier* best = nullptr;
  for (const OffersTier& rung : ladder(type)) {
    // The first rung is taken even if it is above maxTierLvl, so a ladder must begin with its
    // lowest. Levels 2, 4 and 6 give the pack of 4 for tier 5, and that of 2 for tier 1.
    if (!best || (rung.level <= maxTierLvl && rung.level > best->level)) best = &rung;
  }
  return best ? best->packs : Pack::_unknown;
}

void Offer::Show(Pack pack, OfferType type) {
  state.lastPackShown = pack;
  state.lastTypeShown = type;
  ++countShowSession;
  ++(type == OfferType::conversion ? state.countShowConversion : state.countShowProgression);
  if (type == OfferType::progressive && !groupProgressive.empty()) state.takeInTier = true;

  // The last chance is a popup and no more: the offer doesn't return to the shop.
  state.lastChanceShown = IsWaitingForLastChance();
  if (!state.lastChanceShown) {
    state.timeAddedToShop = ServerTimeNow();
    // A purchase in this very second was that of the stay before.
    state.timeLastBought = std::min(state.timeLastBought, state.timeAddedToShop - 1);
  }
  SaveToPP();
  if (GameAnaliticsManager::Instance) GameAnaliticsManager::Instance->ShowSpecialOffer(idOffer, textOf(pack));
}

void Offer::putIntoShop(Pack pack) {
  // Makes IsWaitingForLastChance false, so that Show begins a full stay instead of spending a last
  // chance.
  state.lastChanceShown = true;
  Show(pack, OfferType::conversion);
}

void Offer::Buy() {
  ++(state.lastTypeShown == OfferType::conversion ? state.countBoughtConversion : state.countBoughtProgression);
  state.timeLastBought = ServerTimeNow();
  if (state.lastTypeShown == OfferType::progressive && !groupProgressive.empty()) {
    state.takeInTier = false;
    // The setter clamps, so a group stops at the highest tier.
    SetTierProgressiveGroup(groupProgressive, GetTierProgressiveGroup(groupProgressive) + 1);
  }
  SaveToPP();
  if (GameAnaliticsManager::Instance)
    GameAnaliticsManager::Instance->BuySpecialOffer(idOffer, textOf(state.lastPackShown));
}

void Offer::SaveToPP() const {
  if (idOffer.empty()) return;
  GameSaver::storeSaver->SetDataOffer(idOffer, state);
  SavedGame::askForSave();
}

void Offer::LoadFromPP() {
  if (idOffer.empty()) return logError("Id offers can`t be null or empty");
  countShowSession = 0;
  state = GameSaver::storeSaver->GetDataOffer(idOffer).value_or(DataOffer());
  FixTime();
}

// Times that lie ahead were written by another clock. Only which of the two came first is kept.
void Offer::FixTime() {
  const int now = ServerTimeNow();
  if (state.timeAddedToShop <= now && state.timeLastBought <= now) return;
  const bool wasUnbought = isUnbought();
  // At 1000 an unbought offer becomes added 1000 and bought 880, so its stay starts afresh; a
  // bought one gets 880 and 1000.
  state.timeAddedToShop = wasUnbought ? now : now - kSecondsBetweenFixedTimes;
  state.timeLastBought = wasUnbought ? now - kSecondsBetweenFixedTimes : now;
  SaveToPP();
  logError("Offer times was fixed.");
}
