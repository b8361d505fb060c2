#pragma once

#include <map>
#include <string>
#include <vector>

#include "game/core/names/short_names.h"
#include "game/world/boxes/box_trigger.h"

class LootGeneratorSettings;
struct CellChance;

// What fills containers with random things. All draw from loot tables.

// Fills any container that it is handed.
class ExternalLootGenerator : public Component {
 public:
  using Container = IInventoryItemContainer;
  using Items = Container::Items;

  // Adds to what lies there; an older table replaces it.
  static void GenerateLoot(const LootGeneratorSettings* GeneratorSettings, Container& container);

  static int ChooseNumberCells(const std::vector<CellChance>& probs);
  static Items GenerateItems(const LootGeneratorSettings& GeneratorSettings, int countCells);
};

// Draws, and only tells what came: how much of which item.
class GroupBaseLootGenerator {
 public:
  static std::map<uint32_t, uint32_t> GenerateLoot(const LootGeneratorSettings& lootGeneratorSettings);
};

namespace Corvane::Inventory {

// Fills the container on its own object, before what lay there already.
class InventoryItemPercentageLootGenerator : public Component,
                                             public Framework::Inventory::IInventoryItemContainerGenerator {
 public:
  Ref<LootGeneratorSettings> GeneratorSettings;
  bool isGenerated = false;

  void GenerateLoot() override;

  FIELDS(GeneratorSettings)
  OPERATIONS(GenerateLoot)
};

// Fills it with what was stolen from the survivor.
class InventoryItemLootCollectionGenerator : public Component,
                                             public Framework::Inventory::IInventoryItemContainerGenerator {
 public:
  std::string lootCollectionKey = "EventStolenLootCollection";
  bool isGenerated = false;

  void GenerateLoot() override;

  FIELDS(lootCollectionKey)
  OPERATIONS(GenerateLoot)
};

}  // namespace Corvane::Inventory
