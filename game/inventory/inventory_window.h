#pragma once

#include "engine/core/component.h"
#include "engine/core/per_run.h"
#include "game/inventory/stat.h"

namespace Corvane::Inventory {

// The window with the survivor's bag. It also knows which stat stands for what: health, hunger, every perk.
class InventoryWindow : public Component {
 public:
  static inline PerRun<Ref<InventoryWindow>> Instance;

  // What the game manager tells it of the survivor's numbers.
  virtual void SetGold(float gold) = 0;
  virtual void SetHP(float HP, bool fireEvents) = 0;
  virtual void SetLVL(float lvl, bool fireEvents) = 0;
  virtual void SetExperience(float experience, bool fireEvents) = 0;
  virtual void SetEnergy(float energy, bool fireEvents) = 0;
  virtual void SetRadiation(float radiation, bool fireEvents) = 0;
  virtual void SetHunger(float hunger, bool fireEvents) = 0;
  virtual void SetWater(float water, bool fireEvents) = 0;

  // The current player's live stat of that definition; none without a player, a definition or such a stat.
  virtual Framework::Inventory::IStat* statOfPlayer(Framework::Inventory::StatDefinition* definition) const = 0;
  Ref<Framework::Inventory::StatDefinition> statHP;
  Ref<Framework::Inventory::StatDefinition> zaderadePerk_ExperienceBoost;
};

}  // namespace Corvane::Inventory
