// The cells of a base: where they lie, what is in their way, and the roofs over them.

#include <fmt/format.h>

#include "engine/core/scene.h"
#include "engine/looks/model.h"
#include "engine/maths/rounding.h"
#include "engine/navigation/agent.h"
#include "engine/navigation/navigation_obstacle.h"
#include "engine/physics/collider.h"
#include "game/building/building_assistant.h"
#include "game/building/grid_markers.h"
#include "game/building/model/roof_layout.h"
#include "game/characters/hero/player_main_character_controller.h"
#include "game/core/saving/stored_value.h"
#include "game/inventory/items/crafting_blueprint.h"
#include "game/scripts/home_fittings.h"

namespace {

// The grid is a flat list, filled row by row with addresses that start at 1, and the squares under
// gridCont stand in the same order, so one index serves both. FIllGrid has to run before DrawGrid,
// and both before cells or their squares are looked up. markTakenCells notes on the cells what is
// in the way, and showWhereItFits combines that with the model and the blueprint in hand to light
// up the squares. Changes only set isGridStale_, and the redrawing waits for the late frame. Roofs
// are worked out from the rooms of the model and use the grid just for their places.
constexpr float kHeroRadius = 0.3f;
constexpr float kLowestObstacle = 0.2f;  // what does not rise above this is ground
constexpr float kHighestObstacle = 2;    // and what begins above this is a crown or a cloud
constexpr float kGraze = 0.15f;          // so much of something may reach into a cell
constexpr int kShownSteps = 7;           // so far around the preview the grid says where it would fit

constexpr StoredValue<bool> kIsRoofOn{"IsRoofOn"};

}  // namespace

void BuildingAssistant::FIllGrid() {
  const Vector3 size = cellPrefab->find<Model>()->bounds().size();
  // The cell takes its size from the prefab's model. Both sizes must be known before the loop,
  // because located works with them.
  cellWidth = size.x;
  cellHeight = size.z;
  grid.clear();
  for (int j = 1; j <= maxJ; ++j) {
    for (int i = 1; i <= maxI; ++i) grid.push_back(located({i, j, Cell::Positions::Right}));
  }
}

void BuildingAssistant::DrawGrid() {
  gridCont->setActive(false);
  clearChildren(*gridCont);
  // The squares are added in the order of the grid, and controllerAt counts on it. Another child
  // among them under gridCont would shift every later square.
  for (const Cell& cell : grid) {
    Object& square = instantiate(*cellPrefab, gridCont);
    square.setName(fmt::format("cell_{},{}", cell.mapJ, cell.mapI));
    auto* controller = square.find<CellController>();
    controller->cell = cell;
    controller->show(0, false);
  }
}

const Cell* BuildingAssistant::cellAt(int i, int j) const {
  // Rows lie one after another: with maxI at 10, the cell i = 3, j = 2 has index 12. Any address
  // outside gives null, which callers use as the test for the edge of the base.
  return i < 1 || i > maxI || j < 1 || j > maxJ ? nullptr : &grid[(j - 1) * maxI + i - 1];
}

Cell* BuildingAssistant::cellAt(int i, int j) {
  // The const version does the search; casting is allowed because the grid is not const in this
  // method.
  return const_cast<Cell*>(std::as_const(*this).cellAt(i, j));
}

CellController* BuildingAssistant::controllerAt(const Cell& address) const {
  const Cell* cell = cellAt(address.mapI, address.mapJ);
  // The distance from the start of the grid is the index of the square.
  return cell ? gridCont->children()[cell - grid.data()]->find<CellController>() : nullptr;
}

Cell BuildingAssistant::located(const Cell& address) const {
  Cell cell(address.mapI, address.mapJ, address.position);
  cell.deltaX = cellWidth / 2;
  cell.deltaZ = cellHeight / 2;
  // PosX and PosZ are the middle of the cell. With a width of 2, cell 3 reaches from 6 to 8 and
  // has its middle at 7, so the first cell starts one width away from the origin.
  cell.PosX = cellWidth * static_cast<float>(cell.mapI) + cell.deltaX;
  cell.PosY = cellPrefab->localPosition().y;
  cell.PosZ = cellHeight * static_cast<float>(cell.mapJ) + cell.deltaZ;
  return cell;
}

Cell BuildingAssistant::addressOf(Vector3 worldPosition) const {
  // Turns the point into the grid's own axes and rounds down, which undoes located: 7 at a width
  // of 2 gives 3.5 and so cell 3. The address may lie outside the grid.
  const Vector3 place = gridCont->rotation().inverse() * (worldPosition - gridCont->position());
  return {roundedDown(place.x / cellWidth), roundedDown(place.z / cellHeight)};
}

float BuildingAssistant::heightAt(const Cell& cell) const {
  // The model takes the row first and then the column, the other way round from cellAt.
  return BuildingDataModel->IsFloorExistInCell(cell.mapJ, cell.mapI) ? floorHeight : 0;
}

// Marks the cells between two corners, cut to the edge of the grid; with no size it marks the one
// cell under the centre. It only ever sets the mark, so old marks have to be cleared beforehand.
void BuildingAssistant::markCells(Vector3 centre, Vector3 halfSize, bool Cell::*mark) {
  const Cell first = addressOf(centre - halfSize), last = addressOf(centre + halfSize);
  for (int j = std::max(first.mapJ, 1); j <= std::min(last.mapJ, maxJ); ++j) {
    for (int i = std::max(first.mapI, 1); i <= std::min(last.mapI, maxI); ++i) cellAt(i, j)->*mark = true;
  }
}

// Nothing comes or goes while the survivor builds, so one look around is enough.
void BuildingAssistant::markTakenCells() {
  for (Cell& cell : grid) cell.isPlacedSomeResource = cell.isPlacedHero = false;
  isGridStale_ = true;

  const float ground = gridCont->position().y;
  const auto markObstacle = [&](const Object& thing, const Bounds& bounds) {
    // With the ground at 0, a slab up to 0.1 and a branch that begins at 2.5 are both ignored,
    // while a stump from 0 to 1 counts.
    const bool isInTheWay =
        bounds.highest().y > ground + kLowestObstacle && bounds.lowest().y < ground + kHighestObstacle;
    // What belongs to the base itself is left for the model to judge, and walkers will not stay
    // where they are.
    if (!isInTheWay || thing.isBelow(object()) || thing.findAbove<Agent>()) return;
    // Each side is drawn in by 0.15, so a half size of 1.1 counts as 0.95. A thinner thing would
    // go below zero, so it is held at zero and still marks the cell of its centre.
    markCells(bounds.centre, highest(bounds.halfSize - kOne * kGraze, {}), &Cell::isPlacedSomeResource);
  };
  for (const Collider* solid : findEvery<Collider>()) {
    // Areas stop nobody, and what has a body can be pushed about, so neither takes a cell.
    if (solid->isRunning() && !solid->isArea && !solid->body()) markObstacle(solid->object(), solid->bounds());
  }
  for (const NavigationObstacle* obstacle : findEvery<NavigationObstacle>()) {
    const Object& thing = obstacle->object();
    if (obstacle->isRunning()) markObstacle(thing, {thing.position() + obstacle->centre, obstacle->size / 2});
  }
  for (const ObstacleCellController* obstacle : findEvery<ObstacleCellController>()) {
    // Such a marker takes the cell it lies in, whatever its height.
    markCells(obstacle->object().position(), {}, &Cell::isPlacedSomeResource);
  }

  const auto* hero = PlayerMainCharacterController::Instance.get();
  // The survivor is in the way of floors and walls only; when furniture is placed, the mark stays
  // cleared.
  if (!hero || currentBuildingType != BuildingType::Building) return;
  markCells(hero->object().position(), kOne * kHeroRadius, &Cell::isPlacedHero);
}

void BuildingAssistant::onLateFrame() {
  // However many changes a frame brings, the squares are redrawn once.
  if (isBuildingMode && isGridStale_) showWhereItFits();
}

void BuildingAssistant::showWhereItFits() {
  isGridStale_ = false;
  // Both lists run parallel to the grid, by the same index.
  std::vector<bool> hasFloor(grid.size()), isFree(grid.size());
  const auto mark = [this](std::vector<bool>& marks, const Cell& address) {
    if (const Cell* cell = cellAt(address.mapI, address.mapJ)) marks[cell - grid.data()] = true;
  };
  for (const auto& floor : BuildingDataModel->GetBuiltFloors()) mark(hasFloor, floor->CellItem());

  // Fixed furniture holds a number instead of a place on the grid, so there is nothing to light up
  // for it.
  const bool isOnGrid = currentBlueprint && currentCell &&
                        currentBlueprint->constructionType != Blueprint::ConstructionTypes::FurnitureFixed;
  if (isOnGrid && !isAtItsLimit(*currentBlueprint)) {
    for (const Cell& cell : candidateCells()) {
      // Steps are counted along rows and columns: 3 across and 4 down make 7 and are shown, 4 and
      // 4 are not. This also spares the model the question for far cells.
      const int steps = std::abs(cell.mapI - currentCell->mapI) + std::abs(cell.mapJ - currentCell->mapJ);
      if (steps <= kShownSteps && fitted(cell)) mark(isFree, cell);
    }
  }
  for (size_t place = 0; place < grid.size(); ++place) {
    // Every square is set again, also those with nothing to show, so the marks of the blueprint
    // before vanish.
    controllerAt(grid[place])->show(hasFloor[place] ? floorHeight : 0, isFree[place]);
  }
}

Rooms::Map BuildingAssistant::DrawRoofs() {
  Rooms::Map rooms = Rooms::ReorganizeRooms(BuildingDataModel->CalculateRooms());
  Rooms::RoofLayout layout = Rooms::CreateRoofShingle(rooms);
  // Rooms that lie inside others get no roof of their own, but they stay in the map that is
  // returned.
  for (const RAInternalRoomKey& inner : Rooms::GetInternalRoomKeys(layout)) layout.erase(inner.key);

  clearChildren(*roofShingleCont);
  roofShingleCont->setActive(true);
  for (const auto& [key, shingles] : layout) {
    for (const RoofShingleItem& shingle : shingles) {
      std::string gutters;
      for (const Cell::Positions side : shingle.positions) gutters += (gutters.empty() ? "" : ",") + textOf(side);
      const Cell cell = located({shingle.cellI, shingle.cellJ});
      Object& piece = instantiate(*roofShinglePrefab, roofShingleCont);
      piece.setName(fmt::format("roofShingle_{},{}_{}", shingle.cellJ, shingle.cellI, gutters));
      // Only x and z come from the cell; the height is that of the prefab.
      piece.setLocalPosition({cell.PosX, roofShinglePrefab->localPosition().y, cell.PosZ});
      piece.find<RoofShingleController>()->show(shingle);
    }
  }
  return rooms;
}

void BuildingAssistant::HideRoofs() {
  clearChildren(*roofShingleCont);
  roofShingleCont->setActive(false);
}

bool BuildingAssistant::IsRoofOn() {
  return kIsRoofOn.get();
}

void BuildingAssistant::SetIsRoofOn(bool on) {
  kIsRoofOn.set(on);
}
