#pragma once

#include <string>

#include "engine/core/component.h"
#include "engine/core/per_run.h"
#include "game/core/names/location_name.h"

class Image;
class Label;
namespace GlobalMap {
class BaseMapLocationConfiguration;
}

// An icon of the older map, a flat sheet on which every way is straight. The name of its object is part of stored keys.
class FindWayToLocation : public Component {
 public:
  static constexpr int kOnFoot = 1;
  static constexpr int kByVehicle = 2;

  // Tells the game manager whose home the survivor stands at, if anybody's.
  static void SendLocationNeirbNameToGM();

  void FindVector2();  // the tap on it
  std::string shownName() const;
  std::string id() const { return object().name(); }
  Vector3 position() const { return object().localPosition(); }

  void onStart() override;
  int startOrder() const override { return 1; }  // neighbours and passing places have their names by then

  LocationName locationName = LocationName::Unknown;
  Ref<GlobalMap::BaseMapLocationConfiguration> place;  // its scenes, its name and what is said of it
  bool growsBack = false;                              // woods and rocks are new whenever he sets off

  int level = 0;  // from which it is worth the risk
  int DangerLevel = 0, WoodLevel = 0, RockLevel = 0, SteelLevel = 0, LootLevel = 0;

  // What the way there is like.
  int NeedTransportInt = kOnFoot;
  float WalkToDevide = 0.4f;  // seconds for each unit of the sheet
  float RunToDevide = 40;     // units in each second
  float DriveToDevide = 80;
  int CalculateEnergyRun = 100;  // units for each point
  int CalculateFuelDrive = 80;

  Ref<Image> Sign;
  Ref<Label> caption;
  Ref<Object> IconBackPack;  // his bag lies there
  Ref<Object> ButtonEnterLocation;

  FIELDS(locationName, place, growsBack, level, DangerLevel, WoodLevel, RockLevel, SteelLevel, LootLevel,
         NeedTransportInt, WalkToDevide, RunToDevide, DriveToDevide, CalculateEnergyRun, CalculateFuelDrive, Sign,
         caption, IconBackPack, ButtonEnterLocation)
  OPERATIONS(FindVector2)

 private:
  void showName();
  bool holdsBag() const;
};

// On the button that enters a place: where that leads.
class HardandSceneNameOnBtn : public Component {
 public:
  std::string nameLocation() const;

  int difficulty = 3;

  FIELDS(difficulty)
};

// Where the survivor stands on the older map, and the part of its sheet that is seen.
class CurrentLocation : public Component {
 public:
  static inline PerRun<Ref<CurrentLocation>> Instance;

  FindWayToLocation* find(const std::string& nameID) const;  // among those that are shown
  void SetLocationToMain(FindWayToLocation* location);       // none: he is on his way
  void glideTo(const Object& target);                        // brings it into the middle within a second
  void lookAt(const Object& target);                         // the same at once
  void GoToLocation();
  void LevelEnter();

  void onCreate() override { Instance = this; }
  void onStart() override;
  int startOrder() const override { return 2; }  // after the icons

  Ref<FindWayToLocation> CurLocation;

  Ref<FindWayToLocation> Home;
  Ref<Object> cam;        // the sheet
  Ref<Object> traveller;  // his figure: on the icon where he stands, or on his way

  FIELDS(Home, cam, traveller)
  OPERATIONS(GoToLocation, LevelEnter)

 private:
  Vector3 sheetPositionFor(const Object& target) const;
  Routine glide(Vector3 goal);

  RoutineHandle glide_;
};
