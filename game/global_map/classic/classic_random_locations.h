#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/core/component.h"

class FindWayToLocation;
class Image;
class Label;
class Translation;

// Puts the six passing places on the older map. At each opening it brings back those that still last, and then either
// shows one that was asked for, or asks for one that the next opening will show.
class InstantiateLocations : public Component {
 public:
  void CameraGoToNewLock();
  std::optional<Vector3> drawPosition() const;  // none where the sheet is full

  void onStart() override;

  std::vector<Ref<FindWayToLocation>> Locations;  // in the order of `PassingPlace::kAll`
  float MinX = 0, MaxX = 0, MinY = 0, MaxY = 0;
  std::vector<Vector3> keptClear;                    // x, y and radius of water, writing and the neighbours' plots
  int TimeLocationPause = 1200;                      // minutes before one of the first four may come again
  std::vector<std::string> LocationModelEventArray;  // pictures of the house that the raiders tell of
  Ref<Object> FakeRaidersLock;                       // stands in for their camp until that has once appeared
  Ref<Object> EventPopup;
  Ref<Label> LocationName;
  Ref<Translation> TimeLocationPopupText;
  Ref<Image> ImageLockInPopupSmall;
  Ref<Object> isPlayerBeganRaidingPopup;

  FIELDS(Locations, MinX, MaxX, MinY, MaxY, keptClear, TimeLocationPause, LocationModelEventArray, FakeRaidersLock,
         EventPopup, LocationName, TimeLocationPopupText, ImageLockInPopupSmall, isPlayerBeganRaidingPopup)
  OPERATIONS(CameraGoToNewLock)

 private:
  void bringBack(std::size_t kind);
  void InstanceLock();
  void InstantHideLocation(std::size_t kind);
  void showIcon(std::size_t kind, Vector3 position);
  void announce(std::size_t kind);

  Ref<Object> newest_;
  float clearingOfNewest_ = 0;  // the fog lies on it until he looks there
};
