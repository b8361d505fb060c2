/*
 * Connects the buttons and notices over the map with the rest of the game. onCreate publishes the
 * instance and prepares the preview; onStart fills in the figures, subscribes to their changes and
 * decides which buttons are there. A tap on a place comes in through choose, which either refuses
 * it during a journey or hands it to the preview. The store's buttons have no event here and are
 * polled by watchStore, while most of the other handlers just open a window if its owner exists.
 */
#include "game/global_map/hud/map_status.h"

#include "engine/content/content.h"
#include "engine/core/scene.h"
#include "engine/widgets/controls/control.h"
#include "engine/widgets/label.h"
#include "game/characters/hero/absent_hero.h"
#include "game/core/event_manager.h"
#include "game/core/game_manager.h"
#include "game/core/if_present.h"
#include "game/core/player/player_quests.h"
#include "game/core/saving/shared_values.h"
#include "game/core/windows/ui_window.h"
#include "game/global_map/global_map.h"
#include "game/global_map/hud/location_preview.h"
#include "game/global_map/map_events.h"
#include "game/global_map/travel/map_path.h"
#include "game/inventory/collections/player_collections.h"
#include "game/inventory/survivor/inventory_player.h"
#include "game/inventory/survivor/player_manager.h"
#include "game/inventory/windows/inventory_window.h"
#include "game/liveops/daily_rewards/daily_reward_controller.h"
#include "game/liveops/season/battle_pass_controller.h"
#include "game/quests/tracker/track_quest_hud_controller.h"
#include "game/quests/windows/quest_herald.h"
#include "game/store/boxes/store_secret_box.h"
#include "game/store/offers/offer_controller.h"
#include "game/store/offers/promotion.h"
#include "game/store/store.h"
#include "game/store/store_init.h"
#include "game/store/store_mail_box.h"
#include "game/ui/helpers/tap_sounds.h"
#include "game/ui/popups/popup.h"
#include "game/ui/popups/rules.h"
#include "quest_runtime/journal.h"

REGISTER(MapStatus)

using DailyRewardSystem::DailyRewardController;

namespace {

constexpr double kSecondsUntilPopup = 1;
constexpr double kSecondsOfAnswer = 2;

}  // namespace

void MapStatus::onCreate() {
  Instance = this;
  // Done here and not in onStart, which may return early: the preview's buttons are connected in
  // either case.
  LocationWindow->Initialize();
}

void MapStatus::onStart() {
  // Much of what follows, showGold above all, uses the game manager without asking again.
  if (!GameManager::Instance) return;
  if (!StoreInit::Instance) instantiate(*loadTemplate("UI/StoreMain")).setName("StoreMain");
  StoreMailBox::keepCounting(shopCounter);
  showFiguresOfAbsentHero();
  if (const auto* player = PlayerManager::inventoryPlayer(); player && player->characterUI)
    player->characterUI->OnSetItem.add(this, [](auto...) { showFiguresOfAbsentHero(); });
  if (auto* bag = InventoryWindow::Instance.get()) bag->RestartTinctureTimers();
  EventManager::StartListening(MapEvents::UPDATE_COIN_ENERGY, this, &MapStatus::showGold);
  // The event tells only of changes, so the first figure is fetched by hand.
  showGold();
  start(watchStore());
  // This reads the stored choice, applies it and writes the same value back.
  expandTrackedQuests(TrackQuestHUDController::isTrackQuestHUDExpand.get());

  if (rulesButton) rulesButton->tapped.add(this, &MapStatus::OnRulesWnd);
  // What this game has not got has no button.
  promotionButton->setActive(Promotion::hasLink());
  dailyRewardrButton->object().setActive(DailyRewardController::Instance);
  BattlePassController* season = BattlePassController::Instance;
  const BattlePassState state = season ? season->GetBattlePassState() : BattlePassState::None;
  battlePassButton->object().setActive(season);
  // The button is seen in every state of a season, but can be pressed only before its start and
  // while it runs.
  battlePassButton->setInteractive(state == BattlePassState::NotStartedYet || state == BattlePassState::Active);
}

Routine MapStatus::watchStore() {
  for (;;) {
    const auto offers = OfferController::Instance ? std::ssize(OfferController::Instance->GetActiveOffers()) : 0;
    offersButton->setActive(offers > 0);
    offersCounter->setText(std::to_string(offers));
    // The box counts as ready only below zero; at exactly 0 the button is still hidden.
    chanceBoxButton->setActive(StoreSecretBox::Instance && StoreSecretBox::Instance->GetTimeToReadyReward() < 0);
    co_await realSeconds(1);
  }
}

void MapStatus::choose(GlobalMap::BaseLocation* location) {
  const auto* map = GlobalMap::GlobalMap::Instance.get();
  if (map && map->journey().IsWorking()) return sayOnTheWay();
  // The sound belongs to a preview that opens. With one open already, ShowMapLocationInfo does
  // nothing, so the tap stays silent too.
  if (!MapUiActive()) TapSounds::accept();
  ShowMapLocationInfo(location);
}

void MapStatus::sayOnTheWay() {
  TapSounds::refuse();
  // Without this the earlier routine would hide the notice too soon. After taps at 0 and 1.5
  // seconds it goes at 3.5, not at 2.
  saying_.stop();
  saying_ = start(showOnTheWay());
}

Routine MapStatus::showOnTheWay() {
  onTheWay->setActive(true);
  co_await realSeconds(kSecondsOfAnswer);
  onTheWay->setActive(false);
}

void MapStatus::ShowMapLocationInfo(GlobalMap::BaseLocation* location) {
  if (!MapUiActive()) LocationWindow->ShowWindow(location);
}

bool MapStatus::MapUiActive() const {
  // This turns false as soon as the preview begins to close, so another place can be chosen during
  // the fade.
  return LocationWindow->selectedLocationData();
}

void MapStatus::ShowFreeEnergyPopup() {
  // Two waits in a row: first the fixed delay, then until the herald finds it quiet.
  const auto tell = [this] {
    QuestHerald::whenQuiet(*this, [] { Popup::open("UI/GlobalMapPopups/FreeEnergyPopup"); });
  };
  callLater(tell, kSecondsUntilPopup);
}

void MapStatus::showGold() {
  // Cut, not rounded: 9.9 shows as 9, so he is not promised a coin he lacks.
  gold->setText(toText(towardZero(GameManager::Instance->gold())));
}

void MapStatus::expandTrackedQuests(bool expanded) {
  // Button and panel are always set to opposite states, and the choice is stored for the next
  // onStart.
  setShown(trackQuestHUD_button, !expanded);
  setShown(trackQuestHUD_panel, expanded);
  TrackQuestHUDController::isTrackQuestHUDExpand.set(expanded);
}

void MapStatus::OnNewsPopup() {
  Popup::open("windows/WhatIsNewPopup");
}

void MapStatus::OnGoldStore() {
  GameManager::Instance->OpenStore("Gold button", "coins");
}

void MapStatus::OnStore() {
  if (Store::Instance) Store::Instance->OpenStore("Basket button");
}

void MapStatus::OnMail() {
  StoreMailBox::hasMail() ? Store::Instance->OpenMailBoxWindow() : OnStore();
}

void MapStatus::OpenPromotionWindow() {
  Popup::open("UI/Store/PromotionWindow");
}

void MapStatus::OnRulesWnd() {
  openRules();
}

void MapStatus::OnChanceBox() {
  if (Store::Instance) Store::Instance->OnOpenSecretBoxExpress();
}

void MapStatus::OnDailyReward() {
  if (DailyRewardController::Instance) DailyRewardController::Instance->Show();
}

void MapStatus::OnQuest() {
  if (auto* journal = playerJournal()) journal->toggleWindow();
}

void MapStatus::OnCraftWnd() {
  if (UIWindow* window = UIWindow::find("CraftingStandard")) window->Show();
}

void MapStatus::OnBagWnd() {
  const auto* survivor = PlayerManager::inventoryPlayer();
  // The check for an empty list must come before front() below.
  if (!survivor || !survivor->characterUI || survivor->inventoryCollections.empty()) return;
  // The bag is two windows, the survivor's own and that of his first collection. Each is shown if
  // it is found, whether or not the other is.
  const Component* const parts[] = {survivor->characterUI, survivor->inventoryCollections.front()};
  for (const Component* part : parts) {
    if (UIWindow* window = Framework::General::UI::windowOf(*part)) window->Show();
  }
}

void MapStatus::OnBattlePassWnd() {
  if (BattlePassController::Instance) BattlePassController::Instance->ShowUI();
}
