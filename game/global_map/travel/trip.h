#pragma once

#include <optional>

#include "game/global_map/travel/map_path.h"
#include "game/global_map/travel/map_pathfinding.h"

namespace GlobalMap {

class BaseLocation;
class BaseMapLocationConfiguration;

// Why the survivor can't set off.
enum class Refusal {
  AlreadyThere,
  OnTheWay,
  Gone,        // the place has left the map meanwhile
  Held,        // a quest or the prison keeps him where he is
  Bridge,      // the place lies on the other island
  Level,       // he has not come far enough
  ComingSoon,  // the place is not open
  NoWay,
  NoVehicle,
  NoEnergy,
  NoFuel,
};

bool isHeldHere();  // what `Refusal::Held` says

// How a place's danger compares with what the survivor has learnt.
enum class Danger { None, Easy, Even, Deadly };
Danger dangerOf(const BaseMapLocationConfiguration& place, int level);

// A journey that the survivor thinks of, from where he stands to one place of the map: what it costs, whether he may
// go, and his setting off. The figures are those of the moment in which it was made.
class Trip {
 public:
  enum class Way { Walk, Run, Drive };

  static int minLevel(const BaseMapLocationConfiguration& place);
  // Whether the place lets him in, and the bridge lets him get there.
  static bool isOpen(const BaseMapLocationConfiguration& place) { return !obstacle(place); }

  explicit Trip(BaseLocation& target);

  const Pathfinding::MapPathfinding::TravelInfo& figures() const { return figures_; }  // with his perk

  std::optional<Refusal> whyNot(Way way) const;
  // Pays, leaves the old place behind and begins the journey. False, with nothing changed, when it is refused.
  bool setOff(Way way);

 private:
  static std::optional<Refusal> obstacle(const BaseMapLocationConfiguration& place);
  std::optional<Refusal> whyNotDrive() const;
  bool canSail() const;
  Pathfinding::PlayerPathType pay(Way way);

  Ref<BaseLocation> target_;
  Pathfinding::MapPathfinding::TravelInfo figures_;
};

// What a run costs him that takes so much energy: nothing while energy is free. And its payment.
int priceOfRun(int energy);
bool canPayRun(int price);
void payRun(int price);

// Loads the scene of the place where he stands: its own, the one below it, or the cave that he left it in.
void enterLocation(BaseMapLocationConfiguration& place);
// Small caves are found anew on every visit.
void ClearMiniLocationsSave();

}  // namespace GlobalMap
