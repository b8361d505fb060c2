/*
 * Prices what the survivor sells and keeps the stored state of both buyers. A Scavenger holds
 * nothing but isCapCoins, which picks the keys in booksOf() and the GameManager fields in
 * stateOf(), so copies of it share one state. catchUp() should run before the allowance is shown,
 * as nothing else here refills it. A sale goes from CanExchange(), which only compares, to
 * Exchange(), which takes the items, pays, lowers the allowance and marks the line Used.
 */
#include "game/npcs/exchanges/scavenger.h"

#include "engine/maths/rounding.h"
#include "game/core/game_clock.h"
#include "game/core/game_manager.h"
#include "game/core/saving/saved_game.h"
#include "game/core/saving/stored_value.h"
#include "game/core/share_manager.h"
#include "game/global_map/timed/ship_locations.h"
#include "game/inventory/collections/item_collection_base.h"
#include "game/inventory/items/inventory_item_base.h"
#include "game/inventory/windows/inventory_main.h"
#include "game/npcs/purse.h"
#include "game/services/game_analitics_manager.h"
#include "quest_runtime/messages.h"

namespace Corvane::Inventory {

namespace {

constexpr float kCoinsOfTrash = 0.2f;
constexpr int kAllowanceThatStartsRefill = 50;
constexpr int kScavengersShare = 7;
constexpr int kSecondsOfCreditVisit = kSecondsInDay;

struct ScavengerBooks {
  StoredValue<int> sumKey;        // his allowance
  StoredValue<int> timeKey;       // when its refill began; 0 while none is under way
  StoredValue<int> deathTimeKey;  // when the visit ends
};

const ScavengerBooks& booksOf(const Scavenger& scavenger) {
  static constexpr ScavengerBooks kForCaps{{"ScavengerCapSum"}, {"ScavengerCapTime"}, SaltyWitchManager::kEnd};
  static constexpr ScavengerBooks kForCredits{{"ScavengerCreditSum"}, {"ScavengerCreditTime"}, {"LarsonShopDeathTime"}};
  return scavenger.isCapCoins ? kForCaps : kForCredits;
}

float weaponKoef(uint32_t rarity) {
  if (rarity == 2) return 2.1f;
  if (rarity >= 3 && rarity <= 5) return 4.2f;
  return rarity == 9 ? 4.9f : 0.7f;
}

}  // namespace

// The first category that fits decides, so the order of the tests matters for an item that belongs
// to several. Clothes use their rarity number itself, at least 1.
float Scavenger::GetKoef(const InventoryItemBase& item) {
  const uint32_t rarity = item.rarity ? item.rarity->ID : 0;
  if (item.IsOf(ItemNameCategory::Weapons)) return weaponKoef(rarity);
  if (item.IsOf(ItemNameCategory::Clothes)) return static_cast<float>(std::max(rarity, 1u));
  if (item.IsOf(ItemNameCategory::Resources)) return 0.6f;
  if (item.IsOf(ItemNameCategory::Heal)) return 0.2f;
  if (item.IsOf(ItemNameCategory::Modifiers)) return 1.5f;
  return item.IsOf(ItemNameCategory::HomeFurniture) ? 2 : 1;
}

// Worth of the whole stack, before rounding. A resource with Coins() of 2, a
// DurabilityPercentage() of 1 and a stack of 5 gives 2 × 0.6 × 1 × 5 = 6. A negative durability
// counts as 0, so it cannot pull the sum down.
float Scavenger::GetCoins(const InventoryItemBase& item) {
  const float coins = item.IsOf(ItemNameCategory::Trash) ? kCoinsOfTrash : item.Coins();
  return coins * GetKoef(item) * std::max(item.DurabilityPercentage(), 0.0f) *
         static_cast<float>(item.currentStackSize);
}

float Scavenger::CalculateCapFloat(const ItemCollectionBase& things) {
  float sum = 0;
  for (const auto& item : things.AllItems()) sum += GetCoins(*item);
  return sum;
}

// Rounds once, after adding up: three items worth 0.4 each make 1.2 and pay 1, where rounding each
// would pay 0.
int Scavenger::CalculateCap(const ItemCollectionBase& things) {
  return roundedDown(CalculateCapFloat(things));
}

bool Scavenger::isShareEarned() const {
  const ShareManager* shares = ShareManager::Instance;
  return isCapCoins && shares && shares->CurrentShare() == kScavengersShare && shares->CurrentShareTask();
}

// Hands out the GameManager field itself, so a write through it changes the game's own state. at()
// throws for a line outside 1 to 3.
int& Scavenger::stateOf(int line) const {
  GameManager& game = *GameManager::Instance;
  const std::array forCaps{&game.scavengerLine1, &game.scavengerLine2, &game.scavengerLine3};
  const std::array forCredits{&game.creditScavengerLine1, &game.creditScavengerLine2, &game.creditScavengerLine3};
  return *(isCapCoins ? forCaps : forCredits).at(static_cast<std::size_t>(line - 1));
}

Scavenger::Line Scavenger::GetStateScavengerLine(int line) const {
  const auto state = static_cast<Line>(std::clamp(stateOf(line), 0, static_cast<int>(Line::Used)));
  return state == Line::Closed && (line == 1 || isShareEarned()) ? Line::Open : state;
}

void Scavenger::SetStateScavengerLine(int line, Line state) const {
  stateOf(line) = static_cast<int>(state);
  GameManager::Instance->SaveScavenger(!isCapCoins);
  SavedGame::askForSave();
}

bool Scavenger::openLine(int line) const {
  if (GetStateScavengerLine(line) != Line::Closed) return true;
  if (!Corvane::Inventory::Purse::spendGold(GameManager::Instance->costOpenScavenger)) return false;
  SetStateScavengerLine(line, Line::Open);
  return true;
}

int Scavenger::secondsOfVisit() const {
  return std::max(secondsBetween(currentDate(), booksOf(*this).deathTimeKey.get()), 0);
}

int Scavenger::limitData() const {
  if (isShareEarned() && ShareManager::Instance->CurrentShareWeight() > 0)
    return ShareManager::Instance->CurrentShareWeight();
  return isCapCoins ? InventoryMain::SCAVENGER_CAP_LIMIT : InventoryMain::SCAVENGER_CREDIT_LIMIT;
}

int Scavenger::period() const {
  return isCapCoins ? InventoryMain::SCAVENGER_TIME_INTERVAL : InventoryMain::CREDIT_SCAVENGER_TIME_INTERVAL;
}

// With nothing stored he has the full limit. The upper clamp matters when the limit has dropped
// since the last write: 300 stored under a limit of 200 reads as 200.
int Scavenger::allowance() const {
  return std::clamp(booksOf(*this).sumKey.getOr(limitData()), 0, limitData());
}

int Scavenger::secondsUntilRefill() const {
  return period() - std::clamp(secondsBetween(booksOf(*this).timeKey.get(), currentDate()), 0, period());
}

void Scavenger::catchUp() const {
  const ScavengerBooks& books = booksOf(*this);
  const int now = currentDate();

  // The ship's coming begins the visits of the other one.
  if (!isCapCoins && (secondsOfVisit() == 0 || secondsOfVisit() > kSecondsOfCreditVisit)) {
    books.deathTimeKey.set(now + kSecondsOfCreditVisit);
    GameManager::Instance->GenarateScavenger("Credits");
  }

  // An empty allowance without a start time would never refill, so the wait begins now. A start
  // that lies in the future is moved to now as well.
  const bool isWaitingForNothing = books.timeKey.get() <= 0 && allowance() == 0;
  if (books.timeKey.get() > now || isWaitingForNothing) books.timeKey.set(now);
  // The refill needs strictly more than period(): begun at 1000 with a period of 600, it comes at
  // 1601.
  if (books.timeKey.get() <= 0 || now - books.timeKey.get() <= period()) return;
  books.timeKey.set(0);
  books.sumKey.set(limitData());
}

Scavenger::Answer Scavenger::CanExchange(const ItemCollectionBase& things) const {
  if (allowance() == 0) return Answer::AllowanceIsUsedUp;
  return allowance() < CalculateCap(things) ? Answer::OffersTheRest : Answer::Agrees;
}

int Scavenger::Exchange(int line, ItemCollectionBase& things, Component& sender) const {
  // Fixed before anything is removed, since the worth is read from the items themselves. Goods
  // worth 25 against an allowance of 20 bring 20, and all of them go.
  const int pay = std::min(CalculateCap(things), allowance());
  if (pay < 1 || GetStateScavengerLine(line) != Line::Open) return 0;

  uint32_t pieces = 0;
  for (const auto& item : things.AllItems()) {
    if (GameAnaliticsManager::Instance) {
      GameAnaliticsManager::Instance->ChangeItemsForCaps(item->name(), static_cast<int>(item->currentStackSize),
                                                         std::string(textOf(currency())), roundedUp(GetCoins(*item)));
    }
    pieces += item->currentStackSize;
    things.RemoveUnits(*item, item->currentStackSize);
  }
  Purse::receive(currency(), pay);

  const ScavengerBooks& books = booksOf(*this);
  // pay is at most the allowance, so this stays at 0 or above. The next line reads the new value:
  // 60 less 15 leaves 45, which is within 50 and starts the refill unless one is already running.
  books.sumKey.set(allowance() - pay);
  if (allowance() <= kAllowanceThatStartsRefill && books.timeKey.get() <= 0) books.timeKey.set(currentDate());
  SetStateScavengerLine(line, Line::Used);
  QuestRuntime::sendComposite(&sender, "SaleToJill:Sale:" + std::to_string(pieces));
  return pay;
}

}  // namespace Corvane::Inventory
