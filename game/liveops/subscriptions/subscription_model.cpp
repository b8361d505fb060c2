/*
 * Holds the rules for which subscription runs and until when. The state lies in the saver's data,
 * which the static accessor shares with the gift code, and the ledger is kept beside it. Changes
 * to a term first follow the clock, then close or lengthen what was there, add ledger rows and end
 * in SaveState. Expiry is measured on the shared clock, the calendar from midnight in the player's
 * local time.
 */
#include "game/liveops/subscriptions/subscription_model.h"

#include <algorithm>

#include "engine/content/content.h"
#include "engine/core/log.h"
#include "game/core/saving/saved_game.h"
#include "game/core/share_manager.h"
#include "game/liveops/daily_reward_time_utils.h"
#include "game/locations/loot_generator_settings.h"

namespace SubscriptionSystem {

namespace {

const ContentTable<std::vector<SubscriptionConfig>> theConfigs("store/subscriptions");

}  // namespace

void SubscriptionModel::Initialization() {
  SubscriptionSaver::Create().Load();
  ledger_.Load();
}

const std::vector<SubscriptionConfig>& SubscriptionModel::Configs() {
  return theConfigs();
}

// Null for an id that is not in the table. Otherwise the pointer leads into the table itself, and
// the caller does not own it.
const SubscriptionConfig* SubscriptionModel::GetConfig(std::string_view productId) {
  const auto config = std::ranges::find(Configs(), productId, &SubscriptionConfig::ProductId);
  return config == Configs().end() ? nullptr : &*config;
}

// Without the shared clock nothing ends.
bool SubscriptionModel::IsActive() const {
  // The id alone does not mean that a term runs, as it stays until the expiry is settled. At the
  // very tick of ExpirationTicks the term is over.
  return !ActiveProductId().empty() && (!ShareManager::Instance || GetServerTimeTicksOrZero() < data().ExpirationTicks);
}

std::optional<SubscriptionTerm> SubscriptionModel::ActiveTerm() const {
  const SubscriptionConfig* config = GetConfig(ActiveProductId());
  return config ? std::optional(config->Term) : std::nullopt;
}

int SubscriptionModel::RemainingDays() const {
  const int64_t left = data().ExpirationTicks - GetServerTimeTicksOrZero();
  // A day that has begun counts whole: 25 hours left give 2, one hour gives 1.
  return ShareManager::Instance && left > 0 ? static_cast<int>(left / kTicksPerDay) + 1 : 0;
}

void SubscriptionModel::OnSubscriptionPurchased(const std::string& productId, bool isWebPay) {
  const SubscriptionConfig* config = GetConfig(productId);
  if (!config) return logWarning("[SubscriptionModel] Unknown product id: {}", productId);
  followClock();
  // Must come before the fields are overwritten, since both ways of closing work on the product
  // and calendar still stored as active. Expiry is not settled here, as that could start a waiting
  // gift just before the purchase takes its place.
  if (!ActiveProductId().empty()) IsGift() ? PauseActiveGift() : PayOutUnclaimedDays();

  SUB_SavedData& saved = data();
  saved.ActiveProductId = productId;
  saved.IsGift = false;
  saved.IsWebPayPurchase = isWebPay;
  // Counted from now: time left on a bought subscription is not carried over, while that of a gift
  // has gone into the queue.
  saved.ExpirationTicks = GetServerTimeTicksOrZero() + config->termTicks();
  saved.CycleStartTicks = FloorToLocalMidnight();
  StartNewTerm();
  LedgerBuy(productId, isWebPay ? "webpay" : "store");
  LedgerPeriod(saved.CycleStartTicks, "purchase");
  SaveState();
}

bool SubscriptionModel::lengthenBoughtTerm(const std::string& productId) {
  // A term that has ended is removed first, so the order can't lengthen it and the caller begins a
  // new one.
  SettleExpiry();
  const SubscriptionConfig* config = GetConfig(productId);
  if (!config || !runs(productId) || IsGift()) return false;
  LedgerBuy(productId, "store");
  lengthen(*config, "purchase");
  SaveState();
  return true;
}

void SubscriptionModel::lengthen(const SubscriptionConfig& config, std::string_view source) {
  // With 5 days left, a term of 7 days ends in 12. If the end were already past, the 7 days would
  // count from now. The ledger's period begins where the added time does.
  const int64_t from = std::max(data().ExpirationTicks, GetServerTimeTicksOrZero());
  data().ExpirationTicks = from + config.termTicks();
  LedgerPeriod(from, source);
}

bool SubscriptionModel::SettleExpiry() {
  // Has to come before the test, as a clock that was set back moves the expiry too.
  followClock();
  if (ActiveProductId().empty() || IsActive()) return false;
  RemoveActive(IsGift() ? "gift_ended" : IsWebPayPurchase() ? "external_expired" : "store_expired");
  return true;
}

void SubscriptionModel::RemoveActive(std::string_view reason) {
  // Paid out while the product id is still there to find the calendar by.
  PayOutUnclaimedDays();
  SUB_SavedData& saved = data();
  LedgerAdd(SubscriptionLedger::KIND_REMOVED, saved.ActiveProductId,
            fmt::format("{}:{}", reason, ToUnix(saved.ExpirationTicks)), fmt::format("why={}", reason));
  // The place must be empty before ResumeNextGift, which does nothing while a product is set.
  saved.ActiveProductId.clear();
  saved.IsGift = saved.IsWebPayPurchase = false;
  ResumeNextGift();
  SaveState();
}

// A clock that was set back takes the term and its calendar along: no time is won, and no day is lost or comes again.
void SubscriptionModel::followClock() {
  if (!ShareManager::Instance) return;
  SUB_SavedData& saved = data();
  const int64_t now = GetServerTimeTicksOrZero();
  // The time is noted even when nothing runs, so that a later term is compared with a recent
  // reading.
  const int64_t lastSeen = std::exchange(saved.LastSeenTicks, now);
  if (saved.ActiveProductId.empty()) return;

  const int64_t today = FloorToLocalMidnight();
  if (lastSeen > now) {
    const int64_t lastDay = DateTime(lastSeen, DateKind::Utc).toLocal().date().ticks();
    saved.ExpirationTicks = std::max<int64_t>(0, saved.ExpirationTicks - (lastSeen - now));
    // The expiry moves by the exact difference, the calendar by whole local days. Three hours back
    // on the same date shorten the expiry by three hours and leave the calendar where it is.
    saved.CycleStartTicks -= lastDay - today;
  }
  // Also applies when the clock was not set back: the calendar can't begin later than today.
  saved.CycleStartTicks = std::clamp<int64_t>(saved.CycleStartTicks, 0, today);
  if (lastSeen > now) SaveState();
}

void SubscriptionModel::SaveState() {
  // The ledger and the saver's data are written before the save is asked for, so that the request
  // covers both.
  ledger_.Flush();
  SubscriptionSaver::Create().Save();
  SavedGame::askForSave();
}

int64_t SubscriptionModel::GetServerTimeTicksOrZero() {
  const ShareManager* clock = ShareManager::Instance;
  return clock ? DateTime::ofUnixSeconds(clock->CurrentDateGlobal()).ticks() : 0;
}

int64_t SubscriptionModel::FloorToLocalMidnight() {
  return DailyRewardSystem::DailyRewardTimeUtils::GetCurrentLocalDateTime().date().ticks();
}

int64_t SubscriptionModel::ToUnix(int64_t ticks) {
  // Without a clock the ticks are 0, which is written as 0 and not as a large negative number of
  // seconds.
  return ticks < 1 ? 0 : (ticks - DateTime::ofUnixSeconds(0).ticks()) / kTicksPerSecond;
}

void SubscriptionModel::LedgerAdd(const char* kind, const std::string& productId, std::string refKey,
                                  std::string detail) {
  ledger_.Append({.T = ToUnix(GetServerTimeTicksOrZero()),
                  .K = kind,
                  .P = productId,
                  .R = std::move(refKey),
                  .D = std::move(detail)});
}

// The reference holds channel, product and second, so the same purchase reported twice within one
// second leaves one row.
void SubscriptionModel::LedgerBuy(const std::string& productId, std::string_view channel, std::string_view suffix) {
  LedgerAdd(SubscriptionLedger::KIND_BUY, productId,
            fmt::format("{}:{}:{}{}", channel, productId, ToUnix(GetServerTimeTicksOrZero()), suffix),
            fmt::format("ch={};orig=;tok=", channel));
}

// Takes the product from the active place, so the new one must be set before this is called.
void SubscriptionModel::LedgerPeriod(int64_t startTicks, std::string_view source) {
  LedgerAdd(SubscriptionLedger::KIND_PERIOD, ActiveProductId(), toText(ToUnix(startTicks)),
            fmt::format("src={}", source));
}

}  // namespace SubscriptionSystem
