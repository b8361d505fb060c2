#pragma once

#include <span>
#include <string>
#include <vector>

#include "game/store/catalogue/pack_data.h"

// The rules of boxes: each opening brings three different things of the box's pack, by mail.
namespace LootBoxes {

constexpr int kThingsInBox = 3;

// So many different items, the likelier the greater their `chanceBox`; fewer where there are no more.
std::vector<StoreItem> draw(std::span<const StoreItem> lines, int things);
// How likely one opening brings that item, from 0 to 1.
float chanceOf(std::span<const StoreItem> lines, ItemName item, int things = kThingsInBox);
// Draws from a pack and mails what has come out, whoever has paid for that.
std::vector<StoreItem> unpack(const std::string& idShort);

// Those that were bought and not yet opened.
int owned(const std::string& idShort);
void add(const std::string& idShort, int count);
std::vector<StoreItem> openOwned(const std::string& idShort);  // nothing without one

// A present that waits among the offers; it counts as a purchase. Nothing where none waits.
std::vector<StoreItem> openGift(const std::string& idShort);

}  // namespace LootBoxes
