#pragma once

#include <optional>
#include <vector>

#include "engine/core/ref.h"
#include "engine/maths/vector3.h"

class NavigationObstacle;
class Object;

// Ways among what the survivor has built. Shut doors open to him, so they are in nobody's way here.

// As long as this lives, all ways lead through shut doors, also those that he has to break down in the house of others,
// and nobody is in his own way.
class OpenedDoors {
 public:
  explicit OpenedDoors(const Object* walker = nullptr);
  ~OpenedDoors();
  OpenedDoors(const OpenedDoors&) = delete;
  OpenedDoors& operator=(const OpenedDoors&) = delete;

 private:
  void putAside(NavigationObstacle* hurdle);

  std::vector<Ref<NavigationObstacle>> aside_;
};

std::optional<Vector3> groundAtGate();
bool canWalk(Vector3 from, Vector3 to);

// Where somebody stands who comes to this place: there, or as near to it as one can walk from the gate, within the same
// room where that can be. None where nothing is built.
std::optional<Vector3> groundWithWayOut(Vector3 place, const Object* newcomer = nullptr);

// Where somebody gets down from a floor that has no steps. None where he needs no help, or where walls keep him in.
std::optional<Vector3> groundBelowFloor(const Object& builder);
