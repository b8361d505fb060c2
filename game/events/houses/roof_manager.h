#pragma once

#include <map>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/per_run.h"

// The roofs of a house that is raided, one for each room. They save nothing: at a later visit the walls that are broken
// bring theirs down again.
class RoofManagerBehaviour : public Component {
 public:
  static inline PerRun<Ref<RoofManagerBehaviour>> instance;

  void CreateRoof(int number, const std::vector<Vector3>& positions);  // of its tiles, in the world
  void DestroyRoof(int roof);                                          // if it stands
  bool stands(int roof) const { return _roofs.contains(roof); }

  void onCreate() override { instance = this; }

  std::string roofPrefabPath = "NeighborPrefabs/Roof";

  FIELDS(roofPrefabPath)

 private:
  std::map<int, Ref<Object>> _roofs;
};

using AbandonedBuildingRoofManagerBehaviour = RoofManagerBehaviour;
