/*
 * Turns calls from the game into named events with text parameters and hands them to the
 * platform's analytics service. An event method builds its parameters and passes them either to
 * `report`, which sends them as they are, or to `reportHere`, which first adds the place and the
 * player's level. Place, run price and cart type are read from public fields at the moment of the
 * call, so they have to be up to date before the event. Beside the events, running totals are kept
 * in the player's stored values, whether or not an event is sent.
 */
#include "game/services/game_analitics_manager.h"

#include "engine/core/log.h"
#include "engine/platform/services.h"
#include "game/core/capped_sum.h"
#include "game/core/game_manager.h"
#include "game/core/saving/player_prefs_extend.h"
#include "game/inventory/items/inventory_item_base.h"
#include "game/npcs/purse.h"
#include "game/npcs/shops/shop_bill.h"
#include "game/start/load_main_menu.h"
#include "game/start/locating.h"

REGISTER(GameAnaliticsManager)

namespace {

// `reportHere` fills in this entry by default, and some events below set it themselves. Both must
// use the same key, or an event would carry two places.
constexpr const char* kPlace = "fb_location";

}  // namespace

// Both conditions are looked at once, here, so they must be settled before the component is
// created. If either rules analytics out, `Instance` stays empty although the component exists,
// and `count` then leaves the sums alone.
void GameAnaliticsManager::onCreate() {
  if (!Locating::IsForbiddenCountry && !LoadMainMenu::isChinese()) Instance = this;
}

// Whatever goes wrong in the provider, the deed that is told of goes on.
void GameAnaliticsManager::report(const std::string& event, const Parameters& parameters) {
  // An event that makes the provider throw is logged and dropped; it is not tried again.
  try {
    services().analytics->report(event, parameters);
  } catch (const std::exception& error) {
    logError("Analitics FB error    {}", error.what());
  }
}

// The parameters come by value, so the additions stay out of the caller's map.
void GameAnaliticsManager::reportHere(const std::string& event, Parameters parameters) const {
  // An entry that is already there wins. With `location1` at "Home", `MapLocationReach("Forest")`
  // still sends "Forest", while `RulesTap` sends "Home".
  parameters.try_emplace(kPlace, location1);
  // Before a game runs there is no level to tell, and the entry is left out instead of being sent
  // as zero.
  if (GameManager::Instance) parameters["fb_level"] = toText(GameManager::Instance->LVL());
  report(event, parameters);
}

// Goes through `report`, because neither a place nor a level need exist this early.
void GameAnaliticsManager::AppLaunch(const std::string& way) {
  report("AppLaunch", {{"way", way}});
}

void GameAnaliticsManager::LicenseAgreement(const std::string& decision) {
  report("LicenseAgreement", {{"decision", decision}});
}

void GameAnaliticsManager::OpenNewsWindow() {
  report("OpenNewsWindow");
}

void GameAnaliticsManager::CloseNewsWindow() {
  report("CloseNewsWindow");
}

void GameAnaliticsManager::AuthInCloud() {
  report("AuthInCloud");
}

void GameAnaliticsManager::CreateGame() {
  report("CreateGame");
}

void GameAnaliticsManager::StartIntermediateScene() {
  report("StartIntermediateScene");
}

void GameAnaliticsManager::StartPlayerLevelProgressionEvent(int level) {
  report("StartPlayerLevelProgressionEvent", {{"level", toText(level)}});
}

// The level serves as both number and name: level 7 sends "7" twice. The other entries are the
// same for every level.
void GameAnaliticsManager::LevelUp(int level) {
  report("level_start", {{"level_number", toText(level)},
                         {"level_name", toText(level)},
                         {"level_count", "1"},
                         {"level_diff", "normal"},
                         {"level_loop", "1"},
                         {"level_random", "0"},
                         {"level_type", "normal"}});
}

void GameAnaliticsManager::Cutscene(int _scene_number, const std::string& _action) {
  report("fb_cutscene", {{"fb_scene_number", toText(_scene_number)}, {"fb_action", _action}});
}

void GameAnaliticsManager::Tutorial(const std::string& _state, const std::string& _id) {
  report("fb_mobile_tutorial_completion", {{"fb_content_id", _state}, {"fb_success", _state}});
  // With an empty id only the event above goes out.
  if (!_id.empty()) report("Tutorial", {{"state", _state}, {"id", _id}});
}

// One start is told under two event names with the same parameters, so a total over both names
// counts each quest twice.
void GameAnaliticsManager::HalvardQuestStart(const std::string& questID) {
  for (const char* event : {"start_quest", "fb_halvard_quest_start"}) reportHere(event, {{"fb_quest_id", questID}});
}

// Mirrors the pair of events at the start, with the status added as the caller worded it.
void GameAnaliticsManager::HalvardQuestFinish(const std::string& questID, const std::string& status) {
  for (const char* event : {"end_quest", "fb_halvard_quest_finish"})
    reportHere(event, {{"fb_quest_id", questID}, {"fb_status", status}});
}

// `location1` must already hold the new place here, and must still hold the old one when
// `ExitLocation` is called.
void GameAnaliticsManager::VisitLocation() {
  reportHere("VisitLocation");
}

void GameAnaliticsManager::ExitLocation() {
  reportHere("ExitLocation");
}

void GameAnaliticsManager::RulesTap() {
  reportHere("RulesTap");
}

// The time arrives as finished text and is passed on unchanged, so its format is up to the caller.
void GameAnaliticsManager::Death(const std::string& aliveTime) {
  reportHere("Death", {{"aliveTime", aliveTime}});
}

void GameAnaliticsManager::ResurrectTap() {
  reportHere("ResurrectTap");
}

void GameAnaliticsManager::ReanimateTap() {
  reportHere("ReanimateTap");
}

void GameAnaliticsManager::ExitTap(const std::string& decision) {
  reportHere("ExitTap", {{"decision", decision}});
}

void GameAnaliticsManager::BlogTap(const std::string& network) {
  reportHere("BlogTap", {{"network", network}});
}

void GameAnaliticsManager::StartEnemyWave() {
  reportHere("StartEnemyWave");
}

void GameAnaliticsManager::StopEnemyWave() {
  reportHere("StopEnemyWave");
}

void GameAnaliticsManager::WatchVideo() {
  reportHere("fb_watch_video");
}

void GameAnaliticsManager::OpenDealBox(const std::string& givenItem) {
  reportHere("fb_open_deal_box", {{"fb_given_item", givenItem}});
}

// The place reached is given outright, since `location1` may still name another one.
void GameAnaliticsManager::MapLocationReach(const std::string& location) {
  reportHere("MapLocationReach", {{kPlace, location}});
}

// The place is "Map" whatever `location1` says. The price is not an argument: it is the last value
// put into `runPrice`, and 0 if none was.
void GameAnaliticsManager::ReplenishEnergyForRunning(const std::string& decision) {
  reportHere("ReplenishEnergyForRunning", {{kPlace, "Map"}, {"decision", decision}, {"runPrice", toText(runPrice)}});
}

// Building is told as happening at "Home", even if `location1` holds something else; the level is
// still added.
void GameAnaliticsManager::PlacingBuildingItem(const std::string& type, const std::string& itemName) {
  reportHere("PlacingBuildingItem", {{kPlace, "Home"}, {"type", type}, {"itemName", itemName}});
}

// Sent without place and level. The gold is only told of here: `gold_spent` does not change, so
// whoever keeps that sum must call `count` as well.
void GameAnaliticsManager::RepairBuildingWithGold(const std::string& _item, int _number, int _percent, int _gold) {
  report("fb_repair_building_with_gold", {{"fb_item", _item},
                                          {"fb_number", toText(_number)},
                                          {"fb_percent", toText(_percent)},
                                          {"fb_gold", toText(_gold)}});
}

void GameAnaliticsManager::RepairBuildingWithResources(const std::string& _item, int _number, int _percent) {
  report("fb_repair_building_with_resources",
         {{"fb_item", _item}, {"fb_number", toText(_number)}, {"fb_percent", toText(_percent)}});
}

void GameAnaliticsManager::SetFreeBoxSticker(const std::string& _style, const std::string& _sticker) {
  report("fb_set_free_box_sticker", {{"fb_style", _style}, {"fb_sticker", _sticker}});
}

// Differs from the free sticker by its event name and the gold, which is not added to `gold_spent`
// here either.
void GameAnaliticsManager::SetPaidBoxSticker(const std::string& _style, const std::string& _sticker, int _gold) {
  report("fb_set_paid_box_sticker", {{"fb_style", _style}, {"fb_sticker", _sticker}, {"fb_gold", toText(_gold)}});
}

void GameAnaliticsManager::CraftButtonTap(const std::string& section, const std::string& itemName,
                                          const std::string& result) {
  report("CraftButtonTap", {{"section", section}, {"itemName", itemName}, {"result", result}});
}

// The item goes out by number and by name, so the event can be read without a table of items.
void GameAnaliticsManager::StartCrafting(const std::string& _machine, int _item_id, const std::string& _item_name,
                                         const std::string& _act) {
  report("StartCrafting",
         {{"machine", _machine}, {"item_id", toText(_item_id)}, {"item_name", _item_name}, {"act", _act}});
}

// The price is text already and is sent as it came, unlike the whole numbers that other events
// convert here.
void GameAnaliticsManager::SpeedUpCrafting(const std::string& _machine, int _item_id, const std::string& _item_name,
                                           const std::string& _price, const std::string& _act) {
  report("SpeedUpCrafting", {{"machine", _machine},
                             {"item_id", toText(_item_id)},
                             {"item_name", _item_name},
                             {"price", _price},
                             {"act", _act}});
}

// Keys are sent exactly as spelt, some with a prefix and some without. Another spelling would be
// another parameter to whoever reads the events.
void GameAnaliticsManager::ChangeItemsForCaps(const std::string& item, int number, const std::string& coinsName,
                                              int sum) {
  reportHere("fb_change_items_for_caps",
             {{"fb_item", item}, {"fb_number", toText(number)}, {"coinsName", coinsName}, {"sum", toText(sum)}});
}

// Does two things: it adds the gold part of the price to the stored sum, then tells of the
// purchase.
void GameAnaliticsManager::ChangeShopCurrencyForItems(const InventoryItemBase& item,
                                                      Corvane::Inventory::TypeShopCurrency shopCurrency,
                                                      const Corvane::Inventory::ShopCharge& split) {
  const bool isInGold = shopCurrency == Corvane::Inventory::TypeShopCurrency::Gold;
  // The surcharge is in gold whatever the shop takes; the price itself counts only if the shop
  // takes gold. A price of 50 with a surcharge of 10 adds 60 in a gold shop and 10 in any other.
  count(gold_spent, split.SurchargeGoldPerItem + (isInGold ? split.ShopCurrencyValue : 0));
  // Here the two parts stay separate. The gold purchase of 50 and 10 sends "50" as price and "10"
  // as gold, not the 60 that was counted.
  reportHere("ChangeShopCurrencyForItems", {{"item", toText(item.ID())},
                                            {"shopCurrency", textOf(shopCurrency)},
                                            {"price", toText(split.ShopCurrencyValue)},
                                            {"gold", toText(split.SurchargeGoldPerItem)}});
}

void GameAnaliticsManager::InAppPurchase(const std::string& item, const std::string& category, int amount, int price,
                                         const std::string& currency) {
  report("InAppPurchase", {{"item", item},
                           {"category", category},
                           {"amount", toText(amount)},
                           {"price", toText(price)},
                           {"currency", currency}});
}

// `cartType` comes from the field, not from the caller, so it must be set before the payment is
// told of. The price may have a fraction, unlike the one in `InAppPurchase`.
void GameAnaliticsManager::Payment(const std::string& name, const std::string& transactionID, double price,
                                   const std::string& currency, const std::string& packID, bool sendWebPay) {
  report("Payment", {{"name", name},
                     {"transactionID", transactionID},
                     {"price", toText(price)},
                     {"currency", currency},
                     {"packID", packID},
                     {"cartType", cartType},
                     {"webPay", toText(sendWebPay)}});
}

void GameAnaliticsManager::ShowSpecialOffer(const std::string& idOffer, const std::string& idPack) {
  report("fb_show_special_offer", {{"fb_id_offer", idOffer}, {"fb_id_pack", idPack}});
}

void GameAnaliticsManager::BuySpecialOffer(const std::string& idOffer, const std::string& idPack) {
  report("fb_buy_special_offer", {{"fb_id_offer", idOffer}, {"fb_id_pack", idPack}});
}

void GameAnaliticsManager::OfferBuyFrom(const std::string& position) {
  report("OfferBuyFrom", {{"position", position}});
}

void GameAnaliticsManager::PromoCode(const std::string& promoName) {
  report("PromoCode", {{"promoName", promoName}});
}

// The number is ignored. Name and parameters go out as given, without place or level, so a caller
// who wants those must add them.
void GameAnaliticsManager::EnyCustomEvent(const std::string& eventName, int, const Parameters& keyValueParams) {
  report(eventName, keyValueParams);
}

// Reads the stored sum, adds through `cappedSum` and writes the result back. `sum` can be const
// because it only names the stored entry; the object itself does not change.
void GameAnaliticsManager::count(const StoredValue<int>& sum, int amount) {
  if (Instance) sum.set(cappedSum(sum.get(), amount));
}

int GameAnaliticsManager::points_spent() {
  return PlayerPrefsExtend::GetInt("points_spent");
}

// Replaces the total instead of adding to it, and does so even without an `Instance`, unlike
// `count`. After 10 points, spending 3 more means passing 13.
void GameAnaliticsManager::SetPointsSpent(int points) {
  PlayerPrefsExtend::SetInt("points_spent", points);
}

int GameAnaliticsManager::points_earned() {
  return PlayerPrefsExtend::GetInt("points_earned");
}

// Also takes the whole new total. Earned and spent points have separate keys, so spending does not
// lower what was earned.
void GameAnaliticsManager::SetPointsEarned(int points) {
  PlayerPrefsExtend::SetInt("points_earned", points);
}
