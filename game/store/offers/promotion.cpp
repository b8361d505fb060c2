/*
 * Gives a pack in return for opening the first of the links to other games. A stored flag, which
 * the offer's condition reads too, makes take do nothing the second time or when there is no link.
 */
#include "game/store/offers/promotion.h"

#include "engine/platform/device.h"
#include "game/services/game_analitics_manager.h"
#include "game/store/catalogue/store_packs_config.h"
#include "game/store/offers/offer_controller.h"
#include "game/store/offers/offers_condition.h"
#include "game/store/store.h"
#include "game/ui/popups/outside_links.h"

bool Promotion::hasLink() {
  return !outsideLinks().otherGames.empty();
}

void Promotion::take(const PackConfig& config, std::string_view from) {
  if (!hasLink() || OffersCondition::Promotion_1.get()) return;
  OfferController::LastOfferWasBoughtFrom.set(from);
  openLink(outsideLinks().otherGames.front());
  // Set before the pack is given, so a repeated call made while it is being handed over returns at
  // once.
  OffersCondition::Promotion_1.set(true);
  Store::Instance->BuyStaticPack(config.idLong);
  if (GameAnaliticsManager::Instance)
    GameAnaliticsManager::Instance->EnyCustomEvent("Main_Quests", 0, {{"DavaZivOruraru_1", "1Enteredthelocation"}});
}
