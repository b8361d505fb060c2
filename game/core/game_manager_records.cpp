#include <algorithm>

#include "engine/core/calendar.h"
#include "engine/core/run.h"
#include "engine/text/strings.h"
#include "game/core/game_clock.h"
#include "game/core/game_manager.h"
#include "game/core/saving/player_prefs_extend.h"
#include "game/core/saving/settings_extension.h"
#include "game/core/saving/shared_values.h"
#include "game/core/saving/stored_record.h"
#include "game/core/saving/utility_date_time.h"
#include "game/crafting/table/crafting_window_standard.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/items/crafting_blueprint.h"
#include "game/npcs/shops/shop_generator.h"

using _Game::Scripts::Shops::ShopGenerator;

namespace {

constexpr const char* kTraderBlueprintKey = "TraderBlueprintID";
constexpr std::string_view kTrader = "Trader";
constexpr const char* kBlueprintPointsKey = "BlueprintPoints";
constexpr const char* kFoundBlueprintsKey = "FoundingBlueprints";
constexpr const char* kReputationShopKey = "ReputationShop";
constexpr const char* kScavengerShopKey = "ScavengerShop";
constexpr const char* kRadioKey = "RadioMsg";
constexpr std::string_view kFirstRadioMessages = "0100011";  // one for each message: on the air or not
constexpr const char* kDrivingKey = "TravelTransportDiveState";
constexpr const char* kRestartAfterDeathKey = "DeleteInventoryAfterDeath";
constexpr const char* kFirstDayKey = "dateLiveInGame";
constexpr int kShopSlots = 8;

std::string keyOf(const char* record, Transport vehicle) {
  return record + toText(static_cast<int>(vehicle));
}

// "15=2;40=1"
template <class Key>
std::string pairsText(const Dictionary<Key, int>& values) {
  std::vector<std::string> pairs;
  for (const auto& [key, value] : values) {
    if constexpr (std::is_same_v<Key, std::string>) {
      pairs.push_back(key + "=" + toText(value));
    } else {
      pairs.push_back(toText(key) + "=" + toText(value));
    }
  }
  return join(pairs, ";");
}

template <class Key>
Dictionary<Key, int> readPairs(const std::string& text) {
  Dictionary<Key, int> values;
  for (const std::string& pair : split(text, ";")) {
    const auto parts = split(pair, "=");
    if (parts.size() < 2 || parts[0].empty()) continue;
    if constexpr (std::is_same_v<Key, std::string>) {
      values[parts[0]] = valueOf<int>(parts[1]);
    } else {
      values[valueOf<Key>(parts[0])] = valueOf<int>(parts[1]);
    }
  }
  return values;
}

// Different things, drawn from all that may be sold, one for each slot.
Dictionary<int, int> drawShop(const std::function<bool(const InventoryItemBase&)>& isForSale) {
  std::vector<int> candidates;
  for (const InventoryItemBase* item : ItemManager::database()->items) {
    if (item && isForSale(*item)) candidates.push_back(static_cast<int>(item->ID()));
  }
  Dictionary<int, int> shop;
  for (int slot = 0; slot < kShopSlots && !candidates.empty(); ++slot) {
    const int drawn = dice().index(candidates.size());
    shop.add(slot, candidates[drawn]);
    candidates.erase(candidates.begin() + drawn);
  }
  return shop;
}

}  // namespace

void GameManager::readRecords() {
  traderDat = Stored::kTraderDate.getOr(CurrentDate() - traderInterval);
  traderBlueprintID = PlayerPrefsExtend::GetInt(kTraderBlueprintKey);
  dateLiveInGame();  // the first time, it is noted
  readTravelTransport();
  reputationShop = readRecord(kReputationShopKey, reputationShop, readPairs<int>);
  ShopGenerator::LoadShopData(*this);
  for (const auto& [key, line] : scavengerLines()) *line = PlayerPrefsExtend::GetInt(key, *line);
  foundingBlueprints = SettingsExtension::GetIntArray(kFoundBlueprintsKey);
  blueprintPoints = readRecord(kBlueprintPointsKey, blueprintPoints, readPairs<std::string>);
}

void GameManager::AddBlueprintPoints(int id, int points) {
  if (!blueprintPoints.add(toText(id), points)) return;
  PlayerPrefsExtend::SetString(kBlueprintPointsKey, pairsText(blueprintPoints));
}

void GameManager::ClearBlueprintPoints() {
  blueprintPoints.clear();
  PlayerPrefsExtend::SetString(kBlueprintPointsKey, "");
}

bool GameManager::WasLearnedFoundingBlueprint(int id) const {
  return std::ranges::find(foundingBlueprints, id) != foundingBlueprints.end();
}

void GameManager::AddSpecialBlueprint(int id) {
  if (WasLearnedFoundingBlueprint(id)) return;
  foundingBlueprints.push_back(id);
  SettingsExtension::SetIntArray(kFoundBlueprintsKey, foundingBlueprints);
  const auto& bench = CraftingWindowStandard::Instance;
  if (bench) bench->regenerateBlueprints = true;
}

int GameManager::GetCountBlueprintsNotLearning(int catID) const {
  const auto& bench = CraftingWindowStandard::Instance;
  if (!bench) return 0;
  const auto canBeLearned = [&](const CraftingBlueprint* blueprint) {
    return blueprint->playerLearnedBlueprint && blueprint->accessLevel <= LVL() && blueprint->accessPoints >= 1 &&
           !blueprintPoints.contains(std::to_string(blueprint->_ID)) &&
           (!blueprint->isFinding || WasLearnedFoundingBlueprint(blueprint->_ID));
  };
  std::ptrdiff_t count = 0;
  for (const auto& category : bench->craftingCategories) {
    if (catID == -1 || category->ID == catID) count += std::ranges::count_if(category->blueprints, canBeLearned);
  }
  return static_cast<int>(count);
}

int GameManager::GetTrader(std::string_view name) {
  if (name != kTrader) return 0;
  const int now = CurrentDate();
  if (traderDat > now) {
    traderDat = now;
    Stored::kTraderDate.set(traderDat);
  }
  const int elapsed = secondsBetween(traderDat, now);
  if (elapsed > traderInterval) return 1;
  if (elapsed < traderDurability) return 2;
  return elapsed > traderDurability && elapsed < traderInterval ? -1 : 0;
}

void GameManager::SaveTrader(std::string_view name, int blueprintID) {
  if (name != kTrader) return;
  traderDat = CurrentDate();
  traderBlueprintID = blueprintID;
  Stored::kTraderDate.set(traderDat);
  PlayerPrefsExtend::SetInt(kTraderBlueprintKey, traderBlueprintID);
}

void GameManager::GenerateTrader(std::string_view name) {
  const auto* blueprint = dice().pick(InventoryManager::GetBlueprints(BlueprintCategory::Trader));
  SaveTrader(name, blueprint ? blueprint->_ID : 0);
}

std::vector<std::pair<const char*, int*>> GameManager::scavengerLines() {
  return {{"ScavengerLine1", &scavengerLine1},
          {"ScavengerLine2", &scavengerLine2},
          {"ScavengerLine3", &scavengerLine3},
          {"CreditScavengerLine1", &creditScavengerLine1},
          {"CreditScavengerLine2", &creditScavengerLine2},
          {"CreditScavengerLine3", &creditScavengerLine3}};
}

void GameManager::GenarateScavenger(std::string_view currency) {
  const bool forCredits = !currency.empty();
  if (forCredits) {
    creditScavengerLine1 = 1;
    creditScavengerLine2 = creditScavengerLine3 = 0;
  } else {
    scavengerLine1 = 1;
    scavengerLine2 = scavengerLine3 = 0;
  }
  SaveScavenger(forCredits);
}

void GameManager::SaveScavenger(bool ind) {
  for (const auto& [key, line] : scavengerLines()) {
    const bool forCredits = std::string_view(key).starts_with("Credit");
    if (forCredits == ind) PlayerPrefsExtend::SetInt(key, *line);
  }
}

void GameManager::GenarateReputationShop() {
  reputationShop = drawShop([](const InventoryItemBase& item) { return item.ReputationCoins() > 0; });
  PlayerPrefsExtend::SetString(kReputationShopKey, pairsText(reputationShop));
}

void GameManager::GenarateScavengerShop() {
  scavengerShop =
      drawShop([](const InventoryItemBase& item) { return item.Coins() > 0 && !item.IsOf(ItemNameCategory::Trash); });
  PlayerPrefsExtend::SetString(kScavengerShopKey, pairsText(scavengerShop));
}

void GameManager::RemoveItemReputationShop(int itemID) {
  removeFirst(reputationShop, itemID);
  PlayerPrefsExtend::SetString(kReputationShopKey, pairsText(reputationShop));
}

void GameManager::RemoveItemScavengerShop(int itemID) {
  removeFirst(scavengerShop, itemID);
  PlayerPrefsExtend::SetString(kScavengerShopKey, pairsText(scavengerShop));
}

void GameManager::removeFirst(Dictionary<int, int>& shop, int itemID) {
  for (const auto& [slot, item] : shop) {
    if (item != itemID) continue;
    shop.erase(slot);
    return;
  }
}

void GameManager::GenarateTheShop(Shop& shop, Corvane::Inventory::TypeShop typeShop) {
  ShopGenerator::GenarateTheShop(shop, typeShop, *this);
}

void GameManager::GenerateBarMenu(int size) {
  ShopGenerator::GenerateBarMenu(bar, size);
}

void GameManager::RemoveItemShop(Shop& shop, int itemID, int amount) {
  ShopGenerator::RemoveItemShop(shop, itemID, amount);
}

bool GameManager::GetQuestStateForAlchemy(int id) {
  return ShopGenerator::GetQuestStateForAlchemy(id);
}

void GameManager::RadioMsg(int msg, int send) {
  std::string messages = GetRadioMsg();
  if (msg < 1 || msg > static_cast<int>(messages.size())) return;
  messages[msg - 1] = send > 0 ? '1' : '0';
  PlayerPrefsExtend::SetString(kRadioKey, messages);
}

std::string GameManager::GetRadioMsg() const {
  return PlayerPrefsExtend::GetString(kRadioKey, kFirstRadioMessages);
}

void GameManager::readTravelTransport() {
  travelTransport = Stored::kTransport.get();
  travelTransportName = PlayerPrefsExtend::GetString(keyOf("TravelTransportName_", travelTransport));
  travelTransportDriving = PlayerPrefsExtend::GetInt(kDrivingKey) == 1;
}

void GameManager::SaveTravelTransport(Transport vehicle, const std::string& name) {
  travelTransport = vehicle;
  travelTransportName = name;
  Stored::kTransport.set(vehicle);
  PlayerPrefsExtend::SetString(keyOf("TravelTransportName_", vehicle), name);
  PlayerPrefsExtend::SetInt(keyOf("TravelTransportScene_", vehicle), static_cast<int>(CurrentSceneName));
  PlayerPrefsExtend::SetInt(kDrivingKey, travelTransportDriving ? 1 : 0);
}

bool GameManager::DoRestartHeroAfterDeath() {
  return PlayerPrefsExtend::GetInt(kRestartAfterDeathKey) == 1;
}

void GameManager::SetDoRestartHeroAfterDeath(bool restart) {
  PlayerPrefsExtend::SetInt(kRestartAfterDeathKey, restart ? 1 : 0);
}

std::string GameManager::UniqueQuestItemAfterDeath() {
  return Stored::kQuestItemsAfterDeath.get();
}

void GameManager::SetUniqueQuestItemAfterDeath(const std::string& items) {
  Stored::kQuestItemsAfterDeath.set(items);
}

DateTime GameManager::dateLiveInGame() {
  const DateTime date = UtilityDateTime::GetDateTimeFromPrefs(kFirstDayKey);
  if (date != DateTime()) return date;
  const DateTime now = trustedLocalNow();
  SetDateLiveInGame(now);
  return now;
}

void GameManager::SetDateLiveInGame(const DateTime& date) {
  UtilityDateTime::SetDateTimeToPrefs(kFirstDayKey, date);
}
