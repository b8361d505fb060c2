#pragma once

#include <string>
#include <vector>

#include "game/store/catalogue/pack_data.h"

// The rules of the box that is earned with five adverts: a minute's wait after each, and a day's after the opening.
namespace LuckyBox {

constexpr int kAdvertsNeeded = 5;

int advertsWatched();
bool isComplete();
int secondsToWait();
bool takesAdvert();

void countAdvert();
// What it has brought; nothing before it is complete. It takes none of the boxes that the player has bought.
std::vector<StoreItem> open(const std::string& idShort);

}  // namespace LuckyBox
