#pragma once

#include <vector>

#include "engine/looks/mesh.h"
#include "engine/maths/vector2.h"

class LandShape;

// As wide as the pieces into which the picture gathers what stands still.
constexpr float kTileSize = 8;

// Squares of a land with all that grows on them, each as seen from its middle.
std::vector<Mesh> landTiles(const LandShape& shape, const std::vector<Vector2>& middles);
