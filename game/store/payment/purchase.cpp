/*
 * Reports a delivered purchase to the analytics and to the game server, each on its own. An
 * exception from either report is caught and logged, so that the caller can go on with the rest of
 * the delivery. Where a service has no instance, its report is left out without a word.
 */
#include "game/store/payment/purchase.h"

#include "engine/core/log.h"
#include "game/services/game_analitics_manager.h"
#include "game/services/server_manager.h"
#include "game/store/catalogue/store_packs.h"

namespace {

// "pack_3 - Raider's box". What the catalogue doesn't hold goes by its id alone.
std::string reportedName(const Purchase& purchase) {
  const std::string idShort = shortIdOf(purchase.id);
  const PackData* data = StorePacks::Instance->packs.find(idShort);
  return idShort + " - " + (data ? data->namePackEnglish() : purchase.id);
}

}  // namespace

void SendAnalytics(const Purchase& purchase) {
  if (!GameAnaliticsManager::Instance) return;
  try {
    // The name is built inside the try, so a failure in the catalogue lookup is logged as well.
    GameAnaliticsManager::Instance->Payment(reportedName(purchase) + "(MAIN)", purchase.transactionID, purchase.price,
                                            purchase.currency, shortIdOf(purchase.id), purchase.isWebPay);
  } catch (const std::exception& error) {
    logError("Analitics.   {}", error.what());
  }
}

void SendPaymentToServer(const Purchase& purchase) {
  auto* server = Corvane::Server::ServerManager::Instance.get();
  if (!server) return;
  const PackConfig* config = StorePacks::Instance->storePacksConfig->find(purchase.id);
  try {
    // A purchase that the configuration doesn't know is still sent, with 0 as its dollar price.
    server->SetBuy("", reportedName(purchase) + " (MAIN)", purchase.transactionID, purchase.price, purchase.currency,
                   config ? config->priceUSD : 0, purchase.id);
  } catch (const std::exception& error) {
    logError("Send transaction info to server.   {}", error.what());
  }
}
