#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"

// Gives the chests and doors of a new scene the names under which their states are saved.
class UniqenameGenerateInEditMode : public Component {
 public:
  void FillEmptyLootNames();
  void FillEmptyDoorNames();
  void ClearAllLootNames();
  void ClearAllDoorNames();
  void ShowLootList();  // in the log

  Ref<Object> loot;
  Ref<Object> doors;
  std::vector<std::string> lootNameList;
  std::vector<std::string> doorNameList;

  FIELDS(loot, doors, lootNameList, doorNameList)
  OPERATIONS(FillEmptyLootNames, FillEmptyDoorNames, ClearAllLootNames, ClearAllDoorNames, ShowLootList)
};
