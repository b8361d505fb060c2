/*
 * Turns taps on the building grid into a cell with an edge, and keeps the markers drawn over that
 * grid in step with their data. A tap goes through GetCell, which works in the cell's own frame,
 * and the answer is handed to the BuildingAssistant. The frame and the roof pieces hold no state
 * of their own: each call sets their parts anew.
 */
#include "game/building/grid_markers.h"

#include <algorithm>
#include <cmath>

#include "engine/looks/model.h"
#include "game/building/building_assistant.h"
#include "game/building/model/roof_layout.h"

REGISTER(CellController)
REGISTER(SelectItemController)
REGISTER(RoofShingleController)
REGISTER(FurnitureFixedPoints)

using enum Cell::Positions;

namespace {

constexpr float kMiddle = 0.08f;  // of the way to an edge: a tap in there means no edge rather than another

}  // namespace

// The diagonals cut the cell into four; what lies on one belongs to the left or the right edge.
Cell CellController::GetCell(Vector3 worldPosition) const {
  // Undoing the object's rotation first keeps the edges right on a turned grid. Dividing by the
  // cell's sizes makes both axes comparable, so across 0.3 and along -0.4 give Bottom.
  const Vector3 away = object().rotation().inverse() * (worldPosition - object().position());
  const float across = away.x / cell.deltaX, along = away.z / cell.deltaZ;
  if (std::hypot(across, along) < kMiddle) return cell.withSide(Left);
  if (std::fabs(across) >= std::fabs(along)) return cell.withSide(across <= 0 ? Left : Right);
  return cell.withSide(along > 0 ? Top : Bottom);
}

void CellController::SelectObject(Vector3 worldPosition, bool isAutoSelect, bool isFirstTimeAutoSelectCell) const {
  BuildingAssistant::Instance->InitCell(GetCell(worldPosition), isAutoSelect, isFirstTimeAutoSelectCell);
}

void CellController::show(float height, bool isFree) {
  const Vector3 place{cell.PosX, cell.PosY + height, cell.PosZ};
  if (object().localPosition() != place) object().setLocalPosition(place);
  object().find<Model>()->look = isFree ? freeLook : plainLook;
}

void SelectItemController::ChangeArea(Vector3 size) {
  area->setLocalScale({size.x, area->localScale().y, size.z});
  // The corners lie below the area and move with its scale, so their positions may be read only
  // after the scale is set.
  TopLeftGO->setPosition(TopLeftCorner->position());
  TopRightGO->setPosition(TopRightCorner->position());
  BottomLeftGO->setPosition(BottomLeftCorner->position());
  BottomRightGO->setPosition(BottomRightCorner->position());
}

void RoofShingleController::show(const RoofShingleItem& roofShingleItem) {
  const auto& sides = roofShingleItem.positions;
  const auto has = [&](Cell::Positions side) { return std::find(sides.begin(), sides.end(), side) != sides.end(); };
  gutterLeft->setActive(has(Left));
  gutterRight->setActive(has(Right));
  gutterTop->setActive(has(Top));
  gutterBottom->setActive(has(Bottom));
}
