#pragma once

#include <vector>

#include "engine/core/per_run.h"
#include "game/core/interaction/hero_area.h"

class MapMarker;

// The camera looks down on the survivor, so a roof is gone while he is under it.

// What the rooms of one building share.
class RoofCondition : public Component {
 public:
  std::vector<int> flags;                   // for each room: 1 while its roof is on
  std::vector<Ref<Object>> roomCollection;  // seen only while all of them are

  FIELDS(flags, roomCollection)
};

// The area of one room.
class RoofController : public HeroArea {
 public:
  Ref<RoofCondition> _roofCondition;
  Ref<Object> roof;
  int roomNumber = -1;

  void onStart() override;

  FIELDS(_roofCondition, roof, roomNumber)

 protected:
  void heroEntered() override { showRoof(false); }
  void heroLeft() override { showRoof(true); }

 private:
  void showRoof(bool isOn);
  bool tellBuilding(bool isOn);  // whether all its roofs are on now

  std::vector<Ref<MapMarker>> _arrayRoofMarkers;
};

// The roofs of a town that stay open, by their numbers.
class SimpleRoofController : public Component {
 public:
  static inline PerRun<Ref<SimpleRoofController>> Instance;

  Object* GetRoofByID(int ID) const;
  int GetRoofID(const Object* roof) const;  // −1 for one that is not listed

  std::vector<Ref<Object>> RoofList;

  void onCreate() override;

  FIELDS(RoofList)
};

// The area under one of them. Once he has been in, the house stays open: so he sees where he has searched.
class TaunCity_RoofHide : public HeroArea {
 public:
  void HideRoof();

  Ref<Object> Roof;
  int RoofID = -1;
  bool IsOpen = false;

  void onStart() override;

  FIELDS(Roof)

 protected:
  void heroEntered() override;
};
