#pragma once

#include <cstdint>
#include <vector>

#include "game/core/names/short_names.h"

// How many of a thing the survivor has, by where it lies. Whoever gives him something that he should have once asks
// here.

int64_t countOnHim(ItemName thing);                  // in the bag, in a pocket or worn
void takeFromHim(ItemName thing, uint32_t amount);   // from the bag first, then out of his hands
void takeFromHome(ItemName thing, uint32_t amount);  // from his boxes, wherever he is
int64_t countInMail(ItemName thing);
int64_t countOwned(ItemName thing);        // there, or in his boxes and benches at home
int64_t countWithinReach(ItemName thing);  // on him, in his mail, or in a box of the place where he is
BoxTrigger* boxWith(ItemName thing);       // the first one of the place in which such a thing lies

// Medicine finds its pocket by itself, so whoever asks for something counts and takes what lies there as well as what
// lies in the bag.

uint32_t countInPockets(uint32_t itemID);
void takeFromPockets(uint32_t itemID, uint32_t amount);
std::vector<ItemCollectionBase*> placesAtHand();
std::vector<uint32_t> kindsInPockets();  // by pocket; 0 for an empty one
uint32_t countAtHand(const InventoryItemBase& kind);
uint32_t countAtHand(ItemName thing);  // none where no such thing exists
void takeAtHand(const InventoryItemBase& kind, uint32_t amount);
// False, and nothing has changed hands, where he lacks something or has no room for what he gets.
bool exchangeAtHand(const std::vector<ItemAmountRow>& given, const std::vector<ItemAmountRow>& got);
