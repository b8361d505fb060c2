/*
 * Takes roofs away when the survivor walks under them. RoofController puts its roof back when he
 * leaves, and reports to a RoofCondition, if it has one, which the rooms of a building share.
 * TaunCity_RoofHide opens its roof once, switches its own area off and has the state saved.
 */
#include "game/locations/scripts/roofs.h"

#include <algorithm>

#include "engine/physics/collider.h"
#include "game/core/if_present.h"
#include "game/core/place_saving/i_saveable.h"
#include "game/locations/map_marker.h"

REGISTER(RoofCondition)
REGISTER(RoofController)
REGISTER(SimpleRoofController)
REGISTER(TaunCity_RoofHide)

void RoofController::onStart() {
  if (!roof) return;
  for (MapMarker* marker : roof->findAllBelow<MapMarker>()) _arrayRoofMarkers.emplace_back(marker);
}

void RoofController::showRoof(bool isOn) {
  setShown(roof, isOn);
  // In a building the markers wait for all roofs, not just this one: with flags 1, 0, 1 they stay
  // hidden although two roofs are on.
  const bool isClosed = _roofCondition ? tellBuilding(isOn) : isOn;
  for (MapMarker* marker : _arrayRoofMarkers) {
    if (marker) isClosed ? marker->show() : marker->hide();
  }
}

bool RoofController::tellBuilding(bool isOn) {
  auto& flags = _roofCondition->flags;
  if (roomNumber < 0 || roomNumber >= std::ssize(flags)) return false;
  flags[roomNumber] = isOn;
  const bool allAreOn = std::ranges::count(flags, 0) == 0;
  setShown(_roofCondition->roomCollection, allAreOn);
  return allAreOn;
}

void SimpleRoofController::onCreate() {
  // The first controller created stays the instance while it is there; a later one does not
  // replace it.
  if (!Instance) Instance = this;
}

Object* SimpleRoofController::GetRoofByID(int ID) const {
  return ID >= 0 && ID < std::ssize(RoofList) ? RoofList[ID].get() : nullptr;
}

int SimpleRoofController::GetRoofID(const Object* roof) const {
  const auto found = std::ranges::find(RoofList, roof, &Ref<Object>::get);
  return found == RoofList.end() ? -1 : static_cast<int>(found - RoofList.begin());
}

void TaunCity_RoofHide::onStart() {
  if (SimpleRoofController::Instance) RoofID = SimpleRoofController::Instance->GetRoofID(Roof);
}

void TaunCity_RoofHide::heroEntered() {
  if (IsOpen) return;
  // The roof is opened before saving, so that IsOpen is already true when the saver runs.
  HideRoof();
  if (auto* saver = object().find<ISaveable>()) saver->Save();
}

void TaunCity_RoofHide::HideRoof() {
  setShown(Roof, false);
  if (auto* area = object().find<BoxCollider>()) area->setEnabled(false);
  IsOpen = true;
}
