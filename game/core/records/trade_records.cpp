/*
 * Runs the trader's timetable, the scavenger's progress and the stock of two shops. The timetable
 * hangs on one date, `traderDat`: `GetTrader` derives the state from the time passed since, and
 * `SaveTrader` starts it anew. Each change made by a method here is written to the settings at
 * once. `readTrade` fills the fields from there and belongs before the first question.
 */
#include "game/core/records/trade_records.h"

#include "game/core/game_clock.h"
#include "game/core/saving/number_pairs.h"
#include "game/core/saving/player_prefs_extend.h"
#include "game/core/saving/shared_values.h"
#include "game/core/saving/stored_record.h"
#include "game/inventory/inventory_manager.h"
#include "game/inventory/items/crafting_blueprint.h"

namespace {

constexpr const char* kTraderBlueprintKey = "TraderBlueprintID";
constexpr std::string_view kTrader = "Trader";
constexpr const char* kReputationShopKey = "ReputationShop";
constexpr const char* kScavengerShopKey = "ScavengerShop";
constexpr int kShopSlots = 8;

// Different things, drawn from all that may be sold, one for each slot.
Dictionary<int, int> drawShop(const std::function<bool(const InventoryItemBase&)>& isForSale) {
  std::vector<int> candidates;
  for (const InventoryItemBase* item : ItemManager::database()->items) {
    if (item && isForSale(*item)) candidates.push_back(static_cast<int>(item->ID()));
  }
  Dictionary<int, int> shop;
  for (int slot = 0; slot < kShopSlots && !candidates.empty(); ++slot) {
    // The drawn ID leaves the candidates, so it can't fill a second slot. With only 5 candidates,
    // slots 0 to 4 are filled and the rest don't exist.
    const int drawn = dice().index(candidates.size());
    shop.add(slot, candidates[drawn]);
    candidates.erase(candidates.begin() + drawn);
  }
  return shop;
}

void removeFirst(Dictionary<int, int>& shop, int itemID) {
  for (const auto& [slot, item] : shop) {
    if (item != itemID) continue;
    shop.erase(slot);
    // Leaves at once, since the erasing has changed the dictionary that the loop walks through.
    return;
  }
}

}  // namespace

void TradeRecords::readTrade() {
  // With no stored date, the last visit counts as one full interval ago, so the trader is due as
  // soon as more time passes.
  traderDat = Stored::kTraderDate.getOr(currentDate() - traderInterval);
  traderBlueprintID = PlayerPrefsExtend::GetInt(kTraderBlueprintKey);
  reputationShop = readRecord(kReputationShopKey, reputationShop, readPairs<int>);
  // The line's present value serves as the default, so without a stored value the first lines stay
  // 1 and the others 0.
  for (const auto& [key, line] : scavengerLines()) *line = PlayerPrefsExtend::GetInt(key, *line);
}

int TradeRecords::GetTrader(std::string_view name) {
  if (name != kTrader) return 0;
  const int now = currentDate();
  // A date in the future, as after the clock was set back, would give a negative time; the visit
  // then starts anew from now.
  if (traderDat > now) {
    traderDat = now;
    Stored::kTraderDate.set(traderDat);
  }
  const int elapsed = secondsBetween(traderDat, now);
  // With the defaults: up to 43199 seconds he is here (2), from 43201 to 86399 gone (−1), from
  // 86401 due (1). Exactly 43200 and 86400 give 0.
  if (elapsed > traderInterval) return 1;
  if (elapsed < traderDurability) return 2;
  return elapsed > traderDurability && elapsed < traderInterval ? -1 : 0;
}

void TradeRecords::SaveTrader(std::string_view name, int blueprintID) {
  if (name != kTrader) return;
  traderDat = currentDate();
  traderBlueprintID = blueprintID;
  Stored::kTraderDate.set(traderDat);
  PlayerPrefsExtend::SetInt(kTraderBlueprintKey, traderBlueprintID);
}

void TradeRecords::GenerateTrader(std::string_view name) {
  const auto* blueprint = dice().pick(InventoryManager::GetBlueprints(BlueprintCategory::Trader));
  // If no blueprint can be drawn, the visit still begins, with 0 as the blueprint.
  SaveTrader(name, blueprint ? blueprint->_ID : 0);
}

// Ties each stored key to its field, for reading and saving alike. `SaveScavenger` tells the
// currencies apart by the start of the key, so a new line for credits needs one that begins with
// "Credit". The pointers lead into this object and mustn't outlive it.
std::vector<std::pair<const char*, int*>> TradeRecords::scavengerLines() {
  return {{"ScavengerLine1", &scavengerLine1},
          {"ScavengerLine2", &scavengerLine2},
          {"ScavengerLine3", &scavengerLine3},
          {"CreditScavengerLine1", &creditScavengerLine1},
          {"CreditScavengerLine2", &creditScavengerLine2},
          {"CreditScavengerLine3", &creditScavengerLine3}};
}

void TradeRecords::GenarateScavenger(std::string_view currency) {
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

void TradeRecords::SaveScavenger(bool ind) {
  for (const auto& [key, line] : scavengerLines()) {
    const bool forCredits = std::string_view(key).starts_with("Credit");
    if (forCredits == ind) PlayerPrefsExtend::SetInt(key, *line);
  }
}

void TradeRecords::GenarateReputationShop() {
  reputationShop = drawShop([](const InventoryItemBase& item) { return item.ReputationCoins() > 0; });
  PlayerPrefsExtend::SetString(kReputationShopKey, pairsText(reputationShop));
}

void TradeRecords::GenarateScavengerShop() {
  scavengerShop =
      drawShop([](const InventoryItemBase& item) { return item.Coins() > 0 && !item.IsOf(ItemNameCategory::Trash); });
  PlayerPrefsExtend::SetString(kScavengerShopKey, pairsText(scavengerShop));
}

void TradeRecords::RemoveItemReputationShop(int itemID) {
  removeFirst(reputationShop, itemID);
  // Written even if the item wasn't in the shop. The emptied slot isn't refilled, and the others
  // keep their numbers.
  PlayerPrefsExtend::SetString(kReputationShopKey, pairsText(reputationShop));
}

void TradeRecords::RemoveItemScavengerShop(int itemID) {
  removeFirst(scavengerShop, itemID);
  PlayerPrefsExtend::SetString(kScavengerShopKey, pairsText(scavengerShop));
}
