#pragma once

#include <string>
#include <vector>

#include "engine/looks/mesh.h"

// The simple shapes that every model is put together from. All stand on the ground at the origin, in white.
namespace Shapes {

// `bevel` rounds the edges; `taper` is the width of the top as a part of that of the bottom.
Mesh box(Vector3 size, float bevel = 0, float taper = 1);

// Turns a profile of (radius, height) points, bottom first, about the upright axis. A smooth one has no edges.
Mesh lathe(const std::vector<Vector2>& profile, int sides, bool smooth = false);
Mesh cylinder(float radius, float height, int sides = 8, float taper = 1);
Mesh capsule(float radius, float height, int sides = 7);

// A ball of flat faces; `rough` moves its corners about, which makes rocks, bushes and heaps of it.
Mesh ball(Vector3 radii, int detail = 1, float rough = 0, int seed = 0);

// A flat outline, seen from above, pulled upwards. It may have dents but no crossings.
Mesh outline(const std::vector<Vector2>& corners, float height);

// Blades that grow from one spot: grass, reeds, leaves of a palm.
Mesh tuft(int blades, float height, float spread, float width, int seed = 0);

// A flat patch of uneven outline that lies on the ground: bare earth, a puddle, a stain.
Mesh patch(Vector2 radii, int sides, float rough, int seed = 0);

// A piece of ground, with its colours mixed in patches and a little up and down.
Mesh field(Vector2 size, float cell, const std::vector<Colour>& colours, float patch, float rough, int seed = 0);

}  // namespace Shapes

// A value between 0 and 1 that depends on the arguments alone, so that a model looks the same in every run.
float scatter(int seed, int index);
// The same as a soft hilly map: neighbours have neighbouring values.
float hills(float x, float z, int seed);
