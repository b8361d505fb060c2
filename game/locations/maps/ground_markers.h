#pragma once

#include <vector>

#include "game/locations/map_marker.h"

// The ground on the small map: a square of `markerSize` around its object, as the scene looks from above. A texture
// "MiniMap/LocationsGroundsMarkers/<scene>_Marker" takes the place of that view.
class GroundLocationMarkerBehaviour : public MapMarker {
 public:
  GroundLocationMarkerBehaviour() { markerCategory = CategoryOfMarkers::floor; }

  void Init() override;
  bool IsNotShow() const { return _isNotShow; }
  void ShowGlitchEffect();
  void HideGlitchEffect();

  bool _isNotShow = false;  // no reception, until somebody calls `Init`

  void onStart() override;

  FIELDS(_isNotShow)
  OPERATIONS(Init, ShowGlitchEffect, HideGlitchEffect)
};

// The same for one of several floors. Its texture ends in "_Marker_" and the floor's number.
class HospitalGroundLocationMarkerBehaviour : public MapMarker {
 public:
  HospitalGroundLocationMarkerBehaviour() { markerCategory = CategoryOfMarkers::floor; }

  void Init() override;

  int _floorNumber = 0;

  void onStart() override {}

  FIELDS(_floorNumber)
};

// An area on the stairs that tells on which floor the survivor is.
class DeterminantFloorBehaviour : public Component {
 public:
  int floorNumber = 0;
  Event<int> PlayerEnterFloor;

  void onAreaEnter(Collider& other) override;

  FIELDS(floorNumber)
};

// The same by height.
class DeterminantFloorManagerBehaviour : public Component {
 public:
  int GetFloorNumber(float yPosition) const { return yPosition >= _managerYPosition ? 0 : 1; }

  float _managerYPosition = 0;

  FIELDS(_managerYPosition)
};

// Shows the ground of the floor where the survivor is, and no other.
class GroundMarkersControllerBehaviour : public Component {
 public:
  void Init();
  void OnCurrentFloorChanged(int floorNumber);

  std::vector<Ref<HospitalGroundLocationMarkerBehaviour>> groundMarkers;    // by floor
  std::vector<Ref<DeterminantFloorBehaviour>> _determinantFloorBehaviours;  // left out: those below this object

  void onStart() override { Init(); }
  void onEnable() override;
  void onDisable() override;

  FIELDS(groundMarkers, _determinantFloorBehaviours)
  OPERATIONS(Init, OnCurrentFloorChanged)

 private:
  int _currentFloorNumber = 0;
};
