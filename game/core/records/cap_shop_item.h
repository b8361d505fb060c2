#pragma once

#include "engine/core/reflection.h"

namespace Corvane::Inventory {

ENUM(TypeShop, CapShop, CreditShop, Bar, ArenaCreditShop, Arena2CreditShop)

// One item that a trader offers.
struct CapShopItem {
  int ID = 0;
  int amount = 0;
  int durability = 0;
  int repair = 0;
  int modificator = 0;  // how many weapon modifications it comes with, in the arena's shops
  int layoutSize = 0;   // the cells it takes

  FIELDS(ID, amount, durability, repair, modificator, layoutSize)
};

}  // namespace Corvane::Inventory
