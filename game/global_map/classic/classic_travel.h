#pragma once

#include <optional>

#include "engine/core/component.h"

class Button;
class FindWayToLocation;
class Label;

// Journeys on the older map: along the straight line, on foot, running or by vehicle. One goes on while the game is
// closed.
class ClassicTravel : public Component {
 public:
  enum class Kind { Walk, Run, Drive };
  struct Figures {
    float secondsOf(Kind kind) const { return kind == Kind::Walk ? walk : kind == Kind::Run ? run : drive; }

    int energy = 0;
    int fuel = 0;
    float walk = 0, run = 0, drive = 0;  // seconds
  };

  Figures figuresFor(float distance) const;
  // Opens the popup with the ways to that place.
  void offer(FindWayToLocation& target);

  void WalkLocationSet() { setOff(Kind::Walk); }
  void RunLocationSet() { setOff(Kind::Run); }
  void DriveLocationSet() { setOff(Kind::Drive); }
  void TaskOnClick();  // he runs the rest of a walk
  void CLosePopupFunc();

  void onStart() override;
  void onFrame() override;
  void onPause(bool paused) override;
  int startOrder() const override { return 2; }

  float WalkToDevide = 2;  // seconds for each unit
  float RunToDevide = 30;  // units for each second
  float DriveToDevide = 60;
  int CalculateEnergyRun = 45;  // units for each point
  int CalculateFuelDrive = 90;

  Ref<Object> TravelPopup, ReplenishPopup, TransportNeedPopup;
  Ref<Label> TravelText, WalkTime, RunTime, DriveTime, EnergyToBtn, FuelToBtn;
  Ref<Button> WalkBtn, RunBtn, DriveBtn;
  Ref<Object> traveller;
  Ref<Label> CountTimerObject;
  Ref<Object> RunGameobjectIfWalk;
  Ref<Label> EnergyTextInBtnWalk;

  FIELDS(WalkToDevide, RunToDevide, DriveToDevide, CalculateEnergyRun, CalculateFuelDrive, TravelPopup, ReplenishPopup,
         TransportNeedPopup, TravelText, WalkTime, RunTime, DriveTime, EnergyToBtn, FuelToBtn, WalkBtn, RunBtn,
         DriveBtn, traveller, CountTimerObject, RunGameobjectIfWalk, EnergyTextInBtnWalk)
  OPERATIONS(WalkLocationSet, RunLocationSet, DriveLocationSet, TaskOnClick, CLosePopupFunc)

 private:
  struct Journey {
    Ref<FindWayToLocation> target;
    Kind kind = Kind::Walk;
    Vector3 from;
    double began = 0;  // seconds since 1970
  };

  Figures figuresFrom(Vector3 start, const FindWayToLocation& target) const;
  float secondsLeft() const;
  void setOff(Kind kind);
  bool payEnergy(int energy);
  void begin(FindWayToLocation& target, Kind kind, Vector3 from, float elapsed);
  void write() const;
  void SetCurLocationReset();

  Ref<FindWayToLocation> offered_;
  std::optional<Journey> journey_;
};
