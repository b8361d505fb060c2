/*
 * Handles five currencies through one set of calls, so that callers need not know which counter,
 * icon or bag button belongs to which. A table holds these per currency; gold goes its own way,
 * because it is a float and has no accessors there. Receiving, paying and spending gold all end in
 * change, which books the amount, refreshes the bag and asks for a save. The flying coins are only
 * a show and move no money.
 */
#include "game/npcs/purse.h"

#include <algorithm>

#include "engine/maths/rounding.h"
#include "engine/widgets/controls/control.h"
#include "game/core/capped_sum.h"
#include "game/core/game_manager.h"
#include "game/core/saving/saved_game.h"
#include "game/crafting/benches/item_views.h"
#include "game/inventory/windows/inventory_main.h"
#include "game/inventory/windows/inventory_window.h"
#include "game/services/game_analitics_manager.h"

namespace Corvane::Inventory::Purse {

namespace {

using enum TypeShopCurrency;

constexpr const char* kClink = "sounds/traders/coins";

struct Coin {
  ItemName item;
  const char* icon;
  int (SurvivorNumbers::*amount)() const;  // none for gold, which has fractions
  void (SurvivorNumbers::*setAmount)(int);
  Ref<Button> InventoryWindow::*counter;
};

const Coin& coinOf(TypeShopCurrency currency) {
  using enum ItemName;
  // The currency's value is the index, so the rows must keep the order of TypeShopCurrency: Gold
  // is 2 and finds the third row.
  static constexpr Coin kCoins[] = {
      {Resources_Cap, "Resources_Cap", &GameManager::Cap, &GameManager::SetCap, &InventoryWindow::capButton},
      {Resources_Credit, "Resources_Credit", &GameManager::Credit, &GameManager::SetCredit,
       &InventoryWindow::creditButton},
      {Resources_Gold, "Resources_Gold", nullptr, nullptr, &InventoryWindow::goldButton},
      {Resources_ArenaCredit, "credit_arena_icon", &GameManager::ArenaCredit, &GameManager::SetArenaCredit, nullptr},
      {Resources_ArenaCredit2, "credit_arena_2_icon", &GameManager::ArenaCredit2, &GameManager::SetArenaCredit2,
       nullptr}};
  return kCoins[static_cast<int>(currency)];
}

// A payment comes in as a negative amount. Gold must be sorted out first, since its setAmount is
// null.
void change(TypeShopCurrency currency, int by) {
  GameManager& game = *GameManager::Instance;
  if (currency == Gold) {
    game.SaveGold(game.gold() + static_cast<float>(by));
  } else {
    (game.*coinOf(currency).setAmount)(cappedSum(amountOf(currency), by));
  }
  if (InventoryWindow::Instance) InventoryWindow::Instance->ShowMoney();
  SavedGame::askForSave();
}

// The arenas' credits have no counter in the bag: they only clink.
void showFlight(TypeShopCurrency currency, Vector3 place, bool toBag) {
  playSound(kClink);
  const Coin& coin = coinOf(currency);
  const InventoryWindow* bag = InventoryWindow::Instance;
  // Null without a bag window as well as for a currency without a counter; the clink has been
  // heard by then.
  const Button* counter = bag && coin.counter ? (bag->*coin.counter).get() : nullptr;
  if (!counter || !InventoryMain::Instance) return;
  const Vector3 inBag = counter->object().position();
  InventoryMain::Instance->AnimationFlay(toBag ? place : inBag, toBag ? inBag : place, coin.icon);
}

}  // namespace

std::optional<TypeShopCurrency> moneyIn(ItemName item) {
  for (const auto currency : membersOf<TypeShopCurrency>()) {
    if (coinOf(currency).item == item) return currency;
  }
  return std::nullopt;
}

int amountOf(TypeShopCurrency currency) {
  const GameManager& game = *GameManager::Instance;
  // Gold of 7.8 counts as 7.
  return currency == Gold ? roundedDown(game.gold()) : (game.*coinOf(currency).amount)();
}

void receive(TypeShopCurrency currency, int amount) {
  if (amount > 0) change(currency, amount);
}

void pay(TypeShopCurrency currency, int amount) {
  // Taking no more than he owns keeps the balance from falling below zero: with 30 in hand, a
  // payment of 50 takes 30.
  if (amount > 0) change(currency, -std::min(amount, amountOf(currency)));
}

bool spendGold(int price) {
  // Unlike pay, this takes all or nothing, and it compares the exact balance: 4.9 gold won't buy
  // what costs 5.
  if (GameManager::Instance->gold() < static_cast<float>(price)) return false;
  change(Gold, -price);
  GameAnaliticsManager::count(GameAnaliticsManager::gold_spent, price);
  return true;
}

const char* iconOf(TypeShopCurrency currency) {
  return coinOf(currency).icon;
}

void showReceiving(TypeShopCurrency currency, Vector3 from) {
  showFlight(currency, from, true);
}

void showPaying(TypeShopCurrency currency, Vector3 to) {
  showFlight(currency, to, false);
}

}  // namespace Corvane::Inventory::Purse
