// Where the thing in hand goes by itself when the cell that was asked for will not do.

#include <algorithm>

#include "game/building/building_assistant.h"
#include "game/inventory/items/crafting_blueprint.h"

using Blueprint = BuildingAssistant::Blueprint;
using enum Blueprint::ConstructionTypes;
using enum Cell::Positions;

namespace {

// Which free neighbour a floor grows to. The first line is taken whose neighbours are the free ones and one of whose
// two cells has a floor; a line without cells always holds. So floors fill up rows and corners before they stick out.
enum Neighbours { kAbove = 1, kBelow = 2, kOnLeft = 4, kOnRight = 8, kAllAround = 15 };

// Counted from the cell that was asked for, j first: {1, -1} is one up and one to the left.
struct Step {
  int j = 0, i = 0;
};

// The set of free neighbours must match exactly, not just in part. With above and right free (1 +
// 8 = 9), a floor at {1, 1} or {1, -1} sends the new one up; otherwise the next line sends it
// right. For each set from 1 to 15 the table has a line without cells after those with cells, and
// the direction is one of the free ones. GetNearestFloorCell relies on both, so keep them when
// lines are added or moved.
struct Growth {
  int free;
  Neighbours towards;
  std::vector<Step> ifFloorAt;
};

// clang-format off
const Growth kGrowth[] = {
    {kAbove, kAbove, {}}, {kBelow, kBelow, {}}, {kOnLeft, kOnLeft, {}}, {kOnRight, kOnRight, {}}, {kAllAround, kBelow, {}},

    {kAbove | kOnRight,  kAbove,  {{1, 1}, {1, -1}}},    {kAbove | kOnRight,  kOnRight, {}},
    {kAbove | kOnLeft,   kAbove,  {{1, 1}, {1, -1}}},    {kAbove | kOnLeft,   kOnLeft,  {}},
    {kBelow | kOnLeft,   kBelow,  {{-1, 1}, {-1, -1}}},  {kBelow | kOnLeft,   kOnLeft,  {}},
    {kBelow | kOnRight,  kBelow,  {{-1, 1}, {-1, -1}}},  {kBelow | kOnRight,  kOnRight, {}},
    {kOnLeft | kOnRight, kOnLeft, {{-1, -1}, {1, -1}}},  {kOnLeft | kOnRight, kOnRight, {}},
    {kAbove | kBelow,    kBelow,  {{-1, -1}, {-1, 1}}},  {kAbove | kBelow,    kAbove,   {}},

    {kAllAround - kAbove,   kOnLeft, {{1, -1}}},         {kAllAround - kAbove,   kOnRight, {{1, 1}}},
    {kAllAround - kAbove,   kBelow,  {{0, -1}, {0, 1}}}, {kAllAround - kAbove,   kOnRight, {}},
    {kAllAround - kBelow,   kOnLeft, {{-1, -1}}},        {kAllAround - kBelow,   kOnRight, {{-1, 1}}},
    {kAllAround - kBelow,   kAbove,  {{0, -1}, {0, 1}}}, {kAllAround - kBelow,   kOnLeft,  {}},
    {kAllAround - kOnRight, kAbove,  {{1, 1}}},          {kAllAround - kOnRight, kBelow,   {{-1, 1}}},
    {kAllAround - kOnRight, kOnLeft, {{1, 0}, {-1, 0}}}, {kAllAround - kOnRight, kBelow,   {}},
    {kAllAround - kOnLeft,  kAbove,  {{1, -1}}},         {kAllAround - kOnLeft,  kBelow,   {{-1, -1}}},
    {kAllAround - kOnLeft,  kOnRight, {{1, 0}, {-1, 0}}}, {kAllAround - kOnLeft, kAbove,   {}},
};
// clang-format on

int neighbourOf(const Cell& cell, const Cell& other) {
  // Up is the higher j. The other cell can match one test at most, so the answer is a single flag,
  // or 0 for a diagonal cell, a distant one or the cell itself.
  const int i = cell.mapI, j = cell.mapJ;
  return other.isAt(i, j + 1) * kAbove | other.isAt(i, j - 1) * kBelow | other.isAt(i - 1, j) * kOnLeft |
         other.isAt(i + 1, j) * kOnRight;
}

}  // namespace

// A first, quick choice by what the thing has to stand on.
std::vector<Cell> BuildingAssistant::candidateCells() const {
  // What does not need a floor may try the whole grid.
  if (currentBlueprint->needConstructionType != Floor) return grid;
  std::vector<bool> hasFloor(grid.size());
  for (const auto& floor : BuildingDataModel->GetBuiltFloors()) {
    // The distance from the start of the grid is the index, as cellAt points into it. A floor
    // beyond the grid has no cell and is skipped.
    if (const Cell* cell = cellAt(floor->cellI, floor->cellJ)) hasFloor[cell - grid.data()] = true;
  }
  std::vector<Cell> candidates;
  // The cell must come by reference, since its address gives the index into hasFloor. A copy would
  // give a wrong one.
  std::copy_if(grid.begin(), grid.end(), std::back_inserter(candidates),
               [&](const Cell& cell) { return hasFloor[&cell - grid.data()]; });
  return candidates;
}

// For a wall the side that came with the cell does not count, and the answer may have another.
// Anything else gets the same cell back, or nothing.
std::optional<Cell> BuildingAssistant::fitted(const Cell& cell) const {
  if (currentBlueprint->constructionType == Construction) return GetCorrectionCellCurrentContruction(cell);
  return IsBuildingPermitted(*currentBlueprint, cell, false) ? std::optional(cell) : std::nullopt;
}

// Ring after ring, until one has room. A second choice is taken only when there is no other.
std::vector<Cell> BuildingAssistant::GetAvailableCells(int j, int i) const {
  const std::vector<Cell> candidates = candidateCells();
  // The larger of the two distances, and at least 1, so the cell itself belongs to the first ring
  // with its eight neighbours. From j 5, i 5, a cell at j 7, i 4 gives max(2, 1, 1) = 2.
  const auto ringOf = [&](const Cell& cell) { return std::max({std::abs(cell.mapJ - j), std::abs(cell.mapI - i), 1}); };
  int lastRing = 0;
  // Without candidates this stays 0, the search below does not run and the answer is empty.
  for (const Cell& cell : candidates) lastRing = std::max(lastRing, ringOf(cell));

  std::vector<Cell> found, secondChoices;
  // A ring is gone through to its end before the search stops, so the caller can choose among its
  // cells. Places that block a doorway do not stop it; they pile up from ring to ring in case
  // nothing better turns up.
  for (int ring = 1; ring <= lastRing && found.empty(); ++ring) {
    for (const Cell& cell : candidates) {
      const auto place = ringOf(cell) == ring ? fitted(cell) : std::nullopt;
      if (place)
        (BuildingDataModel->blocksDoorway(*currentBlueprint, *place) ? secondChoices : found).push_back(*place);
    }
  }
  return found.empty() ? secondChoices : found;
}

// A floor goes to a free neighbour first, even if the cell itself would do. When none is free
// beside it, and for other things, the fewest steps along rows and columns decide: within ring 2 a
// cell straight ahead costs 2 and a corner 4. The first found wins a tie.
std::optional<Cell> BuildingAssistant::GetNearestCell(const Cell& cell) const {
  const std::vector<Cell> available = GetAvailableCells(cell.mapJ, cell.mapI);
  if (available.empty()) return std::nullopt;
  if (currentBlueprint->constructionType == Floor) {
    if (const auto beside = GetNearestFloorCell(available, cell)) return beside;
  }
  const auto steps = [&](const Cell& to) { return std::abs(to.mapJ - cell.mapJ) + std::abs(to.mapI - cell.mapI); };
  return *std::min_element(available.begin(), available.end(),
                           [&](const Cell& a, const Cell& b) { return steps(a) < steps(b); });
}

std::optional<Cell> BuildingAssistant::GetNearestFloorCell(const std::vector<Cell>& available, const Cell& cell) const {
  // Diagonal cells and the cell itself add 0, so just the four direct neighbours end up in the
  // set.
  int free = 0;
  for (const Cell& other : available) free |= neighbourOf(cell, other);
  const auto hasFloor = [&](Step step) {
    return BuildingDataModel->IsFloorInCell(cell.mapJ + step.j, cell.mapI + step.i);
  };
  for (const Growth& growth : kGrowth) {
    if (growth.free != free) continue;
    if (!growth.ifFloorAt.empty() && std::none_of(growth.ifFloorAt.begin(), growth.ifFloorAt.end(), hasFloor)) continue;
    // There is such a cell: the direction is part of the free set, and that set was gathered from
    // this same list.
    return *std::find_if(available.begin(), available.end(),
                         [&](const Cell& other) { return neighbourOf(cell, other) == growth.towards; });
  }
  // Reached when no direct neighbour is free. GetNearestCell then goes by steps.
  return std::nullopt;
}

// When there is no room anywhere, InitCell is handed an empty choice.
void BuildingAssistant::ReinitBuildingCell(const Cell& cell) {
  InitCell(GetNearestCell(cell), false, false);
}

// Takes j before i, while Cell is made with i before j; mixing them up would still compile. With
// nothing in hand there is no place either.
std::optional<Cell> BuildingAssistant::GetAvaliableConstructionCell(int j, int i, Cell::Positions side) const {
  const Cell cell(i, j, side);
  return currentBlueprint && IsBuildingPermitted(*currentBlueprint, cell, true) ? std::optional(cell) : std::nullopt;
}

// Tries the wall from the far side of its edge, with the cell and side that across() answers.
std::optional<Cell> BuildingAssistant::CheckCorrectionCell(const Cell& cell) const {
  const Cell other = cell.across();
  return GetAvaliableConstructionCell(other.mapJ, other.mapI, other.position);
}

std::optional<Cell> BuildingAssistant::GetCorrectionCellCurrentContruction(const Cell& cell) const {
  // The order decides: if Left is refused and both Right and Top are free, the answer is Right.
  for (const Cell::Positions side : {Left, Right, Top, Bottom}) {
    if (const auto place = GetAvaliableConstructionCell(cell.mapJ, cell.mapI, side)) return place;
  }
  return std::nullopt;
}

// A wall goes on along its line, and round the corner where the floor ends.
void BuildingAssistant::InitAutoConstructionCell(const Cell& cell) {
  // Both are sides of the same cell, at the two ends of the wall. They serve twice: across them
  // lie the cells where the line goes on, and they are themselves the places for a corner.
  const Cell ahead = cell.withSide(cell.isVertical() ? Top : Right),
             behind = cell.withSide(cell.isVertical() ? Bottom : Left);
  const auto hasFloor = [this](const Cell& at) { return BuildingDataModel->IsFloorInCell(at.mapJ, at.mapI); };

  // Straight on comes first, with the same side kept. A wall on the Left is tried on the Left of
  // the cell beyond Top, then of the one beyond Bottom.
  std::vector<Cell> tries{ahead.across().withSide(cell.position), behind.across().withSide(cell.position)};
  // A corner is tried where the floor stops, beginning at that end; if it stops at both, ahead
  // goes first. With floor at both ends no corner is added.
  if (!hasFloor(ahead.across())) {
    tries.insert(tries.end(), {ahead, behind});
  } else if (!hasFloor(behind.across())) {
    tries.insert(tries.end(), {behind, ahead});
  }
  for (const Cell& next : tries) {
    if (IsBuildingPermitted(*currentBlueprint, next, true)) return InitCell(next, false, false);
  }
  // Neither line nor corner was permitted, so any free side of this cell is taken, and after that
  // the nearest cell with room.
  const auto here = GetCorrectionCellCurrentContruction(cell);
  InitCell(here ? here : GetNearestCell(cell), false, false);
}
