// Where a thing may stand, judged by what is built alone.

#include <algorithm>
#include <cmath>

#include "game/building/model/building_model.h"
#include "game/inventory/items/crafting_blueprint.h"

using Blueprint = BuildingModel::Blueprint;
using enum Blueprint::ConstructionTypes;

namespace {

bool isAt(const BuildingItem& item, const Cell& cell) {
  return cell.isAt(item.cellI, item.cellJ);
}

bool isBeside(const BuildingItem& item, const Cell& cell) {
  // The two distances must add up to 1, which leaves the four cells that share an edge. A diagonal
  // neighbour gives 2 and the cell itself 0.
  return std::abs(item.cellI - cell.mapI) + std::abs(item.cellJ - cell.mapJ) == 1;
}

bool takesUpRoom(const Blueprint& blueprint) {
  const auto kind = blueprint.constructionType;
  // A floor covering is not among them, so furniture can stand on it.
  return kind == Furniture || kind == FurnitureCompleted || kind == Vehicle;
}

bool carries(const Blueprint& built, const Blueprint& load) {
  // A better support will do, another kind will not: a need for level 2 is met by level 3 but not
  // by level 1.
  return built.constructionType == load.needConstructionType && built.level >= load.needConstructionLevel;
}

bool isInTheWay(const Blueprint& built, const Blueprint& coming) {
  const auto kind = coming.constructionType;
  if (built.constructionType == kind) return true;
  // A floor or a ladder also competes with whatever needs the same support as itself. Other things
  // pass this line, so the floor below a piece of furniture is not in its way.
  if (kind == Floor || kind == Ladder) return built.needConstructionType == coming.needConstructionType;
  return takesUpRoom(coming) && takesUpRoom(built);
}

Footprint only(const Cell& cell) {
  return {cell.mapI, cell.mapJ, cell.mapI, cell.mapJ};
}

std::pair<int, int> placeOf(const BuildingItem* item) {
  // J comes before I, to sort row by row. The search in countNear relies on the same order.
  return {item->cellJ, item->cellI};
}

}  // namespace

void BuildingModel::sortByPlace() const {
  for (const auto& item : GetAllBuildingItems()) {
    const Blueprint* blueprint = item->BuildingInventoryItem();
    // Leaving these out is what lets countNear use each blueprint without a check.
    if (!blueprint) continue;
    byPlace_.push_back(item.get());
    // This only grows. After a large thing is gone the search is wider than it needs to be, but
    // misses nothing.
    longestSide_ = std::max({longestSide_, blueprint->row, blueprint->col});
  }
  std::ranges::sort(byPlace_, {}, placeOf);
}

// The grid asks for every one of its cells whenever something is placed.
template <class Test>
int BuildingModel::countNear(const Footprint& place, Test test) const {
  // The search gives candidates from a wider area than the place itself, so each test must check
  // the position too. In an empty base the sorting is repeated at each call, over an empty list.
  if (byPlace_.empty()) sortByPlace();
  int found = 0;
  // Anchors are the highest corners, so a thing can reach back into the place from beyond it. With
  // a longest side of 3 and the single cell 5, rows 4 to 8 are searched: an anchor at 7 covers 5
  // to 7, and one at 8 still reaches the neighbour 6. The row below covers the neighbours on the
  // other side.
  for (int j = place.firstJ - 1; j <= place.lastJ + longestSide_; ++j) {
    auto item = std::ranges::lower_bound(byPlace_, std::pair(j, place.firstI - 1), {}, placeOf);
    // The comparison of pairs also ends the loop where row j ends, since each place in a later row
    // is greater.
    for (; item != byPlace_.end() && placeOf(*item) <= std::pair(j, place.lastI + longestSide_); ++item) {
      if (*item != lifted_ && test(**item, *(*item)->BuildingInventoryItem())) ++found;
    }
  }
  return found;
}

bool BuildingModel::IsCanBuildingOnPlace(const Blueprint& buildBlueprint, const Cell& cell) const {
  // A wall stands on an edge and asks about one cell; everything else takes up an area and is
  // judged by its whole footprint.
  if (buildBlueprint.constructionType == Construction) return IsCanBuildConstructionOnCell(buildBlueprint, cell);
  return IsEnoughNecessaryConstructions(buildBlueprint, cell) && !IsCrossConstruction(buildBlueprint, cell) &&
         IsCanBuildFurnitureOnCellWithConstruction(buildBlueprint, cell);
}

bool BuildingModel::IsCanBuildingOnGround(const Blueprint& buildBlueprint, const Cell& cell) const {
  const Footprint place = footprintOf(buildBlueprint, cell);
  return !countNear(place,
                    [&](const BuildingItem& item, const Blueprint&) { return place.covers(item.cellI, item.cellJ); });
}

bool BuildingModel::IsCanBuildingOnGroundOrFloor(const Blueprint& buildBlueprint, const Cell& cell) const {
  const Footprint place = footprintOf(buildBlueprint, cell);
  return !countNear(place, [&](const BuildingItem& item, const Blueprint& built) {
    const auto kind = built.constructionType;
    // Walls, floors and coverings may be there already. Anything else whose anchor lies within the
    // place refuses it.
    return place.covers(item.cellI, item.cellJ) && kind != Construction && kind != Floor && kind != FloorCovering;
  });
}

bool BuildingModel::IsCanBuildConstructionOnCell(const Blueprint& buildBlueprint, const Cell& cell) const {
  const auto supports = [&](const BuildingItem& item, const Blueprint& built) {
    return isAt(item, cell) && carries(built, buildBlueprint);
  };
  // The called method applies across() itself, so handing it cell.across() asks about the cell's
  // own edge, and handing it the cell asks about the same edge as named from the other side. Both
  // are needed, since a wall is saved under one of the two names only.
  return countNear(only(cell), supports) && !IsExistConstructionPositionOnNearCell(buildBlueprint, cell.across()) &&
         !IsExistConstructionPositionOnNearCell(buildBlueprint, cell) &&
         IsCanBuildConstructionOnCellWithFurniture(buildBlueprint, cell);
}

bool BuildingModel::IsExistConstructionPositionOnNearCell(const Blueprint& buildBlueprint, const Cell& cell) const {
  const Cell near = cell.across();
  return countNear(only(cell), [&](const BuildingItem& item, const Blueprint& built) {
    // The edge is part of the comparison, so walls on the other edges of that cell do no harm.
    return item.CellItem() == near && built.constructionType == buildBlueprint.constructionType;
  });
}

bool BuildingModel::IsCanBuildConstructionOnCellWithFurniture(const Blueprint&, const Cell& cell) const {
  return !countNear(only(cell), [&](const BuildingItem& item, const Blueprint& built) {
    // The whole footprint is asked, not the anchor: the edge may run through the middle of
    // something large.
    return takesUpRoom(built) && item.footprint().isCutBy(cell);
  });
}

bool BuildingModel::IsCanBuildFurnitureOnCellWithConstruction(const Blueprint& buildBlueprint, const Cell& cell) const {
  const Footprint place = footprintOf(buildBlueprint, cell);
  return !countNear(place, [&](const BuildingItem& item, const Blueprint& built) {
    // The same question as in IsCanBuildConstructionOnCellWithFurniture, with the parts exchanged:
    // here the walls stand and the area is new.
    return built.constructionType == Construction && place.isCutBy(item.CellItem());
  });
}

bool BuildingModel::IsEnoughNecessaryConstructions(const Blueprint& buildBlueprint, const Cell& cell) const {
  const Footprint place = footprintOf(buildBlueprint, cell);
  const int supports = countNear(place, [&](const BuildingItem& item, const Blueprint& built) {
    return place.covers(item.cellI, item.cellJ) && carries(built, buildBlueprint);
  });
  // Each support counts once, by its anchor. A thing of 2 by 3 needs six of them, and one of too
  // low a level leaves it at five and refuses the place.
  return supports >= buildBlueprint.row * buildBlueprint.col;
}

bool BuildingModel::IsCrossConstruction(const Blueprint& buildBlueprint, const Cell& cell) const {
  const Footprint place = footprintOf(buildBlueprint, cell);
  return countNear(place, [&](const BuildingItem& item, const Blueprint& built) {
    // Here the footprints are compared in full, so a large neighbour is noticed even when its
    // anchor lies outside the place.
    return place.overlaps(footprintOf(built, item.CellItem())) && isInTheWay(built, buildBlueprint);
  });
}

bool BuildingModel::IsLadderConnectedWithFloorItem(const Cell& fcell, const Cell& lCell, float angle) {
  // Only quarter turns connect, compared exactly; 360 is taken as 0, while -90 or 45 find no
  // floor. A ladder at J 4 turned by 180 leans on the floor at J 3.
  if (angle == 180) return fcell.isAt(lCell.mapI, lCell.mapJ - 1);
  if (angle == 0 || angle == 360) return fcell.isAt(lCell.mapI, lCell.mapJ + 1);
  if (angle == 270) return fcell.isAt(lCell.mapI - 1, lCell.mapJ);
  return angle == 90 && fcell.isAt(lCell.mapI + 1, lCell.mapJ);
}

bool BuildingModel::IsLadderConnectedWithFloors(const Cell& cell, float angle) const {
  // One cell is enough to ask for, because the search includes the neighbours, where the floor has
  // to be.
  return countNear(only(cell), [&](const BuildingItem& item, const Blueprint& built) {
    return built.constructionType == Floor && IsLadderConnectedWithFloorItem(item.CellItem(), cell, angle);
  });
}

int BuildingModel::GetCountFloorNearLadder(const Cell& cell) const {
  return countNear(only(cell), [&](const BuildingItem& item, const Blueprint& built) {
    return isBeside(item, cell) && built.constructionType == Floor;
  });
}

bool BuildingModel::IsFloorExistInCell(int j, int i) const {
  // The parameters come as j, i, but a cell is made from i, j.
  return countNear(only({i, j}), [&](const BuildingItem& item, const Blueprint& built) {
    return item.cellI == i && item.cellJ == j && built.constructionType == Floor;
  });
}

bool BuildingModel::IsFloorUnderFurniture(const Cell& cell) const {
  return countNear(only(cell), [&](const BuildingItem& item, const Blueprint& built) {
    // Something large may have its anchor several cells away; the longest side in the search makes
    // sure that it is found.
    return (takesUpRoom(built) || built.constructionType == FloorCovering) && item.footprint().covers(cell);
  });
}

bool BuildingModel::blocksDoorway(const Blueprint& buildBlueprint, const Cell& cell) const {
  if (!takesUpRoom(buildBlueprint)) return false;
  const Footprint place = footprintOf(buildBlueprint, cell);
  return countNear(place, [&](const BuildingItem& item, const Blueprint&) {
    // Doors and arches are known by the end of their blueprint's name alone, capital letter
    // included, so a new kind has to keep to that ending.
    const bool letsPass = item.blueprintName.ends_with("Door") || item.blueprintName.ends_with("Arch");
    // Either side is enough: a doorway needs both the cell it is saved under and the one across to
    // be free.
    return letsPass && (place.covers(item.CellItem()) || place.covers(item.CellItem().across()));
  });
}

bool BuildingModel::IsConstructionOnFloor(const Cell& cell) const {
  return countNear(only(cell), [&](const BuildingItem& item, const Blueprint& built) {
    // Finds only walls saved under this very cell, not those on a shared edge that are saved under
    // the neighbour.
    return isAt(item, cell) && built.constructionType == Construction;
  });
}

bool BuildingModel::IsFloorConntectedWithLadder(const Cell& cell) const {
  return countNear(only(cell), [&](const BuildingItem& item, const Blueprint& built) {
    // The ladder's own cell and angle decide, with the given cell as the floor: a ladder that
    // stands beside it but faces elsewhere does not count.
    return built.constructionType == Ladder && IsLadderConnectedWithFloorItem(cell, item.CellItem(), item.rotateAngle);
  });
}
