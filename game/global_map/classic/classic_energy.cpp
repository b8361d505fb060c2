/*
 * Offers energy for gold or for an advert, and counts the adverts in stored values so that the
 * limit outlasts the window. Opening it drops an expired count and refreshes the labels and the
 * button. A successful purchase or advert hides it.
 */
#include "game/global_map/classic/classic_energy.h"

#include "engine/text/numbers.h"
#include "engine/widgets/controls/control.h"
#include "engine/widgets/label.h"
#include "game/core/capped_sum.h"
#include "game/core/game_clock.h"
#include "game/core/saving/stored_value.h"
#include "game/global_map/hud/energy_popups.h"
#include "game/services/ad_manager.h"
#include "game/services/game_analitics_manager.h"

REGISTER(CoinEnergyPlus)

namespace {

constexpr StoredValue<int> kAdvertsWatched{"ReclameCount"};
constexpr StoredValue<int> kLastAdvert{"LastViewingAdsTime"};

}  // namespace

void CoinEnergyPlus::onEnable() {
  // With no stored time the present moment stands in, so the span has only just begun and nothing
  // is removed.
  if (!lasts(kLastAdvert.getOr(currentDate()), AdCounterLifetime)) {
    kAdvertsWatched.remove();
    kLastAdvert.remove();
  }
  BtnPriceText->setText(toText(CoinPrice));
  if (GameAnaliticsManager::Instance) GameAnaliticsManager::Instance->runPrice = CoinPrice;
  ReclameBtn->setInteractive(kAdvertsWatched.get() < MaxAdViewsPerTime);
  if (AdManager::Instance) energy2->setText("+" + toText(AdManager::Instance->EnergyUnitPlus));
}

void CoinEnergyPlus::BtnPressed() {
  if (object().active() && buyEnergy(CoinPrice)) object().setActive(false);
}

void CoinEnergyPlus::TaskOnClick() {
  // The limit is checked again because the button is only updated in onEnable. An advert that
  // didn't succeed is not counted, and the window stays open.
  if (kAdvertsWatched.get() >= MaxAdViewsPerTime || !watchAdvertForEnergy()) return;
  kAdvertsWatched.set(cappedSum(kAdvertsWatched.get(), 1));
  kLastAdvert.set(currentDate());
  object().setActive(false);
}
