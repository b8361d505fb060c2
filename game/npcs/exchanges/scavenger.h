#pragma once

#include <optional>

#include "game/core/names/short_names.h"
#include "game/npcs/purse.h"

namespace Corvane::Inventory {

// Somebody who buys nearly anything, for little: one for caps on the adventurer's ship, one for credits at Larson's.
// He has three lines, each good for one sale in a visit, and pays out only so much in a day. All of that is stored, so
// this is only a name for one of the two.
class Scavenger {
 public:
  static constexpr int kLines = 3;  // counted from 1
  enum class Line { Closed, Open, Used };
  enum class Answer { AllowanceIsUsedUp, Agrees, OffersTheRest };

  explicit Scavenger(bool forCaps = true) : isCapCoins(forCaps) {}

  // What things are worth to him. He pays whole coins.
  static float GetKoef(const InventoryItemBase& item);
  static float GetCoins(const InventoryItemBase& item);
  static float CalculateCapFloat(const ItemCollectionBase& things);
  static int CalculateCap(const ItemCollectionBase& things);

  TypeShopCurrency currency() const { return isCapCoins ? TypeShopCurrency::Caps : TypeShopCurrency::Credits; }

  Line GetStateScavengerLine(int line) const;
  bool openLine(int line) const;  // for gold; false without enough of it
  int secondsOfVisit() const;     // that are left

  int limitData() const;
  int allowance() const;  // what he still pays out
  int secondsUntilRefill() const;

  // Begins what is due by the clock: a new allowance, and the credit scavenger's next visit.
  void catchUp() const;

  Answer CanExchange(const ItemCollectionBase& things) const;
  // Takes all that lies on an open line and pays for it, at most the rest of his allowance. Answers how much.
  int Exchange(int line, ItemCollectionBase& things, Component& sender) const;

  bool isCapCoins;

 private:
  int& stateOf(int line) const;
  void SetStateScavengerLine(int line, Line state) const;
  bool isShareEarned() const;
  int period() const;
};

}  // namespace Corvane::Inventory
