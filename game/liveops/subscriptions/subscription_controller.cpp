/*
 * Stands between the subscription model and the store, the map and the saved game. Purchases and
 * gifts are passed to the model, and events then tell listeners what has changed. A gift the model
 * can't take yet is written as text into the stored settings and tried again at creation and at
 * each catch-up. Entering the map first runs that catch-up, then may open the store and, a frame
 * later, the calendar. Three flags carry that showing from the map over the waiting frames to the
 * store's closing.
 */
#include "game/liveops/subscriptions/subscription_controller.h"

#include <algorithm>

#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "engine/storage/stored_settings.h"
#include "engine/text/strings.h"
#include "game/core/game_manager.h"
#include "game/core/saving/saved_game.h"
#include "game/liveops/daily_rewards/daily_reward_popup.h"
#include "game/liveops/subscriptions/subscription_popup_view.h"
#include "game/store/store.h"
#include "game/ui/popups/cutscene_gate.h"

namespace SubscriptionSystem {

REGISTER(SubscriptionController)

namespace {

using GiftCounts = Dictionary<std::string, int>;

constexpr StoredValue<std::string> PendingGiftsKey{"SubscriptionPendingGifts"};  // "subscription_weekly=3;…"
constexpr int kMostPendingGifts = 1000;  // of one product: a damaged count must not hold up the start

// Turns "a=3;b=5000;c=x" into a: 3 and b: 1000, and leaves c out. Both b and c also have the
// stored text kept aside, b because it is over the cap. An empty entry is passed over without
// that. Where a product comes twice, the later count replaces the earlier.
GiftCounts ReadPendingGifts() {
  GiftCounts pending;
  for (const std::string& entry : split(PendingGiftsKey.get(), ";")) {
    const std::vector<std::string> parts = split(entry, "=");
    const int count = parts.size() == 2 ? fromText<int>(parts[1]).value_or(0) : 0;
    const bool isSound = count > 0 && count <= kMostPendingGifts && !parts[0].empty();
    if (!entry.empty() && !isSound) storedSettings().keepAside(PendingGiftsKey.key, "it has no count of gifts");
    if (count > 0 && !parts[0].empty()) pending[parts[0]] = std::min(count, kMostPendingGifts);
  }
  return pending;
}

// Counts that have come down to zero are dropped here, so a caller may count down in place and
// pass the whole map back.
void WritePendingGifts(const GiftCounts& pending) {
  std::vector<std::string> entries;
  for (const auto& [productId, count] : pending) {
    if (count > 0) entries.push_back(fmt::format("{}={}", productId, count));
  }
  PendingGiftsKey.set(join(entries, ";"));
  SavedGame::askForSave();
}

void QueuePendingGift(const std::string& productId) {
  if (productId.empty()) return;
  GiftCounts pending = ReadPendingGifts();
  // The gift is counted by the increment inside this call, so the line can't go without losing the
  // gift.
  logInfo("[Subscription] gift {} deferred ({} waiting)", productId, ++pending[productId]);
  WritePendingGifts(pending);
}

// Does something to the model, and tells the cards when another subscription runs afterwards, or none.
void announcing(const SubscriptionModel& model, const std::function<void()>& deed) {
  // The pair holds a copy of the id, not a reference, so it still has the old one after the deed.
  // More time for the same running product changes neither half and is not announced.
  const std::pair before{model.ActiveProductId(), model.IsActive()};
  deed();
  if (before != std::pair{model.ActiveProductId(), model.IsActive()})
    SubscriptionController::SubscriptionStateChanged();
}

}  // namespace

void SubscriptionController::onCreate() {
  // A second controller leaves before it has loaded anything, and Instance stays with the first.
  if (Instance) return logError("SubscriptionController must be singleton");
  Instance = this;
  keepAcrossScenes(object().root());
  // Has to come before the gifts, which change the saved data and add rows to the ledger that are
  // loaded here.
  model.Initialization();
  TryGrantPendingGifts();
  Store::Closed.add(this, &SubscriptionController::OnStoreClosed);
}

void SubscriptionController::onFocus(bool focused) {
  // A second controller, which gave up in onCreate, must not deliver from its own model, whose
  // ledger was not loaded.
  if (focused && Instance == this) CatchUpDeliveries();
}

void SubscriptionController::GrantGiftOrQueue(const std::string& productId) {
  if (!Instance) return QueuePendingGift(productId);
  announcing(Instance->model, [&] {
    if (!Instance->model.GrantGift(productId)) QueuePendingGift(productId);
  });
}

// With a clock, a count of 3 means three grants, and the entry is gone from the text. Without one
// the first try is refused, the loop stops and the count stays for the next catch-up.
void SubscriptionController::TryGrantPendingGifts() {
  GiftCounts pending = ReadPendingGifts();
  if (pending.empty()) return;
  for (auto& [productId, count] : pending) {
    while (count > 0 && model.GrantGift(productId)) --count;
  }
  WritePendingGifts(pending);
}

void SubscriptionController::OnSubscriptionPurchased(const std::string& productId, bool isWebPay) {
  model.OnSubscriptionPurchased(productId, isWebPay);
  // The model must have taken the purchase before its one-time items are granted. Listeners hear
  // of the items, if there are some, before they hear of the purchase.
  if (const Stacks items = model.GrantOneTimeItems(productId); !items.empty()) OneTimeItemsGranted(productId, items);
  SubscriptionPurchased();
}

void SubscriptionController::OnOrderRestored(const std::string& productId) {
  // A late order for the bought product that still runs adds its term to the end. In other cases
  // it is handled like a fresh store purchase.
  if (model.lengthenBoughtTerm(productId)) return SubscriptionPurchased();
  OnSubscriptionPurchased(productId, false);
}

bool SubscriptionController::SaveHoldsOtherStoreSubscription(const std::string& a_storeId) const {
  return model.IsActive() && !model.IsGift() && !model.IsWebPayPurchase() && model.ActiveProductId() != a_storeId;
}

bool SubscriptionController::IncludesNoAds() const {
  return model.IsActive() && std::ranges::any_of(model.Configs(), [this](const SubscriptionConfig& config) {
           return config.IncludesNoAds && config.ProductId == model.ActiveProductId();
         });
}

// The order matters: an ended term is settled first, which may start a waiting gift, and the gifts
// in the settings follow. What is active after that gets its calendar and its one-time items.
// These are tried again here since an earlier try may have found no mail. All of it together
// raises at most one SubscriptionStateChanged from here.
void SubscriptionController::CatchUpDeliveries() {
  announcing(model, [this] {
    model.SettleExpiry();
    TryGrantPendingGifts();
    model.TryFlushPendingItems();
    if (!model.IsActive()) return;
    model.EnsureCycleGenerated();
    model.GrantOneTimeItems(model.ActiveProductId());
  });
}

// Null means that it may be shown; otherwise the text is the reason for the log.
const char* SubscriptionController::whyNoAutoShow() const {
  if (wasShownThisLaunch_) return "already shown this launch";
  if (!model.IsActive()) return "none is active";
  if (!Store::Instance || !GameManager::Instance) return "no store";
  if (CutsceneGate::IsAnyCutscenePlaying()) return "cutscene playing";
  return model.HasUnclaimedDays() ? nullptr : "no unclaimed days";
}

bool SubscriptionController::TryAutoShowOnMapEntry() {
  // Comes before the question, so that an ended term or a gift just started is judged as it now
  // stands.
  CatchUpDeliveries();
  if (const char* reason = whyNoAutoShow()) {
    logInfo("[PopupFlow][Subscription] MapEntry: skip, {}", reason);
    return false;
  }
  logInfo("[PopupFlow][Subscription] MapEntry: SHOW, product={}, tab={}", model.ActiveProductId(),
          Store::SUBSCRIPTION_INDEX_TAB);
  // Set before the routine starts, so that IsStorePopupPending is true as soon as this method
  // returns. The launch counts as used even if the store is gone a frame later.
  wasShownThisLaunch_ = questsWaitForStore_ = isStorePopupPending_ = true;
  start(OpenStoreWithPopup());
  return true;
}

Routine SubscriptionController::OpenStoreWithPopup() {
  co_await nextFrame();
  isStorePopupPending_ = false;
  // The store is looked up again after each wait, as it may have gone meanwhile, and Find below
  // goes through its instance.
  if (!Store::Instance) co_return;
  Store::Instance->OpenShop("Subscription", Store::SUBSCRIPTION_INDEX_TAB);
  co_await nextFrame();
  if (Store::Instance && Store::Instance->isOpen()) SubscriptionPopupView::Find().Show(model.ActiveProductId());
}

// Where the daily reward has come after the store, that starts the quests when it closes.
void SubscriptionController::OnStoreClosed() {
  // Taking the flag and clearing it in one step lets one closing after the automatic showing go
  // on; other closings end here.
  if (!std::exchange(questsWaitForStore_, false)) return;
  if (!DailyRewardSystem::DailyRewardPopup::Activate && GameManager::Instance)
    GameManager::Instance->StartEventsQuests();
}

}  // namespace SubscriptionSystem
