#pragma once

#include <optional>

#include "engine/maths/vector3.h"

class InteractionObject;
struct InteractionPoint;

// Where the survivor has to stand to use a thing.
struct StandingPlace {
  Vector3 position;
  float stoppingDistance;
};

// On foot; `kUnreachable` when no way leads there.
float wayLength(Vector3 from, Vector3 to, int areas);

// None when no way leads there.
std::optional<StandingPlace> placeToUse(const InteractionObject& thing, Vector3 from, int areas);
bool isInReach(const InteractionObject& thing, Vector3 place, float slack);

// The thing's own stand point at that place; none where it has none there.
const InteractionPoint* standPointAt(const InteractionObject& thing, Vector3 place);
