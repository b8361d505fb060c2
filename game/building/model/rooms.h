#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/core/dictionary.h"
#include "game/building/model/cell.h"

struct BuildingItem;

// How walls make rooms. Walls that touch are a branch; what is left of a branch without its loose ends and bridges
// closes on itself, and its outer outline is a room. Raiders and roofs go by these.
namespace Rooms {

using Walls = std::vector<Cell>;
using Map = Dictionary<std::string, Walls>;  // by the key of the wall that each began with

// The walls that meet the two ends of one; A is the end towards higher I or J.
struct Ends {
  Walls a, b;
};
Ends GetPathOptions(const Cell& cell, const Walls& rb);
bool IsContactWithSomeConstruction(const Cell& cell, const Walls& roomBranche);

void AddCellToRoomBranchesDict(Map& roomBranches, const Cell& cell);
Map branchesOf(const Walls& walls);  // as if they were added one after the other
void RemoveCellFromRoomBranchesDict(Map& roomBranches, const Cell& cell);
bool IsCanSeparateRoomBranche(Walls& roomBranche, const Cell& cell);  // takes it out, and looks at the rest

// Without the walls that have a loose end.
Walls GetCompletedRoomCell(Walls branch);
Map CutOffExtraCell(const Map& ecRooms);
// The walls that only join one loop to another, and the loops without them.
Map GetCellConnectedRooms(const Map& cRooms);
Map SepareteConnectedRooms(Map cRooms);

// The outermost wall of a list towards one side.
std::optional<Cell> GetCellInRowMinI(const Walls& cells);
std::optional<Cell> GetCellInRowMaxI(const Walls& cells);
std::optional<Cell> GetCellinColumnMinJ(const Walls& cells);
std::optional<Cell> GetCellinColumnMaxJ(const Walls& cells);

// The way round a closed branch from one of its outermost walls; empty when it does not come back there.
Walls GetMainRoomBranch(const Walls& roof, const Cell& start);
Map CutOffInternalRoomCell(const Map& ciRooms);
Map CalculateRooms(const Map& rooms);

// The two walls at the ends of a stretch of a room's row (vertical ones) or column.
std::vector<std::pair<Cell, Cell>> spans(const Walls& room, bool vertical);
// The spans of each room one after the other, their walls named from the cells inside.
Map ReorganizeRooms(const Map& rRooms);
// What lies between a room's walls, worked out once for all that may lie there.
class Inside {
 public:
  explicit Inside(const Walls& room) : rows_(spans(room, true)), columns_(spans(room, false)) {}
  bool holds(const BuildingItem& item) const;

 private:
  std::vector<std::pair<Cell, Cell>> rows_, columns_;
};
inline bool IsBuildingItemInRoom(const BuildingItem& bi, const Walls& room) {
  return Inside(room).holds(bi);
}
// The sides of a cell that are given, and those on which a neighbour has a wall.
std::vector<Cell::Positions> GetAllRoofShinglePositions(const Cell& cell,
                                                        std::vector<Cell::Positions> alreadyOccupiedPositions,
                                                        const Walls& rb);

}  // namespace Rooms
