#pragma once

#include <vector>

#include "engine/core/component.h"

class FindWayToLocation;

// Keeps a sign at the edge of the older map for each target that is out of sight. A tap on it brings the target there.
class HelpArrowFind : public Component {
 public:
  void onStart() override;
  void onLateFrame() override;

  std::vector<Ref<Object>> targets;  // each has a picture called "Sign"
  Ref<Object> indicator;             // the template of a sign

  FIELDS(targets, indicator)

 private:
  std::vector<Ref<Object>> indicators_;  // in the order of the targets
};

// How dangerous a place of the older map is and what it yields, as rows of pips.
class LocationDangerAndLootToPopup : public Component {
 public:
  void CalculateAndShowInPopup(const FindWayToLocation& place);

  std::vector<Ref<Object>> pips{5};  // danger, wood, rock, steel, loot: each child of a row is one pip

  FIELDS(pips)
};

// Makes a window a little smaller on a screen that is twice as wide as high.
class InterfaceFixTwotoOne : public Component {
 public:
  void onStart() override;
};

// Puts a pumpkin out in the week that begins on the last of October.
class PumpkinToHallowen : public Component {
 public:
  void onStart() override;

  Ref<Object> Pumkit;

  FIELDS(Pumkit)
};
