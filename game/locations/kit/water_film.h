#pragma once

#include "engine/looks/mesh.h"

class LandShape;

// How far from the shore the colours of the film can tell, in metres.
constexpr float kDeepestWater = 8;

// The surface of all water of a land, at height 0. Its red says how far a corner is from the shore, its green how much
// light falls there.
Mesh waterFilm(const LandShape& shape);
