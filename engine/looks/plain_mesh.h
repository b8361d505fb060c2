#pragma once

#include "engine/looks/mesh.h"

// The mesh without its parts that are smaller than that in every direction: the nails of a crate, the leaves and tufts
// on a piece of ground. Triangles that share a corner are one part, so what remains has no holes.
Mesh withoutSmallParts(const Mesh& mesh, float smallest);
