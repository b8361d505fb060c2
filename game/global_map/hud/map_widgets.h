#pragma once

#include <span>
#include <string>

#include "engine/core/component.h"

class Label;
class Slider;
class Translation;

namespace GlobalMap {
class BaseLocation;
}

// Puts a widget over a point of the map, on a whole pixel.
void pinTo(Object& widget, Vector3 point);
bool isWithin(Vector3 pixel, Object& widget);
// Shows a copy of "Map/EdgeArrow" as near to that point of the screen as the edge of `sight` allows.
void pointFromEdge(Object& arrow, Vector3 pixel, Object& sight);
// Arrows to what lies the same way stand in a row along the edge, so that each can be tapped.
void standBeside(std::span<const Ref<Object>> others, Object& arrow, Object& sight);
// What a run takes: "-12", or "0" while it is free.
std::string energyText(int energy);

// Says where the survivor is. A tap brings him into the middle of the screen.
class CurrentLocUI : public Component {
 public:
  void SetCurrentLocationName(GlobalMap::BaseLocation* location);  // none: he is on his way
  void OnClick();

  void onCreate() override;

  Ref<Translation> locationNameText;
  Ref<Object> travelling;

  FIELDS(locationNameText, travelling)
  OPERATIONS(OnClick)
};

// Waits at the edge of the screen while the place where the survivor stands is out of sight.
class LocationArrowBehaviour : public Component {
 public:
  void MoveCamera();

  void onLateFrame() override;

  Ref<Object> arrow;

  FIELDS(arrow)
  OPERATIONS(MoveCamera)
};

// Waits there, too, while he can click on neither the place to which the tracker sends him nor its name.
class TaskArrowBehaviour : public Component {
 public:
  void ShowTask();

  void onLateFrame() override;

  Ref<Object> taskArrow, arrow;  // the second one leads to where he stands

  FIELDS(taskArrow, arrow)
  OPERATIONS(ShowTask)
};

// How many blueprints the survivor could learn now.
class CraftCounterBehaviour : public Component {
 public:
  void RecalculateLernPoint();

  void onStart() override;

  Ref<Label> craftCounterText;
  Ref<Object> craftCounterObject;

  FIELDS(craftCounterText, craftCounterObject)
};

// The tank of the boat or the ATV, while he travels with one.
class FuelPanelBehaviour : public Component {
 public:
  void ShowOrChange();

  void onStart() override;

  Ref<Object> fuelPanel;
  Ref<Label> fuelText;
  Ref<Slider> slider;
  bool showsATVAtHome = false;  // on the older map: that of the ATV, as soon as it runs

  FIELDS(fuelPanel, fuelText, slider, showsATVAtHome)
};

// Moves something else out of the way for as long as its own object is shown.
class TimerActveCheck : public Component {
 public:
  void onEnable() override;
  void onDisable() override;

  Ref<Object> transformForCorrection;
  Vector3 offset;

  FIELDS(transformForCorrection, offset)

 private:
  Vector3 positionSave_;
};

// Points out a place.
class TutorialMapArrowController : public Component {
 public:
  void onLateFrame() override;

  Ref<Object> target;
  Vector3 dPos;

  FIELDS(target, dPos)
};

// Shows the way home between two of the first quests.
class TutorialMapQuestController : public Component {
 public:
  void onStart() override;

  Ref<Object> HomeArrow;
  std::string QuestID;        // is done
  std::string SecondQuestID;  // has not come yet

  FIELDS(HomeArrow, QuestID, SecondQuestID)
};
