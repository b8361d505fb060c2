#pragma once

#include <vector>

#include "engine/core/component.h"
#include "game/core/names/short_names.h"
#include "game/inventory/collections/item_collection_base.h"
#include "game/inventory/survivor/stats_collection.h"

namespace Framework::Inventory {

// Anyone with live stats: areas that hurt or heal look for it.
class ICharacterStats {
 public:
  virtual ~ICharacterStats() = default;
  virtual StatsCollection& stats() = 0;
};

// Shows on a character's body what he wears.
class CharacterEquipmentHandlerBase : public Component {
 public:
  virtual void EquipItemVisually(EquippableInventoryItem& item) = 0;
  virtual void UnEquipItemVisually(EquippableInventoryItem& item) = 0;
};

// The survivor as the inventory sees him: his live stats, and the collections of the player's windows.
class InventoryPlayer : public Component, public ICharacterStats {
 public:
  StatsCollection& stats() override { return _stats; }
  const StatsCollection& stats() const { return _stats; }
  // The live value of a stat; 0 without such a stat.
  float valueOf(const StatDefinition* definition) const;
  float valueOf(std::string_view statName) const;

  // These register themselves when they are created.
  Ref<CharacterUI> characterUI;
  Ref<SkillbarUI> skillbarCollection;
  std::vector<Ref<ItemCollectionBase>> inventoryCollections;

  Ref<CharacterEquipmentHandlerBase> equipmentHandler;

  void onCreate() override;

 private:
  StatsCollection _stats;
};

}  // namespace Framework::Inventory
