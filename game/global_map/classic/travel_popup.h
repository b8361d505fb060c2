#pragma once

#include <optional>
#include <vector>

#include "engine/core/component.h"
#include "engine/maths/colour.h"
#include "game/global_map/classic/classic_trip.h"

class Button;
class ClassicTravel;
class Image;
class Label;
class Translation;

// How dangerous a place of the older map is and what it yields, as rows of pips.
class LocationDangerAndLootToPopup : public Component {
 public:
  void CalculateAndShowInPopup(const FindWayToLocation& icon);

  std::vector<Ref<Object>> pips{5};  // danger, wood, rock, steel, loot: each child of a row is one pip
  Ref<Object> FourSkull;             // the last of the first row, which only the worst places show
  Colour unlit;

  FIELDS(pips, FourSkull, unlit)
};

// What a tap on a place of the older map tells, and the ways to get there.
class ClassicTravelPopup : public Component {
 public:
  void Show(FindWayToLocation& icon);
  void WalkLocationSet() { choose(Classic::Way::Walk); }
  void RunLocationSet() { choose(Classic::Way::Run); }
  void DriveLocationSet() { choose(Classic::Way::Drive); }
  void CLosePopupFunc() { object().setActive(false); }

  void onFrame() override { showWays(); }

  Ref<ClassicTravel> travel;
  Ref<Image> ImageLockInPopup;
  Ref<Label> TravelText;
  Ref<Translation> description, level, refusal;
  Ref<Button> WalkBtn, RunBtn, DriveBtn;
  Ref<Label> WalkTime, RunTime, DriveTime, EnergyToBtn, FuelToBtn;
  Ref<Object> TransportNeedPopup;  // in place of the ways, where only an ATV would do

  FIELDS(travel, ImageLockInPopup, TravelText, description, level, refusal, WalkBtn, RunBtn, DriveBtn, WalkTime,
         RunTime, DriveTime, EnergyToBtn, FuelToBtn, TransportNeedPopup)
  OPERATIONS(WalkLocationSet, RunLocationSet, DriveLocationSet, CLosePopupFunc)

 private:
  void showPlace(const FindWayToLocation& icon);
  void showWays();
  void showWay(Classic::Way way, Button& button, Label& time);
  void choose(Classic::Way way);

  std::optional<Classic::Trip> trip_;
};
