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

// Tells the platform's `Analytics` what the player does. Absent where analytics may not run; every caller tests for
// that.
class GameAnaliticsManager : public Component {
 public:
  using Parameters = std::map<std::string, std::string>;

  static inline PerRun<Ref<GameAnaliticsManager>> Instance;

  // From the start to the first place.
  void AppLaunch(const std::string& way);
  void LicenseAgreement(const std::string& decision);
  void OpenNewsWindow();
  void CloseNewsWindow();
  void AuthInCloud();
  void CreateGame();
  void StartIntermediateScene();
  void StartPlayerLevelProgressionEvent(int level);

  // The story.
  void LevelUp(int level);
  void Cutscene(int _scene_number, const std::string& _action);
  void Tutorial(const std::string& _state, const std::string& _id);
  void HalvardQuestStart(const std::string& questID);
  void HalvardQuestFinish(const std::string& questID, const std::string& status);

  // What he does where he is, told with `location1` and his level.
  void VisitLocation();
  void ExitLocation();
  void RulesTap();
  void Death(const std::string& aliveTime);
  void ResurrectTap();
  void ReanimateTap();
  void ExitTap(const std::string& decision);
  void BlogTap(const std::string& network);
  void StartEnemyWave();
  void StopEnemyWave();
  void WatchVideo();
  void OpenDealBox(const std::string& givenItem);

  // On the map.
  void MapLocationReach(const std::string& location);
  void ReplenishEnergyForRunning(const std::string& decision);

  // At home.
  void PlacingBuildingItem(const std::string& type, const std::string& itemName);
  void RepairBuildingWithGold(const std::string& _item, int _number, int _percent, int _gold);
  void RepairBuildingWithResources(const std::string& _item, int _number, int _percent);
  void SetFreeBoxSticker(const std::string& _style, const std::string& _sticker);
  void SetPaidBoxSticker(const std::string& _style, const std::string& _sticker, int _gold);
  void CraftButtonTap(const std::string& section, const std::string& itemName, const std::string& result);
  void StartCrafting(const std::string& _machine, int _item_id, const std::string& _item_name, const std::string& _act);
  void SpeedUpCrafting(const std::string& _machine, int _item_id, const std::string& _item_name,
                       const std::string& _price, const std::string& _act);

  // What he buys and sells.
  void ChangeItemsForCaps(const std::string& item, int number, const std::string& coinsName, int sum);
  void ChangeShopCurrencyForItems(const InventoryItemBase& item, Corvane::Inventory::TypeShopCurrency shopCurrency,
                                  const Corvane::Inventory::ShopCharge& split);
  void InAppPurchase(const std::string& item, const std::string& category, int amount, int price,
                     const std::string& currency);
  void Payment(const std::string& name, const std::string& transactionID, double price, const std::string& currency,
               const std::string& packID, bool sendWebPay);
  void ShowSpecialOffer(const std::string& idOffer, const std::string& idPack);
  void BuySpecialOffer(const std::string& idOffer, const std::string& idPack);
  void OfferBuyFrom(const std::string& position);
  void PromoCode(const std::string& promoName);

  void EnyCustomEvent(const std::string& eventName, int valueTypeInt, const Parameters& keyValueParams);
  // Nobody wants to know of these at present.
  void Repare(const std::string& /*objectName*/) {}
  void RestartQuest(const std::string& /*questID*/) {}
  void PlayerTriedToBuyItem(const std::string& /*packID*/) {}

  // Adds to one of the sums below, where there are analytics.
  static void count(const StoredValue<int>& sum, int amount);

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
  static constexpr StoredValue<int> reputation_earned{"reputation_earned"};
  static constexpr StoredValue<int> reputation_spent{"reputation_spent"};
  static constexpr StoredValue<int> ads_viewing_gold{"ads_viewing_gold"};

  void onCreate() override;

  std::string location1;  // the place of the next events
  int runPrice = 0;       // of energy, as it was last shown
  std::string cartType;   // where the last offer was bought
  bool rickTask = false;  // the first errand of the tutorial was done

 private:
  static void report(const std::string& event, const Parameters& parameters = {});
  void reportHere(const std::string& event, Parameters parameters = {}) const;
};
