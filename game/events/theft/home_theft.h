#pragma once

#include "game/events/theft/drop_items_helper.h"

// All that thieves do to the home before the survivor comes back: each breaks in and takes his pick, and what they have
// taken makes one list. It is made for one frame, in the loaded home.
class HomeTheft {
 public:
  static constexpr const char* kLootKey = "EventStolenLootCollection";

  static bool isJammed();  // while the generator runs, no thief finds the home
  // A whole theft by one thief, remembered.
  static HomeStores::Stacks rob(DropItemsScheme scheme);

  void byThiefOfIsland(DropItemsScheme scheme);
  void byThiefOfOlderMap();

  void remember() const { remember(stolen_); }
  // Stores the list as what he can win back, unless it is empty.
  static void remember(HomeStores::Stacks stolen);
  const HomeStores::Stacks& stolen() const { return stolen_; }

 private:
  void add(const HomeStores::Stacks& taken);

  HomeStores::Stacks stolen_;
};
