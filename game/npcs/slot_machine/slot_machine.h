#pragma once

#include <array>
#include <optional>

#include "game/core/names/short_names.h"
#include "game/inventory/items/item_name.h"
#include "game/npcs/purse.h"

namespace Corvane::Inventory {

// One symbol of a reel: what it pays, and how often it comes.
struct RewardSlot {
  std::optional<TypeShopCurrency> money() const;  // none for badges and cups, which only count in threes

  ItemName item = ItemName::Resources_Gold;
  int number = 0;
  float chance = 0;
};

// The rules of the one-armed bandit: three reels, each spun by itself. A spin is drawn and paid in the moment in which
// it is paid for, so neither a closed window nor a killed game can lose or double it; the reel only shows it later.
class SlotMachine {
 public:
  static constexpr int kReels = 3;
  static constexpr int kSymbols = 8;  // on each, counted from 0
  static constexpr int kAtRest = 1;   // the symbol that a reel shows before its first spin, and after a jackpot
  static constexpr int SPIN_PRICE = 10;
  static constexpr int JACKPOT_1 = 100, JACKPOT_2 = 500;  // gold, for three badges and for three cups

  struct Spin {
    int symbol = 0;
    int jackpot = 0;
  };

  static const RewardSlot& CurrentSlot(int symbol, int reel);

  // None without the gold, or while the free spin is not due.
  std::optional<Spin> spinForGold(int reel);
  std::optional<Spin> spinForFree(int reel);
  Spin spin(int reel);  // that an advert has paid for

  static int secondsUntilFreeSpin(int reel);
  static int secondsUntilAdvert(int reel);
  static void lockAdvert(int reel);

  int symbolOn(int reel) const { return symbols_.at(static_cast<std::size_t>(reel)); }

 private:
  int CheckJackpot() const;

  std::array<int, kReels> symbols_{kAtRest, kAtRest, kAtRest};
};

// Every spin earns a point, and three sums of points earn gold. When all three were taken it begins anew.
namespace SpinPoints {

constexpr std::array points{10, 30, 50};
constexpr std::array gold_rewards{5, 15, 20};

int count();
void earn();
bool isTaken(int reward);
bool canTake(int reward);
bool take(int reward);

}  // namespace SpinPoints

}  // namespace Corvane::Inventory
