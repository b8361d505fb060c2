#pragma once

#include <string>
#include <vector>

#include "engine/content/asset.h"
#include "game/core/names/short_names.h"
#include "game/core/names/tier.h"
#include "game/inventory/items/inventory_item_base.h"

// How many things a draw gives, and how often that many.
struct CellSettings {
  uint32_t CellsCount = 0;
  float ProbabilityWeight = 1;

  FIELDS(CellsCount, ProbabilityWeight)
};

// One of several pots that a loot table draws from.
struct ItemsGroupSettings {
  uint32_t LootGroupID = 0;
  uint32_t HighestItemTier = 1;
  std::vector<CellSettings> LootGroupCells;

  uint32_t GetCellsCount() const;

  FIELDS(LootGroupID, HighestItemTier, LootGroupCells)
};

// One thing in a pot: how often it is drawn, how much of it, and in what state.
struct ItemSettings {
  Ref<InventoryItemBase> DatabaseItem;
  uint32_t LootGroupID = 0;
  uint32_t DropWeight = 1;
  uint32_t LootTier = 1;
  float DurabilityPercentageMin = 1;
  float DurabilityPercentageMax = 100;
  uint32_t StackSizeMin = 0;
  uint32_t StackSizeMax = 0;
  uint32_t CountOfModsMin = 0;
  uint32_t CountOfModsMax = 0;  // never quite as many, unless both are the same

  FIELDS(DatabaseItem, LootGroupID, DropWeight, LootTier, DurabilityPercentageMin, DurabilityPercentageMax,
         StackSizeMin, StackSizeMax, CountOfModsMin, CountOfModsMax)
};

// The older form of a table: a number of cells, and one pot.
struct CellChance {
  int numberCells = 0;
  float probabilityWeight = 1;

  FIELDS(numberCells, probabilityWeight)
};

struct InventoryItemGeneratorItemID {
  uint32_t itemId = 0;
  float chanceFactor = 1;
  uint32_t minStackSize = 1;
  uint32_t maxStackSize = 1;
  float probabilityWeight = 1;
  float durabilityMinPercent = 0;
  float durabilityMaxPercent = 0;

  FIELDS(itemId, chanceFactor, minStackSize, maxStackSize, probabilityWeight, durabilityMinPercent,
         durabilityMaxPercent)
};

// A loot table: what a chest, a dead enemy or a reward holds.
class LootGeneratorSettings : public Asset {
 public:
  using Items = std::vector<Ref<InventoryItemBase>>;

  bool IsNewTable = true;
  bool RemoveItemsFromPoolOnDrop = true;  // nothing is drawn twice
  std::vector<ItemsGroupSettings> LootGroups;
  std::vector<ItemSettings> LootItems;
  std::vector<CellChance> CellChanceArray;
  bool generateAtGameStart = true;
  std::vector<InventoryItemGeneratorItemID> ItemIds;
  bool MonstersGeneration = false;

  Items GetLoot() const;    // new items, which belong to the caller
  Items GetLootID() const;  // only to be looked at: they are gone after this frame

  FIELDS(IsNewTable, RemoveItemsFromPoolOnDrop, LootGroups, LootItems, CellChanceArray, generateAtGameStart, ItemIds,
         MonstersGeneration)
};

// A table for each tier of the survivor.
struct LootLevelDepending {
  Tier QuestTier{};
  Ref<LootGeneratorSettings> Generator;

  FIELDS(QuestTier, Generator)
};

// Loot that grows with the survivor: one table for each tier.
class LootLevelDependingSettings : public Asset {
 public:
  std::vector<LootLevelDepending> Loot;

  LootGeneratorSettings* tableFor(Tier tier) const;  // the first one where none is for that tier

  FIELDS(Loot)
};
