#pragma once

#include <optional>
#include <string>

#include "engine/core/ref.h"
#include "engine/maths/vector3.h"

class FindWayToLocation;

namespace Classic {

enum class Way { Walk, Run, Drive };

// Why the survivor can't go that way.
enum class Refusal {
  Held,       // a quest keeps him where he is
  NoVehicle,  // the ATV at home does not run yet
  TooFar,     // only the ATV gets there
  TooLate,    // the place will have gone by then
  NoEnergy,
  NoFuel,
};

// The straight way from a point of the older map to one of its places: what it takes, and whether he may go.
class Trip {
 public:
  Trip(Vector3 from, FindWayToLocation& target);

  FindWayToLocation& target() const { return *target_; }
  Vector3 from() const { return from_; }
  float seconds(Way way) const;
  int energy() const;  // of a run
  int fuel() const;    // of a drive

  std::optional<Refusal> whyNot(Way way) const;
  bool pay(Way way) const;  // false, with nothing paid, when it is refused

 private:
  float length() const;

  Vector3 from_;
  Ref<FindWayToLocation> target_;
  bool isEnergyFree_;  // when the window told him the price
};

// A trip that has been paid and goes by the clock, also while the game is closed.
struct Journey {
  // None where he stands still. One that can't be read counts as none, and he stands at home.
  static std::optional<Journey> load();
  static Journey beginNow(const Trip& trip, Way way);

  void save() const;
  float secondsGone() const;
  float secondsLeft() const { return trip.seconds(way) - secondsGone(); }
  Vector3 position() const;

  Trip trip;
  Way way = Way::Walk;
  double began = 0;  // seconds since 1970
};

}  // namespace Classic
