/*
 * Keeps small facts about the player between runs: radio messages on the air, the vehicle he
 * travels with, what follows his death, and his first day. The records are read and written
 * straight through the stored preferences; of them, only the vehicle is mirrored in members, which
 * readTravelTransport fills and SaveTravelTransport updates together with the store. The shop
 * methods hand their work on to ShopGenerator.
 */
#include "engine/core/calendar.h"
#include "game/core/game_manager.h"
#include "game/core/saving/player_prefs_extend.h"
#include "game/core/saving/shared_values.h"
#include "game/core/saving/utility_date_time.h"
#include "game/npcs/shops/shop_generator.h"

using _Game::Scripts::Shops::ShopGenerator;

namespace {

constexpr const char* kRadioKey = "RadioMsg";
constexpr std::string_view kFirstRadioMessages = "0100011";  // one for each message: on the air or not
constexpr const char* kDrivingKey = "TravelTransportDiveState";
constexpr const char* kRestartAfterDeathKey = "DeleteInventoryAfterDeath";
constexpr const char* kFirstDayKey = "dateLiveInGame";

// The number of the vehicle ends the key, so each vehicle has its own record: number 2 gives
// "TravelTransportName_2". Renumbering Transport would part saved names from their vehicles.
std::string keyOf(const char* record, Transport vehicle) {
  return record + toText(static_cast<int>(vehicle));
}

}  // namespace

int GameManager::GetCountBlueprintsNotLearning(int catID) const {
  return countLearnable(catID, LVL());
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
  // Messages count from 1 and the text from 0. Turning on message 3 changes "0100011" to
  // "0110011"; a number outside the text changes nothing.
  if (msg < 1 || msg > static_cast<int>(messages.size())) return;
  messages[msg - 1] = send > 0 ? '1' : '0';
  PlayerPrefsExtend::SetString(kRadioKey, messages);
}

std::string GameManager::GetRadioMsg() const {
  return PlayerPrefsExtend::GetString(kRadioKey, kFirstRadioMessages);
}

void GameManager::readTravelTransport() {
  // The vehicle must be read first, because the key of its name is built from it.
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
  // Whether he is driving is no parameter: the member has to be right before this is called.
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
  // A default DateTime stands for no stored date. The first call then stores the present moment,
  // so later calls give that same day.
  if (date != DateTime()) return date;
  const DateTime now = trustedLocalNow();
  SetDateLiveInGame(now);
  return now;
}

void GameManager::SetDateLiveInGame(const DateTime& date) {
  UtilityDateTime::SetDateTimeToPrefs(kFirstDayKey, date);
}
