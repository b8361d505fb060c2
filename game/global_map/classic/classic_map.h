#pragma once

#include <string>

#include "engine/core/component.h"
#include "engine/core/per_run.h"
#include "game/core/names/location_name.h"

class Label;

// The scene behind an icon of the older map.
class HardandSceneNameOnBtn : public Component {
 public:
  std::string nameLocation;
  int difficulty = 3;

  FIELDS(nameLocation, difficulty)
};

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

  void onStart() override;

  LocationName locationName = LocationName::Unknown;
  std::string term;
  int NeedTransportInt = kOnFoot;
  int DangerLevel = 0, WoodLevel = 0, RockLevel = 0, SteelLevel = 0, LootLevel = 0;
  Ref<Label> caption;
  Ref<Object> PlayerImage;
  Ref<Object> ButtonEnterLocation;

  FIELDS(locationName, term, NeedTransportInt, DangerLevel, WoodLevel, RockLevel, SteelLevel, LootLevel, caption,
         PlayerImage, ButtonEnterLocation)
  OPERATIONS(FindVector2)
};

// Where the survivor stands on the older map, and the part of its sheet that is seen.
class CurrentLocation : public Component {
 public:
  static inline PerRun<Ref<CurrentLocation>> Instance;

  FindWayToLocation* find(const std::string& nameID) const;  // among those that are shown
  void SetLocationToMain(FindWayToLocation* location);       // none: he is on his way
  void glideTo(Object* target);                              // brings it into the middle within a second
  void GoToLocation();
  void LevelEnter();

  void onCreate() override { Instance = this; }
  void onStart() override;
  // The places that come and go are back by then.
  int startOrder() const override { return 1; }

  Ref<FindWayToLocation> CurLocation;

  Ref<FindWayToLocation> Home;
  Ref<Object> cam;  // the sheet
  Ref<Label> NameOfDest;

  FIELDS(Home, cam, NameOfDest)
  OPERATIONS(GoToLocation, LevelEnter)

 private:
  Routine glide(Vector3 goal);
  void comeHome() const;

  RoutineHandle glide_;
};
