#pragma once

#include "engine/core/component.h"
#include "engine/core/per_run.h"
#include "game/core/names/raid_factions.h"

namespace RaiderEventSystem {

// Leads the deals, raids and thefts of the raiders.
class RaiderEventManager : public Component {
 public:
  static inline PerRun<Ref<RaiderEventManager>> Instance;

  virtual RaidFactions GetAllyFaction() const = 0;
  virtual int RaidCamp_GetStatus() const = 0;  // 0 none, 1 agreed on, 2 stands, 3 about to leave, 4 destroyed

  virtual bool DoActionsOnEnterAtHome() = 0;  // whether it showed something
  virtual bool DoActionsOnEnterOnGlobalMap() = 0;
  virtual void DoActionsOnEnterRaiderCamp() = 0;
  virtual void DoActionsOnEnterRobberyLocation() = 0;
  // Seconds that these places still have on the map.
  virtual int RaidCamp_TimeToDestroy() = 0;
  virtual int RobberyLocation_TimeToDestroy() = 0;
};

}  // namespace RaiderEventSystem
