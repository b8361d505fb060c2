#pragma once

#include <array>
#include <map>
#include <set>

#include "engine/core/component.h"
#include "engine/core/per_run.h"
#include "engine/maths/vector2.h"
#include "game/core/names/raid_factions.h"
#include "game/events/houses/step_file.h"

class BreakableRaidObject;
class GeneratorSelection;
class RaidBuildingObject;

namespace Neighbor {

// Sets up a house from its plan, around its own object. Each piece belongs to the scene under its unique name, and so
// finds what the location has saved of it.
class NeighborLocationBuilder : public Component {
 public:
  // Only the first time is there loot to be drawn.
  void BuildLocation(const Location& location, RaidFactions faction, bool isFirstTime = true);
  // Others have been here: they have cut their way into one of the weaker rooms, and smashed what stood in it.
  void DestroyLocation(const Location& location);

  Ref<Object> LocationParent;  // of the floors
  std::string templates = "StaticNeighborPrefabs/";
  Vector3 offsetPosition;
  std::string savedAs;              // what the saved names of its pieces begin with
  std::vector<Ref<Object>> placed;  // walls and benches, in the order in which they were set up

  FIELDS(LocationParent, templates, offsetPosition)

 private:
  void createRoofs(const Location& location);
  void CreateFloor(const Location& location);
  void InstantiateBench(bool isFirstTime, const Bench& bench);
  void InstantiateWall(const Wall& wall);
  Object* setUp(const std::string& name, const std::string& uniqueName, Vector3 place, float heading);
  void makeOneBigBoxRare();

  Vector3 centreOf(GridPoint cell) const;
  Cell& cellAt(GridPoint cell) { return _grid.at(cell.y).at(cell.x); }
  std::vector<GridPoint> waysInto(const Room& room) const;
  void cutWayTo(GridPoint goal);
  void breakBench(const std::string& name);

  std::array<std::array<Cell, kCellsAcross>, kCellsAcross> _grid;  // by row and column
  std::map<std::string, Ref<BreakableRaidObject>> _benches;
  std::map<std::string, Ref<RaidBuildingObject>> _walls;
  std::vector<Ref<GeneratorSelection>> _bigBoxes;
  std::set<std::pair<int, int>> floorsPosHashset;
  RaidFactions currentFaction = RaidFactions::None;
};

// Objects that stand ready in the scene, by their names.
class NeighborObjectPool : public Component {
 public:
  static inline PerRun<Ref<NeighborObjectPool>> Instance;

  Object* GetGameObject(std::string_view objectName) const;

  void onCreate() override { Instance = this; }

  std::vector<Ref<Object>> PoolObjects;

  FIELDS(PoolObjects)
};

}  // namespace Neighbor
