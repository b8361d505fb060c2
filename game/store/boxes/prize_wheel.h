#pragma once

#include <span>
#include <vector>

#include "game/store/catalogue/pack_data.h"

// The rules of the wheel: one spin for an advert, every ten minutes, and only so many in a day.
namespace PrizeWheel {

// Until the next advert is taken; below 0 when it is.
int secondsToWait();
void beginWait();

// An advert has been watched and its prize not yet paid. That is saved, so no way of leaving the wheel loses it.
bool isPrizeOwed();
void owePrize();
void pay(const StoreItem& prize);

// The sectors of a new wheel: the first line of the base, and some of each colour.
std::vector<StoreItem> fill(std::span<const StoreItem> basePack);
// Where it stops; −1 on an empty wheel.
int ChooseWinItem(std::span<const StoreItem> wheelPack);
// So many different things of the two rarest colours, to show what might be won.
std::vector<StoreItem> rareItems(std::span<const StoreItem> basePack, std::size_t count);

}  // namespace PrizeWheel
