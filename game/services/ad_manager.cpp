/*
 * Shows an advert and pays its reward, or pays at once when a subscription spares the player
 * adverts. Both ways end in Reward, which sets energy itself, raises events for craft and quest
 * rewards, then tells Rewarded and saves.
 */
#include "game/services/ad_manager.h"

#include "engine/platform/services.h"
#include "game/core/event_manager.h"
#include "game/core/game_manager.h"
#include "game/core/names/game_events.h"
#include "game/liveops/subscriptions/subscription_controller.h"
#include "game/services/game_analitics_manager.h"

REGISTER(AdManager)

void AdManager::ShowVideo(RewardType rewardType) {
  const auto* subscriptions = SubscriptionSystem::SubscriptionController::Instance.get();
  if (subscriptions && subscriptions->IncludesNoAds()) return Reward(rewardType);

  // Each request keeps its own reward, and pays it once however often it is answered.
  auto isPaid = std::make_shared<bool>(false);
  services().adverts->showRewarded(textOf(rewardType), [self = Ref(this), rewardType, isPaid](bool watched) {
    // The exchange stands last, so that an unwatched answer doesn't use up the payment: the
    // answers false, true, true pay once, at the second.
    if (!self || !watched || std::exchange(*isPaid, true)) return;
    self->Reward(rewardType);
    if (GameAnaliticsManager::Instance && services().adverts->isReal()) GameAnaliticsManager::Instance->WatchVideo();
  });
}

void AdManager::Reward(RewardType rewardType) {
  GameManager& game = *GameManager::Instance;
  // With 30 units, an energy of 45 asks for 75.
  if (rewardType == RewardType::Energy) game.SetEnergy(game.Energy() + static_cast<float>(EnergyUnitPlus));
  if (rewardType == RewardType::Craft) EventManager::TriggerEvent("ReclamaCraftRevarded");
  if (rewardType == RewardType::QuestReward) EventManager::TriggerEvent(GameEvents::kRewardAdvertWatched);
  Rewarded(rewardType);
  PlayerPrefsExtend::Save();
}
