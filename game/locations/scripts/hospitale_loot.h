#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"
#include "game/locations/loot_generator_settings.h"

class ContainerObject;

// A group of containers, of which only some hold anything.
class HospitaleLootHelper : public Component {
 public:
  LootGeneratorSettings* GetTierBaseLoot() const;

  Ref<LootLevelDependingSettings> LootSettings;
  Ref<LootGeneratorSettings> Loot;  // where there are no tables by tier
  int NeedCount = 0;

  FIELDS(LootSettings, Loot, NeedCount)
};

// Draws, when the location is new, which containers of the groups below it are filled. The others are locked, or gone.
// Those that fill themselves take no part.
class HospitaleLootController : public Component {
 public:
  void ApplayLootSettings();
  // Gives the names of those that have gone, each followed by "/".
  std::string ApplayLootSetting(std::vector<ContainerObject*> containers, LootGeneratorSettings* setting,
                                int needCount);
  void LoadSaveData();

  bool HideLootModels = false;
  std::string saveKey = "LootSave";

  void onStart() override { start(decide()); }

  FIELDS(HideLootModels, saveKey)

 private:
  Routine decide();
};
