#pragma once

#include <map>

#include "engine/core/component.h"
#include "engine/core/per_run.h"
#include "game/core/names/short_names.h"
#include "game/core/saving/stored_value.h"

namespace Corvane::Inventory {
enum class TypeShopCurrency : int;
struct ShopCharge;
}  // namespace Corvane::Inventory

// Tells the analytics what the player does. Absent where analytics may not run; every caller tests for that.
class GameAnaliticsManager : public Component {
 public:
  static inline PerRun<Ref<GameAnaliticsManager>> Instance;

  virtual void AppLaunch(const std::string& way) = 0;
  virtual void StartPlayerLevelProgressionEvent(int level) = 0;
  virtual void LevelUp(int level) = 0;
  virtual void LicenseAgreement(const std::string& decision) = 0;
  virtual void OpenNewsWindow() = 0;
  virtual void CloseNewsWindow() {}
  // What the player does on the HUD and in its popups, at the place `location1`.
  virtual void VisitLocation() {}
  virtual void ExitLocation() {}
  virtual void Tutorial(const std::string& /*step*/, const std::string& /*id*/) {}
  virtual void RulesTap() {}
  virtual void Death(const std::string& /*aliveTime*/) {}
  virtual void ReanimateTap() {}
  virtual void ResurrectTap() {}
  virtual void ExitTap(const std::string& /*decision*/) {}
  virtual void BlogTap(const std::string& /*network*/) {}
  virtual void WatchVideo() {}
  // On the map.
  virtual void MapLocationReach(const std::string& /*location*/) {}
  virtual void ReplenishEnergyForRunning(const std::string& /*decision*/) {}
  virtual void InAppPurchase(const std::string& /*item*/, const std::string& /*category*/, int /*amount*/,
                             int /*price*/, const std::string& /*currency*/) {}
  virtual void HalvardQuestStart(const std::string& /*questID*/) {}
  virtual void HalvardQuestFinish(const std::string& /*questID*/, const std::string& /*state*/) {}
  virtual void RestartQuest(const std::string& /*questID*/) {}
  // In the store.
  virtual void Payment(const std::string& /*name*/, const std::string& /*transactionID*/, double /*price*/,
                       const std::string& /*currency*/, const std::string& /*packID*/, bool /*sendWebPay*/) {}
  virtual void ShowSpecialOffer(const std::string& /*idOffer*/, const std::string& /*idPack*/) {}
  virtual void BuySpecialOffer(const std::string& /*idOffer*/, const std::string& /*idPack*/) {}
  virtual void OfferBuyFrom(const std::string& /*position*/) {}
  virtual void PromoCode(const std::string& /*promoName*/) {}
  virtual void PlayerTriedToBuyItem(const std::string& /*packID*/) {}
  virtual void EnyCustomEvent(const std::string& /*eventName*/, int /*valueTypeInt*/,
                              const std::map<std::string, std::string>& /*keyValueParams*/) {}
  virtual void CreateGame() = 0;
  // What he does to his base.
  virtual void PlacingBuildingItem(const std::string& /*type*/, const std::string& /*itemName*/) {}
  virtual void RepairBuildingWithGold(const std::string& /*item*/, int /*number*/, int /*percent*/, int /*gold*/) {}
  virtual void RepairBuildingWithResources(const std::string& /*item*/, int /*number*/, int /*percent*/) {}
  virtual void SetFreeBoxSticker(const std::string& /*style*/, const std::string& /*sticker*/) {}
  virtual void SetPaidBoxSticker(const std::string& /*style*/, const std::string& /*sticker*/, int /*gold*/) {}

  virtual void AuthInCloud() = 0;
  virtual void Cutscene(int sceneNumber, const std::string& action) = 0;
  virtual void OpenDealBox(const std::string& items) = 0;
  virtual void StartIntermediateScene() = 0;  // the loading screen has opened
  // Something could not be made, and why.
  virtual void CraftButtonTap(const std::string& categoryName, const std::string& itemName,
                              const std::string& reason) = 0;
  virtual void StartCrafting(const std::string& /*machine*/, int /*itemID*/, const std::string& /*itemName*/,
                             const std::string& /*act*/) {}
  virtual void SpeedUpCrafting(const std::string& /*machine*/, int /*itemID*/, const std::string& /*itemName*/,
                               const std::string& /*price*/, const std::string& /*act*/) {}

  // What he buys and sells.
  virtual void ChangeShopCurrencyForItems(const InventoryItemBase&, Corvane::Inventory::TypeShopCurrency,
                                          const Corvane::Inventory::ShopCharge&) {}
  virtual void ChangeItemsForCaps(const std::string& /*item*/, int /*number*/, const std::string& /*coinsName*/,
                                  int /*sum*/) {}

  // Adds to one of the sums below, where there are analytics.
  static void count(const StoredValue<int>& sum, int amount) {
    if (Instance) sum.set(sum.get() + amount);
  }

  // Points for blueprints that the player has spent and earned so far.
  static int points_spent();
  static void SetPointsSpent(int points);
  static int points_earned();
  static void SetPointsEarned(int points);
  static constexpr StoredValue<int> skill_points_earned{"skill_points_earned"};
  static constexpr StoredValue<int> skill_points_spent{"skill_points_spent"};
  static constexpr StoredValue<int> gold_spent{"gold_spent"};
  static constexpr StoredValue<int> gold_earned{"gold_earned"};
  static constexpr StoredValue<int> credit_earned{"credit_earned"};
  static constexpr StoredValue<int> cap_earned{"cap_earned"};
  static constexpr StoredValue<int> reputation_spent{"reputation_spent"};
  static constexpr StoredValue<int> ads_viewing_gold{"ads_viewing_gold"};

  std::string location1;
  std::string cartType;   // where the last offer was bought
  bool rickTask = false;  // the first errand of the tutorial was done
};
