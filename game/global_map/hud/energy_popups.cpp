/*
 * Offers energy for gold or an advert, sends the player to the store for fuel, and shows how long
 * free running lasts. The two free functions do the paying and report whether they went through;
 * the energy window uses that answer to decide whether to close. After a success it lingers for a
 * second, and the running close routine blocks its buttons meanwhile.
 */
#include "game/global_map/hud/energy_popups.h"

#include "engine/core/log.h"
#include "engine/core/scene.h"
#include "engine/widgets/controls/control.h"
#include "engine/widgets/label.h"
#include "game/core/clock_texts.h"
#include "game/core/game_manager.h"
#include "game/global_map/free_energy_controller.h"
#include "game/global_map/map_values.h"
#include "game/npcs/purse.h"
#include "game/services/ad_manager.h"
#include "game/services/game_analitics_manager.h"
#include "game/store/store.h"
#include "game/ui/helpers/tap_sounds.h"
#include "game/ui/popups/no_internet_connection_popup.h"

REGISTER(Popup_replenish_energy)
REGISTER(Popup_replenish_fuel)
REGISTER(FreeEnergyPopup)

namespace {

constexpr double kSecondsUntilClosed = 1;

}  // namespace

bool buyEnergy(int price) {
  GameManager& game = *GameManager::Instance;
  // Gold is taken before anything is given, so a refusal leaves energy and the bought flag
  // untouched. The game manager must exist by now.
  if (!Corvane::Inventory::Purse::spendGold(price)) {
    logInfo("Монет не достаточно");
    TapSounds::refuse();
    game.OpenStore("Replenish energy", "coins");
    return false;
  }
  MapValues::kEnergyWasBought.set(true);
  game.SetEnergy(GameManager::kFullEnergy);
  PlayerPrefsExtend::Save();

  if (GameAnaliticsManager* analytics = GameAnaliticsManager::Instance) {
    analytics->ReplenishEnergyForRunning("Buy");
    analytics->InAppPurchase("Map energy", "Energy", towardZero(GameManager::kFullEnergy), price, "Gold");
  }
  return true;
}

// True means that there was a connection, not that energy has been added; no energy is set here.
bool watchAdvertForEnergy() {
  if (!GameManager::IsInternetAvailable()) {
    NoInternetConnectionPopup::show();
    return false;
  }
  logInfo("Выводим рекламу");
  if (AdManager::Instance) AdManager::Instance->ShowVideo(AdManager::RewardType::Energy);
  if (GameAnaliticsManager::Instance) GameAnaliticsManager::Instance->ReplenishEnergyForRunning("Reclame");
  return true;
}

void Popup_replenish_energy::ShowWindow() {
  // A close still pending from the last purchase would otherwise hide the window just after it
  // reopens.
  closing_.stop();
  price->setText(toText(CoinPrice));
  if (GameAnaliticsManager::Instance) GameAnaliticsManager::Instance->runPrice = CoinPrice;
  // Gold is compared without its fraction: 14.9 counts as 14 and falls short of a price of 15.
  lacksGold->setActive(towardZero(GameManager::Instance->gold()) < CoinPrice);
  advertButton->setInteractive(AdManager::Instance);
  if (AdManager::Instance) advertGain->setText("+" + toText(AdManager::Instance->EnergyUnitPlus));
  window->setActive(true);
}

void Popup_replenish_energy::BtnPressed() {
  // The check for a pending close comes first, so a second tap within that second can't pay twice.
  // A failed purchase leaves the window open.
  if (!closing_ && buyEnergy(CoinPrice)) closing_ = start(CloseWindow());
}

void Popup_replenish_energy::ReclameFunc() {
  if (closing_) return;
  // Without a connection the window goes at once, since a message about it has already been shown.
  if (!watchAdvertForEnergy()) return window->setActive(false);
  closing_ = start(CloseWindow());
}

Routine Popup_replenish_energy::CloseWindow() {
  co_await realSeconds(kSecondsUntilClosed);
  window->setActive(false);
}

void Popup_replenish_fuel::ShowWindow() {
  window->setActive(true);
}

void Popup_replenish_fuel::BtnPressed() {
  // Checked before hiding, so without a store the window stays as it is.
  if (!Store::Instance) return;
  window->setActive(false);
  Store::Instance->OnTransport();
}

void FreeEnergyPopup::onFrame() {
  timer->setText(hoursText(FreeEnergyController::secondsLeft()));
}
