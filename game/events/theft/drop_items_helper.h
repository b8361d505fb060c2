#pragma once

#include <span>

#include "game/building/model/building_item.h"
#include "game/events/theft/home_stores.h"

ENUM(DropItemsScheme, raiders, eventLooting)

// What thieves of the island choose in the survivor's home. Every answer is the list of what they have taken.
class DropItemsHelper {
 public:
  using Stacks = HomeStores::Stacks;

  struct ItemsForStealing {
    int SumCount() const { return static_cast<int>(weapons.size() + clothes.size() + others.size()); }

    Stacks weapons, clothes, others;
  };

  // The home's first box is always among the containers.
  static Stacks DropFrom(const BuildingItems& containers, DropItemsScheme strategy);

  static Stacks ExtractItemsFrom(const BuildingItems& containers);
  static ItemsForStealing CreateItemsForStealing(const Stacks& items);
  // A share of each of the first `count` stacks that are still untouched.
  static Stacks DropItemsFrom(std::span<Corvane::Inventory::ItemsLooting> itemsLoot, int count);

 private:
  static Stacks DropFrom_Raiders(ItemsForStealing items);
  static Stacks DropFrom_EventLooting(ItemsForStealing items);
  static Stacks LootingBestItems(Stacks& items, int count);  // spares the dearest kind, and begins with the cheapest
  static Stacks LootingRandomItems(Stacks& items, int count);
  static Stacks lootCheapest(Stacks& items, int count);
};

// What thieves from the older map choose: up to five of the dearest stacks, weapons and clothes first.
class Raider {
 public:
  static HomeStores::Stacks Looting(BuildingItems containers);

  // For a container that was saved in the plain form of the inventory's framework.
  static HomeStores::Stacks GetSavedJSON(const std::string& uniqueName);
  static bool CutItemFromSavedJSON(const std::string& uniqueName, int itemID);  // its first stack, whole
};
