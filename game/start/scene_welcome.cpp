/*
 * Decides what greets the player when a scene has been loaded. onSceneLoaded first lets a quest
 * after a death in the arena take over; otherwise welcomeInScene picks the greeting, and its
 * result tells whether the story may go on at once. On the map the season comes first, then a
 * stored line of letters sets whose turn it is. At home the raiders come before the arena and the
 * offers.
 */
#include "game/start/scene_welcome.h"

#include <algorithm>
#include <map>

#include "engine/core/log.h"
#include "game/core/capped_sum.h"
#include "game/core/game_manager.h"
#include "game/core/saving/stored_value.h"
#include "game/crafting/production/crafting_effect_controller.h"
#include "game/events/arena/arena_controller.h"
#include "game/events/raider_event/raider_event_manager.h"
#include "game/liveops/daily_rewards/daily_reward_controller.h"
#include "game/liveops/season/battle_pass_controller.h"
#include "game/liveops/subscriptions/subscription_controller.h"
#include "game/locations/location_loader.h"
#include "game/quests/controller/quests_controller.h"
#include "game/quests/windows/quest_herald.h"
#include "game/services/cloud_save_controller.h"
#include "game/store/offers/offer_controller.h"
#include "game/store/offers/offers_condition.h"
#include "game/store/store.h"
#include "game/store/store_mail_box.h"
#include "game/ui/hud/status.h"
#include "game/ui/popups/gift_for_social_popup.h"
#include "game/ui/popups/new_year_gift_popup.h"
#include "game/ui/popups/unasked_windows.h"

REGISTER(SceneWelcome)

using RaiderEventSystem::RaiderEventManager;

namespace {

// Hands its argument back, so that a result can be noted and returned in one expression.
bool noting(bool isOpened) {
  if (isOpened) UnaskedWindows::noteOpened();
  return isOpened;
}

bool showSeason() {
  BattlePassController* season = BattlePassController::Instance;
  // All three kinds of news open through the same call below.
  const bool hasNews = season && (season->isNeedShowBattlePassStartPopup() || season->isNeedShowBPBeforeEndPopup() ||
                                  season->isNeedShowBPEndPopup());
  if (hasNews) season->ShowBattlePassStartPopup();
  return noting(hasNews);
}

bool showSubscription() {
  auto* subscriptions = SubscriptionSystem::SubscriptionController::Instance.get();
  return noting(subscriptions && subscriptions->TryAutoShowOnMapEntry());
}

bool showRewardOfTheDay() {
  auto* rewards = DailyRewardSystem::DailyRewardController::Instance.get();
  return noting(rewards && rewards->TryAutoShow());
}

bool showOffers() {
  return OfferController::Instance && OfferController::Instance->ActivateOffersOnEnterGlobalMap();
}

bool showWhatComesOnce() {
  // The chain stops at the first that opens, so the later ones are not even tried.
  return noting(GameManager::Instance->TryShowQuestBasedRating() || GiftForSocialPopup::TryShow() ||
                NewYearGiftPopup::TryShow());
}

// What can open on the map, by the letter that stands for it in the line.
const std::map<char, bool (*)()> kNewsOnMap{
    {'M', showSubscription}, {'D', showRewardOfTheDay}, {'O', showOffers}, {'1', showWhatComesOnce}};

// Whatever has opened goes to the end of the line, or what comes each day would leave no turn to the rest.
constexpr StoredValue<std::string> kLineOnMap{"LineOnMap", "MDO1"};

// At most one, and the season's news before all others. What comes with a present brings it also when no window may
// open.
bool showPopupOnMap() {
  // Deliveries are caught up before asking whether windows may open, so visits without a popup
  // bring them too.
  if (auto* subscriptions = SubscriptionSystem::SubscriptionController::Instance.get())
    subscriptions->CatchUpDeliveries();
  if (!UnaskedWindows::mayOpen()) {
    NewYearGiftPopup::give();
    return false;
  }
  if (showSeason()) return true;
  std::string line = kLineOnMap.get();
  // The search itself opens the window: the function behind each letter is called in turn until
  // one returns true. A letter missing from the table is passed over.
  const auto opened = std::ranges::find_if(line, [](char news) {
    const auto known = kNewsOnMap.find(news);
    return known != kNewsOnMap.end() && known->second();
  });
  const char news = opened == line.end() ? ' ' : *opened;
  logInfo("[PopupFlow][MapEntry] subscription={}, daily={}", toText(news == 'M'), toText(news == 'D'));
  if (opened == line.end()) return false;
  // The opened letter moves to the end and the later ones move up: if D opens, "MDO1" becomes
  // "MO1D". When nothing opens, the line stays as it was.
  std::rotate(opened, opened + 1, line.end());
  kLineOnMap.set(line);
  return true;
}

Routine letRaidersActWhenQuiet() {
  // Waits a frame at least, then as long as the herald is busy.
  do {
    co_await nextFrame();
  } while (!QuestHerald::isQuiet());
  if (RaiderEventManager::Instance) RaiderEventManager::Instance->DoActionsOnEnterOnGlobalMap();
}

bool welcomeAtHome() {
  CraftingEffectController::Create();
  const bool raidersShown = RaiderEventManager::Instance && RaiderEventManager::Instance->DoActionsOnEnterAtHome();
  if (!raidersShown) Arena::ArenaController::DoActionsOnEnterAtHome();
  // The call that activates offers stands last, so it is made only when no raiders were shown and
  // the other conditions hold.
  const bool offersShown = !raidersShown && OffersCondition::ChargeUnshackled() && OfferController::Instance &&
                           UnaskedWindows::mayOpen() && OfferController::Instance->ActivateOffersOnEnterHome();
  if (QuestsController::Instance) QuestsController::Instance->DeactiveteLocationQuests();
  return noting(raidersShown) || offersShown;
}

void goOnWithStory() {
  if (QuestsController::Instance) QuestsController::Instance->CheckRunQuest();
}

}  // namespace

void SceneWelcome::onCreate() {
  LocationLoader::NextSceneLoaded.add(this, &SceneWelcome::onSceneLoaded);
}

void SceneWelcome::onSceneLoaded(Scene& loaded) {
  const SceneName scene = GameManager::Instance->CurrentSceneName;
  const bool mayTakeOver = scene == SceneName::MapScene || scene == SceneName::Home;
  // If the quest takes over, nothing below happens: no greeting, no mail, no new location name.
  if (mayTakeOver && QuestsController::Instance && QuestsController::Instance->CheckQuestAfterDieInArena(scene)) return;

  // Runs before the quests, because they hear of the scene at once only if nothing was shown.
  // After a greeting at home the story is checked later; elsewhere it is not checked on this
  // entry.
  const bool somethingShown = welcomeInScene(scene);
  if (!GameManager::unGameableSceneName().contains(scene)) {
    if (Store::Instance && Store::Instance->mailBoxData) Store::Instance->mailBoxData->UpdateMailInfo();
    if (!somethingShown && QuestsController::Instance) QuestsController::Instance->OnSceneLoaded(scene);
    // Whoever speaks first at home only puts the story off.
    if (somethingShown && scene == SceneName::Home) QuestHerald::whenQuiet(loaded, goOnWithStory);
  }
  if (scene == SceneName::Small_Cave_4_T1_CopyToQuest) OffersCondition::SetWasEnteredInKarstCave(true);
  if (Status::Instance) Status::Instance->UpdateLocationName();
}

bool SceneWelcome::welcomeInScene(SceneName scene) {
  switch (scene) {
    case SceneName::MapScene:
      return welcomeOnMap();
    case SceneName::Home:
      return welcomeAtHome();
    case SceneName::LarsonShop:
      // What the raiders do here and in the next case does not count as shown, so the quests still
      // hear of the scene.
      if (RaiderEventManager::Instance) RaiderEventManager::Instance->DoActionsOnEnterRaiderCamp();
      return false;
    case SceneName::TipOffFromRaiders:
      if (RaiderEventManager::Instance) RaiderEventManager::Instance->DoActionsOnEnterRobberyLocation();
      return false;
    default:
      return false;
  }
}

bool SceneWelcome::welcomeOnMap() {
  OffersCondition::SetCountEnterOnGlobalMap(cappedSum(OffersCondition::CountEnterOnGlobalMap(), 1));
  const bool shown = showPopupOnMap();
  start(letRaidersActWhenQuiet());
  if (QuestsController::clearLocationQuest) {
    // Cleared at once, so that one request is carried out on one visit only.
    QuestsController::clearLocationQuest = false;
    if (QuestsController::Instance) QuestsController::Instance->DeactiveteLocationQuests();
  }
  // Saved after the visit count and the line of popups have changed. The raiders act a frame later
  // at the earliest.
  CloudSaveController::SaveGame(true);
  return shown;
}
