/*
 * Sorts each reward by its item id and passes it to the system that keeps such things: the game
 * manager, the store, the subscriptions or the mail box. SendAll() does this one reward at a time
 * through Send(), each under its own guard. An id without a case of its own goes to the mail box.
 */
#include "game/store/reward_delivery.h"

#include "engine/core/failure.h"
#include "engine/core/log.h"
#include "game/core/capped_sum.h"
#include "game/core/game_manager.h"
#include "game/liveops/subscriptions/subscription_controller.h"
#include "game/store/store.h"
#include "game/store/store_mail_box.h"

namespace {

constexpr int Heal_Reanimator = 28;
constexpr int Resources_Gold = 270;
constexpr int Resources_XpBoosters = 271;  // counted in days
constexpr int Resources_SubscriptionMonthly = 906;
constexpr int Resources_SubscriptionWeekly = 907;
constexpr int kMostTermsAtOnce = 52;

void giveTerms(const char* productId, int terms) {
  if (terms > kMostTermsAtOnce) logWarning("Of {} terms of {} only {} are given", terms, productId, kMostTermsAtOnce);
  // Each term is granted by a call of its own, so the cap also bounds the work. Of 60 terms 52 are
  // given and the rest are dropped with a warning; a count of zero or less gives none.
  for (int term = 0; term < std::min(terms, kMostTermsAtOnce); ++term)
    SubscriptionSystem::SubscriptionController::GrantGiftOrQueue(productId);
}

}  // namespace

void RewardDelivery::Send(const DailyRewardSystem::DR_StackItem& stackItem) {
  GameManager& game = *GameManager::Instance;
  switch (stackItem.idItem) {
    case Heal_Reanimator:
      return game.SetReanimator(cappedSum(game.reanimator(), stackItem.count));
    case Resources_Gold:
      return game.SaveGold(game.gold() + static_cast<float>(stackItem.count));
    case Resources_XpBoosters:
      // The count is in days here, not in pieces.
      return Store::Instance->AddXP(stackItem.count);
    case Resources_SubscriptionMonthly:
      return giveTerms(SubscriptionSystem::kMonthlyProduct, stackItem.count);
    case Resources_SubscriptionWeekly:
      return giveTerms(SubscriptionSystem::kWeeklyProduct, stackItem.count);
    default:
      return Store::Instance->mailBoxData->NewMailItem(stackItem.idItem, stackItem.count, false, {});
  }
}

void RewardDelivery::SendAll(const std::vector<DailyRewardSystem::DR_StackItem>& rewards) {
  // One that can't be given takes none of the others along.
  for (const DailyRewardSystem::DR_StackItem& reward : rewards) {
    // The text has the number first and then the item: five of item 270 read "reward of 5 x 270".
    guarded(fmt::format("reward of {} x {}", reward.count, reward.idItem), nullptr, [&] { Send(reward); });
  }
}
