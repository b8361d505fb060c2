#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"

// One thing that can break, as it looks before and after. The broken one is what the survivor repairs.
struct RepairPair {
  Ref<Object> Repaired;
  Ref<Object> Broken;

  FIELDS(Repaired, Broken)
};

// Now and then some of a scene's bridges break. They stay so until he repairs them, or until chance is asked again.
class RepairObjectsController : public Component {
 public:
  bool CheckTime() const;  // whether chance is to be asked
  static void EnableBroken(const RepairPair& repair);
  void LoadBridgesState(const std::string& state) const;
  void OnRepair(const Object& broken);

  std::string SaveName = "By default its location name";  // empty: that of the scene
  float EnableBrokenProbability = 0.5f;
  bool OnlyOneAtTime = false;
  int WaitTime = 0;  // hours
  std::vector<RepairPair> ListOfObjects;

  void onStart() override;

  FIELDS(SaveName, EnableBrokenProbability, OnlyOneAtTime, WaitTime, ListOfObjects)

 private:
  std::string drawBroken() const;

  std::string saveState;  // "0/true:2/false:": which ones chance has broken, and whether they still are
};
