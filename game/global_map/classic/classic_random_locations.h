#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/core/component.h"

class Translation;

// The six places that appear on the older map for a while. At each opening of the map it brings back those that still
// last, and then either shows one that was asked for, or asks for one that the next opening will show.
class InstantiateLocations : public Component {
 public:
  void CameraGoToNewLock();

  void onStart() override;

  std::vector<Ref<Object>> Locations;  // aid, plane, car, trader, the raiders' camp, the house that they tell of
  float MinX = 0, MaxX = 0, MinY = 0, MaxY = 0;
  int TimeLocationPause = 1200;                      // minutes before one of the first four may come again
  std::vector<std::string> LocationModelEventArray;  // pictures of that house
  Ref<Object> FakeRaidersLock;                       // stands in for their camp until that has once appeared
  Ref<Object> EventPopup;
  Ref<Translation> TimeLocationPopupText;
  Ref<Object> isPlayerBeganRaidingPopup;

  FIELDS(Locations, MinX, MaxX, MinY, MaxY, TimeLocationPause, LocationModelEventArray, FakeRaidersLock, EventPopup,
         TimeLocationPopupText, isPlayerBeganRaidingPopup)
  OPERATIONS(CameraGoToNewLock)

 private:
  void bringBack(Object& place) const;
  void InstanceLock();
  bool isTimeForAnother() const;
  void InstantHideLocation(int kind);
  std::optional<Vector3> drawPosition() const;

  Ref<Object> newest_;
};
