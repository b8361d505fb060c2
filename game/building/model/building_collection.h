#pragma once

#include <string>

#include "game/building/model/building_item.h"

// Everything that stands in one base, in the order of its placing, and its way into the saved game and back: XML,
// packed. A base that was never saved begins as content/building/ has it.
class BuildingCollection {
 public:
  BuildingItems buildingItems;

  // An unreadable one is kept aside, and is empty then.
  static BuildingCollection Load(BuildingSceneName bSceneName = BuildingSceneName::Home);
  void Save(BuildingSceneName bSceneName) const;

  // The key of a base, and the text that stands for it while nothing is stored there.
  static std::pair<std::string, std::string> ChooseBuildingData(BuildingSceneName bSceneName);
  static std::string GetCompressBuildingData(BuildingSceneName bSceneName);
};
