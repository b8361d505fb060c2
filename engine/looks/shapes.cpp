/*
 * Builds meshes out of a few numbers. The builders set corners with addVertex and mostly leave the
 * way round to addTriangle, which reads it from the normals, so these have to be right before a
 * triangle is added. cylinder and capsule are only profiles for lathe, and outline gets its lids
 * from trianglesOf. scatter gives chance that repeats for the same seed and index; hills smooths
 * it into land. Boxes, cylinders, capsules and outlines start at y = 0, not about their middle.
 */
#include "engine/looks/shapes.h"

#include <algorithm>
#include <array>
#include <map>

namespace {

using Index = std::uint32_t;

// Gives back the corner's index, by which callers join triangles and field sets a colour later.
Index addVertex(Mesh& mesh, Vector3 position, Vector3 normal) {
  MeshVertex vertex;
  vertex.position = position;
  vertex.setNormal(normal);
  mesh.vertices.push_back(vertex);
  return static_cast<Index>(mesh.vertices.size() - 1);
}

// Turns the triangle so that its outside is where the normals point.
void addTriangle(Mesh& mesh, Index a, Index b, Index c) {
  const auto& at = mesh.vertices;
  const Vector3 across = cross(at[b].position - at[a].position, at[c].position - at[a].position);
  const Vector3 outside = at[a].direction() + at[b].direction() + at[c].direction();
  // If the cross product points against the normals, the corners run the wrong way round;
  // exchanging two of them reverses it. Only the sign matters, so the coarse packed normals are
  // good enough.
  if (dot(across, outside) < 0) std::swap(b, c);
  mesh.indices.insert(mesh.indices.end(), {a, b, c});
}

void addFlatTriangle(Mesh& mesh, Vector3 a, Vector3 b, Vector3 c, Vector3 outside) {
  // Three corners of its own with one normal give the triangle hard edges. `outside` need only
  // point roughly outwards, as it just picks one of the two sides.
  Vector3 normal = cross(b - a, c - a).normalised();
  if (dot(normal, outside) < 0) normal = -normal;
  const Index first = addVertex(mesh, a, normal);
  addVertex(mesh, b, normal);
  addVertex(mesh, c, normal);
  addTriangle(mesh, first, first + 1, first + 2);
}

// The slope's outside, for the part of a profile between two points.
Vector2 outsideOf(Vector2 from, Vector2 to) {
  const Vector2 along = to - from;
  const float length = along.length();
  // Profiles have to run from the bottom up: (1, 0) to (1, 2) gives (1, 0), away from the axis,
  // and from there to (0, 2) gives (0, 1), upwards. The other way round they would face inwards. A
  // part too short to have a direction counts as upright.
  return length < kShortestLength ? Vector2{1, 0} : Vector2{along.y / length, -along.x / length};
}

// Cuts a flat outline into triangles, one ear after the other: a corner that no other one lies in. `turn` is 1 or −1,
// for the way round in which the corners stand.
std::vector<std::array<Vector2, 3>> trianglesOf(std::vector<Vector2> left, float turn) {
  // Above 0 if c lies on the inner side of the line from a to b, whichever way round the outline
  // runs.
  const auto side = [&](Vector2 a, Vector2 b, Vector2 c) {
    return ((b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x)) * turn;
  };
  const auto earAt = [&](std::size_t corner) {
    const std::size_t size = left.size();
    // The size is added before 1 is taken off, because an unsigned 0 - 1 would wrap to a huge
    // number: corner 0 of 5 has 4 before it.
    return std::array{left[(corner + size - 1) % size], left[corner], left[(corner + 1) % size]};
  };
  const auto isEar = [&](std::size_t corner) {
    const auto [a, b, c] = earAt(corner);
    // A corner that bends inwards or lies on a straight line cannot be cut off.
    if (side(a, b, c) <= 0) return false;
    return std::ranges::none_of(left, [&, a = a, b = b, c = c](Vector2 point) {
      // Compared by place, so a second corner at the same spot does not stand in the way. Other
      // points on the very edge do.
      const bool isCorner = point == a || point == b || point == c;
      return !isCorner && side(a, b, point) >= 0 && side(b, c, point) >= 0 && side(c, a, point) >= 0;
    });
  };

  std::vector<std::array<Vector2, 3>> triangles;
  // Each cut can make ears of its neighbours, so the search starts again at 0. A square gives two
  // triangles. If a whole round finds no ear, as can happen when an outline crosses itself, the
  // rest stays uncut.
  for (std::size_t corner = 0; left.size() >= 3 && corner < left.size();) {
    if (!isEar(corner)) {
      ++corner;
      continue;
    }
    triangles.push_back(earAt(corner));
    left.erase(left.begin() + static_cast<std::ptrdiff_t>(corner));
    corner = 0;
  }
  return triangles;
}

// A soft step from one colour to the next, so that patches keep a shape without hard edges.
float patchStep(float part) {
  // Up to 0.3 it is still the first colour and from 0.7 on wholly the next; 0.5 is halfway.
  return smoothStep(0, 1, clamp01((part - 0.3f) / 0.4f));
}

}  // namespace

float scatter(int seed, int index) {
  // Unsigned numbers wrap round by rule when they overflow, so negative seeds and indices work,
  // too.
  std::uint32_t bits = static_cast<std::uint32_t>(seed) * 0x9E3779B9u + static_cast<std::uint32_t>(index) * 0x85EBCA6Bu;
  bits = (bits ^ (bits >> 15)) * 0x2C1B3C6Du;
  bits = (bits ^ (bits >> 12)) * 0x297A2D39u;
  // Keeps 24 bits, as many as a float holds exactly, and divides by 2 to the 24th: the result runs
  // from 0 to just below 1.
  return static_cast<float>((bits ^ (bits >> 15)) >> 8) / 16777216.0f;
}

// A land asks for millions of them, so it does without calls.
float hills(float x, float z, int seed) {
  const auto cellOf = [](float along) {
    const int cut = static_cast<int>(along);
    // The cast cuts towards zero, so one is taken off below it: −0.5 is cut to 0 and becomes −1,
    // while −2 stays −2.
    return cut - (static_cast<float>(cut) > along ? 1 : 0);
  };
  // Level at both ends, so the land has no creases where cells meet.
  const auto gentle = [](float part) { return part * part * (3 - 2 * part); };
  const auto between = [](float from, float to, float part) { return from + (to - from) * part; };
  const int cellX = cellOf(x), cellZ = cellOf(z);
  const auto corner = [&](int stepX, int stepZ) {
    // Counted from the whole grid and not from the cell, so neighbouring cells find the same
    // height at a corner they share.
    return scatter(seed, (cellX + stepX) * 7919 + (cellZ + stepZ) * 104729);
  };
  const float partX = gentle(x - static_cast<float>(cellX)), partZ = gentle(z - static_cast<float>(cellZ));
  return between(between(corner(0, 0), corner(1, 0), partX), between(corner(0, 1), corner(1, 1), partX), partZ);
}

namespace Shapes {

Mesh box(Vector3 size, float bevel, float taper) {
  Mesh mesh;
  const Vector3 half = size / 2;
  // A bevel of more than half a side stops at the middle and does not turn the face inside out.
  const Vector3 inner = {std::max(half.x - bevel, 0.0f), std::max(half.y - bevel, 0.0f),
                         std::max(half.z - bevel, 0.0f)};

  // Each corner has one vertex for each of its three faces. The faces stop short of the edge by the bevel, and the
  // slopes between them use the same vertices, so the light runs softly round the edges at no cost.
  Index place[8][3];
  for (int corner = 0; corner < 8; ++corner) {
    // The bits of the number say where the corner lies: 1 for x, 2 for y, 4 for z. Corner 5 is
    // right, below and at positive z.
    const Vector3 side = {corner & 1 ? 1.0f : -1.0f, corner & 2 ? 1.0f : -1.0f, corner & 4 ? 1.0f : -1.0f};
    // Only the upper four corners draw in, and only sideways. The normals stay as they would be
    // without a taper.
    const float width = side.y > 0 ? taper : 1;
    for (int axis = 0; axis < 3; ++axis) {
      const Vector3 face = {axis == 0 ? 1.0f : 0.0f, axis == 1 ? 1.0f : 0.0f, axis == 2 ? 1.0f : 0.0f};
      // Along its own axis a face reaches the full half, along the others only the inner part.
      // With a size of 2 and a bevel of 0.2, the x face has its corner 7 at (1, 0.8, 0.8), raised
      // to (1, 1.8, 0.8) as the box stands on the ground.
      const Vector3 reach = side * (inner + (half - inner) * face);
      place[corner][axis] = addVertex(mesh, {reach.x * width, reach.y + half.y, reach.z * width}, side * face);
    }
  }
  const auto quad = [&](Index a, Index b, Index c, Index d) {
    addTriangle(mesh, a, b, c);
    addTriangle(mesh, a, c, d);
  };
  for (int axis = 0; axis < 3; ++axis) {
    // The bits of the other two axes. For x they are 2 and 4, so its faces go round the corners 0,
    // 2, 6, 4 and 1, 3, 7, 5.
    const int u = 1 << (axis + 1) % 3, w = 1 << (axis + 2) % 3;
    for (const int side : {0, 1 << axis})
      quad(place[side][axis], place[side | u][axis], place[side | u | w][axis], place[side | w][axis]);
  }
  // Without a bevel the three vertices of a corner lie in one place, and the slopes would have no
  // area.
  if (bevel <= 0) return mesh;

  for (int axis = 0; axis < 3; ++axis) {
    const int next = (axis + 1) % 3, last = (axis + 2) % 3;
    // The four edges that run along this axis, one for each setting of the other two bits. Each
    // gets a strip between the faces that meet there.
    for (const int edge : {0, 1 << next, 1 << last, 1 << next | 1 << last}) {
      const int end = edge | 1 << axis;
      quad(place[edge][next], place[edge][last], place[end][last], place[end][next]);
    }
  }
  // The small triangle that is left open at each corner. A bevelled box has 12 + 24 + 8 = 44
  // triangles, a plain one 12, and both have 24 vertices.
  for (const auto& corner : place) addTriangle(mesh, corner[0], corner[1], corner[2]);
  return mesh;
}

Mesh lathe(const std::vector<Vector2>& profile, int sides, bool smooth) {
  Mesh mesh;
  if (profile.size() < 2) return mesh;
  // One corner for each side, in order round the axis, so `first + side` finds it. The first is
  // not repeated at the end; the triangles wrap round instead.
  const auto ring = [&](Vector2 point, Vector2 outside) {
    const auto first = static_cast<Index>(mesh.vertices.size());
    for (int side = 0; side < sides; ++side) {
      const float angle = 2 * kPi * static_cast<float>(side) / static_cast<float>(sides);
      const float x = std::cos(angle), z = std::sin(angle);
      addVertex(mesh, {x * point.x, point.y, z * point.x}, {x * outside.x, outside.y, z * outside.x});
    }
    return first;
  };

  Index before = 0;
  for (std::size_t part = 1; part < profile.size(); ++part) {
    const Vector2 from = profile[part - 1], to = profile[part];
    const Vector2 outside = outsideOf(from, to);
    Vector2 below = outside, above = outside;
    if (smooth) {
      if (part > 1) below = (outside + outsideOf(profile[part - 2], from)).normalised();
      // The mean of the slopes on both sides of the point lets the light run on across it.
      if (part + 1 < profile.size()) above = (outside + outsideOf(to, profile[part + 1])).normalised();
      // On the axis the slopes from all around meet, and only straight down or up suits them all.
      if (from.x <= 0) below = {0, -1};
      if (to.x <= 0) above = {0, 1};
    }
    // A smooth surface shares the ring with the part below. Otherwise each part gets two rings of
    // its own, which keeps the edge between parts hard.
    const Index low = smooth && part > 1 ? before : ring(from, below);
    const Index high = before = ring(to, above);
    for (Index side = 0; side < static_cast<Index>(sides); ++side) {
      const Index next = (side + 1) % static_cast<Index>(sides);
      // Where the profile touches the axis, the ring shrinks to a point and one of the two
      // triangles would have no area, so it is left out.
      if (from.x > 0) addTriangle(mesh, low + side, low + next, high + next);
      if (to.x > 0) addTriangle(mesh, low + side, high + next, high + side);
    }
  }

  const auto cap = [&](Vector2 point, float up) {
    // A profile that ends on the axis is closed already.
    if (point.x <= 0) return;
    const Index first = ring(point, {0, up});
    // A fan from the first corner of the ring: 8 sides take 6 triangles. The ring is a new one,
    // because the lid needs normals straight up or down.
    for (Index side = 1; side + 1 < static_cast<Index>(sides); ++side)
      addTriangle(mesh, first, first + side, first + side + 1);
  };
  cap(profile.front(), -1);
  cap(profile.back(), 1);
  return mesh;
}

Mesh cylinder(float radius, float height, int sides, float taper) {
  // A taper of 0 makes a cone: the upper point lies on the axis and gets no lid.
  return lathe({{radius, 0}, {radius * taper, height}}, sides);
}

Mesh capsule(float radius, float height, int sides) {
  // At least twice the radius, so that the round ends do not run into each other: a radius of 0.5
  // and a height of 0.6 give 1. Each end has a single ring halfway round its curve, at 45 degrees.
  const float slope = radius * 0.7071f, straight = std::max(height, 2 * radius);
  return lathe({{0, 0},
                {slope, radius - slope},
                {radius, radius},
                {radius, straight - radius},
                {slope, straight - radius + slope},
                {0, straight}},
               sides, true);
}

Mesh ball(Vector3 radii, int detail, float rough, int seed) {
  const float golden = 1.618034f;
  // The twelve corners of an icosahedron, whose twenty equal triangles are cut finer below. The
  // faces name them by their place in this list.
  std::vector<Vector3> corners = {{-1, golden, 0}, {1, golden, 0}, {-1, -golden, 0}, {1, -golden, 0},
                                  {0, -1, golden}, {0, 1, golden}, {0, -1, -golden}, {0, 1, -golden},
                                  {golden, 0, -1}, {golden, 0, 1}, {-golden, 0, -1}, {-golden, 0, 1}};
  std::vector<std::array<int, 3>> faces = {{0, 11, 5}, {0, 5, 1},  {0, 1, 7},   {0, 7, 10}, {0, 10, 11},
                                           {1, 5, 9},  {5, 11, 4}, {11, 10, 2}, {10, 7, 6}, {7, 1, 8},
                                           {3, 9, 4},  {3, 4, 2},  {3, 2, 6},   {3, 6, 8},  {3, 8, 9},
                                           {4, 9, 5},  {2, 4, 11}, {6, 2, 10},  {8, 6, 7},  {9, 8, 1}};
  for (Vector3& corner : corners) corner = corner.normalised();

  // Each step makes four triangles of one: 20, then 80, then 320.
  for (int step = 0; step < detail; ++step) {
    std::map<std::pair<int, int>, int> middles;
    const auto middle = [&](int a, int b) {
      // Sorted, so that the edge from a to b and the one from b to a find the same middle. With
      // two of them, a rough surface would tear open along the edge, as each would be moved by its
      // own chance.
      const auto [found, isNew] = middles.try_emplace(std::minmax(a, b), static_cast<int>(corners.size()));
      // Pushed out to the sphere, or the finer triangles would just lie flat in the old ones.
      if (isNew) corners.push_back((corners[a] + corners[b]).normalised());
      return found->second;
    };
    std::vector<std::array<int, 3>> finer;
    for (const auto& [a, b, c] : faces) {
      const int ab = middle(a, b), bc = middle(b, c), ca = middle(c, a);
      finer.insert(finer.end(), {{a, ab, ca}, {ab, b, bc}, {ca, bc, c}, {ab, bc, ca}});
    }
    faces = std::move(finer);
  }

  // Each shared corner moves as a whole, in or out: with a rough of 0.2 by a factor from 0.8 to
  // 1.2.
  for (int corner = 0; corner < static_cast<int>(corners.size()); ++corner)
    corners[corner] = corners[corner] * radii * (1 + rough * (scatter(seed, corner) * 2 - 1));
  Mesh mesh;
  const Vector3 lift = {0, radii.y, 0};
  // The outside is told by the corners before the lift, while the middle of the ball is still the
  // origin.
  for (const auto& [a, b, c] : faces)
    addFlatTriangle(mesh, corners[a] + lift, corners[b] + lift, corners[c] + lift,
                    corners[a] + corners[b] + corners[c]);
  return mesh;
}

Mesh outline(const std::vector<Vector2>& corners, float height) {
  Mesh mesh;
  const std::size_t count = corners.size();
  if (count < 3) return mesh;
  // Twice the area, with a sign for the way round: (0, 0), (1, 0), (1, 1), (0, 1) adds up to 2,
  // and the same square in reverse to −2.
  float area = 0;
  for (std::size_t corner = 0; corner < count; ++corner) {
    const Vector2 a = corners[corner], b = corners[(corner + 1) % count];
    area += a.x * b.y - b.x * a.y;
  }
  const float turn = area < 0 ? -1.0f : 1.0f;

  for (std::size_t corner = 0; corner < count; ++corner) {
    const Vector2 a = corners[corner], b = corners[(corner + 1) % count];
    // Square to the edge and away from the inside: in that square, the edge from (0, 0) to (1, 0)
    // faces (0, 0, −1). Without `turn`, outlines given the other way round would have their walls
    // inside out.
    const Vector3 outside = Vector3{(b.y - a.y) * turn, 0, (a.x - b.x) * turn}.normalised();
    const Index first = addVertex(mesh, {a.x, 0, a.y}, outside);
    addVertex(mesh, {b.x, 0, b.y}, outside);
    addVertex(mesh, {b.x, height, b.y}, outside);
    addVertex(mesh, {a.x, height, a.y}, outside);
    addTriangle(mesh, first, first + 1, first + 2);
    addTriangle(mesh, first, first + 2, first + 3);
  }

  // The same triangles serve for both lids, at the height and at 0.
  for (const auto& [a, b, c] : trianglesOf(corners, turn)) {
    for (const float up : {1.0f, -1.0f}) {
      const float level = up > 0 ? height : 0;
      addFlatTriangle(mesh, {a.x, level, a.y}, {b.x, level, b.y}, {c.x, level, c.y}, {0, up, 0});
    }
  }
  return mesh;
}

Mesh tuft(int blades, float height, float spread, float width, int seed) {
  Mesh mesh;
  for (int blade = 0; blade < blades; ++blade) {
    // Eight numbers are set aside for each blade, so two blades do not draw the same chance.
    const auto chance = [&](int what) { return scatter(seed, blade * 8 + what); };
    // Each blade has its own slice of the circle and stands somewhere in it: of 4 blades, blade 1
    // with a chance of 0.5 stands at 1.5 / 4 of the way round, or 135 degrees.
    const float angle = 2 * kPi * (static_cast<float>(blade) + chance(0)) / static_cast<float>(blades);
    const Vector3 away = {std::cos(angle), 0, std::sin(angle)};
    const Vector3 across = Vector3{-away.z, 0, away.x} * (width / 2);
    const Vector3 root = away * (spread * 0.3f * chance(1));
    // The tip leans at least half the spread outwards, beyond the root's 0.3, and reaches 0.6 to 1
    // of the height.
    const Vector3 tip = away * (spread * (0.5f + 0.5f * chance(2))) + kUp * (height * (0.6f + 0.4f * chance(3)));
    // Lit from above on both sides, or half of the blades would be black.
    const Vector3 normal = (kUp * 2 + away).normalised();
    const Index first = addVertex(mesh, root - across, normal);
    addVertex(mesh, root + across, normal);
    addVertex(mesh, tip, normal);
    // The same triangle both ways round, so the blade shows from either side. addTriangle would
    // turn both the same way, since they share their normals.
    mesh.indices.insert(mesh.indices.end(), {first, first + 1, first + 2, first, first + 2, first + 1});
  }
  return mesh;
}

Mesh patch(Vector2 radii, int sides, float rough, int seed) {
  Mesh mesh;
  const Index middle = addVertex(mesh, {}, kUp);
  for (int side = 0; side < sides; ++side) {
    const float angle = 2 * kPi * static_cast<float>(side) / static_cast<float>(sides);
    // One factor for both directions moves the corner along its ray, so a rough below 1 cannot
    // make the rim cross itself.
    const float reach = 1 + rough * (scatter(seed, side) * 2 - 1);
    addVertex(mesh, {std::cos(angle) * radii.x * reach, 0, std::sin(angle) * radii.y * reach}, kUp);
  }
  // The rim starts right after the middle. With 8 sides the last triangle takes corners 8 and 1
  // and closes the ring.
  for (Index side = 0; side < static_cast<Index>(sides); ++side)
    addTriangle(mesh, middle, middle + 1 + side, middle + 1 + (side + 1) % static_cast<Index>(sides));
  return mesh;
}

Mesh field(Vector2 size, float cell, const std::vector<Colour>& colours, float patch, float rough, int seed) {
  Mesh mesh;
  // The cells are stretched to fill the size: 10 with cells of 3 has 3 columns of 3.33. A field
  // smaller than a cell still gets one.
  const int columns = std::max(1, towardZero(size.x / cell)), rows = std::max(1, towardZero(size.y / cell));
  // Heights lie about 0: a rough of 2 goes from −1 to 1.
  const auto height = [&](float x, float z) { return (hills(x / 3, z / 3, seed + 77) - 0.5f) * rough; };
  // There is one more row and column of corners than of cells, hence the `<=`.
  for (int row = 0; row <= rows; ++row) {
    for (int column = 0; column <= columns; ++column) {
      const float x = size.x * (static_cast<float>(column) / static_cast<float>(columns) - 0.5f);
      const float z = size.y * (static_cast<float>(row) / static_cast<float>(rows) - 0.5f);
      // Measured across a distance of 1, so the difference is the slope itself. It comes from the
      // height function and not from triangles, so it needs no neighbours at the border.
      const float slopeX = height(x + 0.5f, z) - height(x - 0.5f, z),
                  slopeZ = height(x, z + 0.5f) - height(x, z - 0.5f);
      const Index place = addVertex(mesh, {x, height(x, z), z}, Vector3{-slopeX, 1, -slopeZ}.normalised());

      // Large patches choose the colour, small ones make it lighter and darker.
      const float choice =
          0.7f * hills(x / patch, z / patch, seed) + 0.3f * hills(x / patch * 2.7f, z / patch * 2.7f, seed + 1);
      // Mixed chance seldom comes near 0 or 1, so the middle is stretched: up to 0.1875 gives the
      // first colour, from 0.8125 on the last. With three colours, 0.5 becomes 0.5 * 2 = 1, the
      // second.
      const float along = clamp01(choice * 1.6f - 0.3f) * static_cast<float>(colours.size() - 1);
      const int lower = std::min(towardZero(along), static_cast<int>(colours.size()) - 1);
      // At the last colour there is no next one, so it blends with itself; a single colour does so
      // everywhere.
      const int upper = std::min(lower + 1, static_cast<int>(colours.size()) - 1);
      // The last factor runs from 0.93 to 1.07.
      mesh.vertices[place].setColour(
          lerp(colours[lower], colours[upper], patchStep(along - static_cast<float>(lower))) *
          (0.93f + 0.14f * hills(x * 0.9f, z * 0.9f, seed + 2)));
    }
  }
  for (Index row = 0; row < static_cast<Index>(rows); ++row) {
    for (Index column = 0; column < static_cast<Index>(columns); ++column) {
      // A row holds one corner more than it has columns: with 3 columns, row 1 and column 2 give 1
      // * 4 + 2 = 6, and the corner in the next row is 10.
      const Index first = row * static_cast<Index>(columns + 1) + column,
                  above = first + static_cast<Index>(columns) + 1;
      // The diagonals alternate, which hides the grid.
      if ((row + column) % 2) {
        addTriangle(mesh, first, first + 1, above);
        addTriangle(mesh, first + 1, above + 1, above);
      } else {
        addTriangle(mesh, first, first + 1, above + 1);
        addTriangle(mesh, first, above + 1, above);
      }
    }
  }
  return mesh;
}

}  // namespace Shapes
