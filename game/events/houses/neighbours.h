#pragma once

#include <string>
#include <vector>

#include "engine/content/asset.h"
#include "game/events/houses/raid_house.h"

class Scene;

namespace Neighbor {

// What may have become of a neighbour's house between two visits.
class ActionNeighborBase : public Asset {
 public:
  virtual void Action(const std::string& name) const = 0;

  bool MustBeNextStep = false;  // only if the house has one
  float Probability = 1;
  int Cooldown = 0;  // seconds since the last visit
  int MinimumStep = 0;

  FIELDS(MustBeNextStep, Probability, Cooldown, MinimumStep)
};

// He gets his house.
class FirstStart : public ActionNeighborBase {
 public:
  void Action(const std::string& name) const override;
};

// He has built on.
class NextStep : public ActionNeighborBase {
 public:
  void Action(const std::string& name) const override;
};

// He has built on, and others have broken in.
class DestroyNextStep : public NextStep {
 public:
  void Action(const std::string& name) const override;
};

// He has mended his house and filled it again.
class RestoreCurrentStep : public ActionNeighborBase {
 public:
  void Action(const std::string& name) const override;
};

class NotEnoughTimeHasPassed : public ActionNeighborBase {
 public:
  void Action(const std::string&) const override {}
};

// Decides on the way to a neighbour what the survivor will find there, before the save of that yard is opened.
// It stands with the managers.
class NeighborLocation : public Component {
 public:
  void visit(const std::string& name) const;
  static int secondsSinceVisit(const std::string& name);  // since 1970 when there was none
  static bool isAllSeen(const std::string& name);         // he has built all that he ever will
  static bool IsNextStepExists(int number, int step);
  static void RemoveNeighborLocationSaves(const std::string& name);
  // In earlier versions a bag lay in every yard. It was dropped where he was last.
  static void settleOlderBag();

  void onCreate() override;

  Ref<ActionNeighborBase> FirstAction;
  Ref<ActionNeighborBase> DefaultAction;  // when none of the others may
  std::vector<Ref<ActionNeighborBase>> Actions;

  FIELDS(FirstAction, DefaultAction, Actions)

 private:
  void setOff(Scene&);
  const ActionNeighborBase& chooseAction(const std::string& name) const;
  static void SetLastOpenTime(const std::string& name);
  static int GetLastOpenTime(const std::string& name);
};

// The house of the neighbour in whose yard the survivor stands, at the step that it has come to.
class NeighborHouse : public RaidHouse {
 public:
  void onStart() override;
};

}  // namespace Neighbor
