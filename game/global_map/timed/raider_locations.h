#pragma once

#include <vector>

#include "engine/core/component.h"
#include "game/core/names/raid_factions.h"

namespace GlobalMap {
class BaseLocation;
}

// The camp in which the raiders of one faction wait for the survivor.
class RaiderCampManager : public Component {
 public:
  void CustomStart();   // the map has opened
  void ShowLocation();  // its time begins now
  void Init();
  virtual RaidFactions faction() const = 0;

  Ref<GlobalMap::BaseLocation> Location;

  FIELDS(Location)
};

// The camp of the AGR.
class AgrRaiderCampManager : public RaiderCampManager {
 public:
  RaidFactions faction() const override { return RaidFactions::AGR; }
};

// The smugglers don't say how long they stay.
class SmugglerRaiderCampManager : public RaiderCampManager {
 public:
  RaidFactions faction() const override { return RaidFactions::Smuggler; }
};

// The house of one faction that the raiders have tipped the survivor off about, each time at another of its positions.
class RobberyLocationManager : public Component {
 public:
  void CustomStart();
  void ShowLocation();
  void Init();
  virtual RaidFactions faction() const = 0;

  std::vector<Ref<GlobalMap::BaseLocation>> Locations;

  FIELDS(Locations)
};

// A house of the AGR, which the smugglers want robbed.
class AgrLocationManager : public RobberyLocationManager {
 public:
  RaidFactions faction() const override { return RaidFactions::AGR; }
};

// One of the smugglers, which the AGR want robbed.
class SmugglerLocationManager : public RobberyLocationManager {
 public:
  RaidFactions faction() const override { return RaidFactions::Smuggler; }
};
