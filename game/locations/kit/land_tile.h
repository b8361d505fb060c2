#pragma once

#include "engine/looks/mesh.h"
#include "engine/maths/vector2.h"

class LandShape;

// As wide as the pieces into which the picture gathers what stands still.
constexpr float kTileSize = 8;

// One square of a land with all that grows on it, as seen from its middle.
Mesh landTile(const LandShape& shape, Vector2 middle);
