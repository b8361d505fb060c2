#pragma once

#include <string>

#include "engine/core/component.h"
#include "engine/core/per_run.h"
#include "game/core/names/raid_factions.h"

namespace Neighbor {
class NeighborLocationBuilder;
struct Location;
}  // namespace Neighbor

// The house of others that stands in this place. It is set up from its plan at every visit; what the survivor has
// broken and taken comes back from the location's save.
class RaidHouse : public Component {
 public:
  static inline PerRun<Ref<RaidHouse>> Instance;

  RaidFactions CurrentFaction() const { return _currentFaction; }

  void onCreate() override;
  int startOrder() const override { return -1; }  // before anybody looks for the ground

  Ref<Neighbor::NeighborLocationBuilder> locationBuilder;
  RaidFactions _currentFaction = RaidFactions::Smuggler;

  FIELDS(locationBuilder, _currentFaction)

 protected:
  virtual const char* complaintOfASecond() const { return "RaidHouse must be a singletion!"; }
  // Answers the plan if the location's save does not know that house yet: then it is whole, and full.
  const Neighbor::Location* build(const char* plans, int number, int step = 0);
  void logOwners() const;
};

// The house that raiders have told of.
class NeighborLocationFromRaiders : public RaidHouse {
 public:
  void onCreate() override;
  void onStart() override;

  std::string numberKey = "BuildingNumberRaiders";  // whoever shows the place on a map deletes it

  FIELDS(numberKey)

 protected:
  const char* complaintOfASecond() const override { return "NeighborLocationFromRaiders must be a singletion!"; }
};
