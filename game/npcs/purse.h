#pragma once

#include <optional>

#include "engine/core/reflection.h"
#include "game/core/names/short_names.h"

namespace Corvane::Inventory {

ENUM(TypeShopCurrency, Caps, Credits, Gold, ArenaCredits, Arena2Credits)

// The survivor's five kinds of money, handled alike. Every change is saved and shows in his bag.
namespace Purse {

std::optional<TypeShopCurrency> moneyIn(ItemName item);  // for rewards that are written down as a thing
int amountOf(TypeShopCurrency currency);                 // whole coins
void receive(TypeShopCurrency currency, int amount);
void pay(TypeShopCurrency currency, int amount);  // at most what he has
bool spendGold(int price);                        // false, with nothing paid, without enough of it

const char* iconOf(TypeShopCurrency currency);

// Coins fly between a place on the screen and their counter in the bag, and clink.
void showReceiving(TypeShopCurrency currency, Vector3 from);
void showPaying(TypeShopCurrency currency, Vector3 to);

}  // namespace Purse

}  // namespace Corvane::Inventory
