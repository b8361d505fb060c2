/*
 * Sorts the corners of a mesh into connected parts, measures a box around each part and copies
 * only the parts that are large enough. partsOf links corners that share a place or a triangle,
 * and the main function uses the corner at the end of those links as the key to its part.
 */
#include "engine/looks/plain_mesh.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <map>
#include <numeric>
#include <optional>

namespace {

constexpr float kStepsInMetre = 500;  // corners nearer to each other than one of these are the same

// For each corner, the one that stands for its whole part.
std::vector<std::uint32_t> partsOf(const Mesh& mesh) {
  std::vector<std::uint32_t> part(mesh.vertices.size());
  std::iota(part.begin(), part.end(), 0);
  // Follows the links to a corner that points at itself, and shortens the way for later searches.
  const auto headOf = [&](std::uint32_t corner) {
    while (part[corner] != corner) corner = part[corner] = part[part[corner]];
    return corner;
  };
  const auto join = [&](std::uint32_t one, std::uint32_t other) { part[headOf(one)] = headOf(other); };

  // Flat faces have corners of their own, and only meet in the same place.
  std::map<std::array<long, 3>, std::uint32_t> firstAt;
  for (std::uint32_t corner = 0; corner < part.size(); ++corner) {
    const Vector3 at = mesh.vertices[corner].position * kStepsInMetre;
    // The first corner at a place stands for it: 1 and 1.0004 become 500 and 500.2, both rounded
    // to 500. A corner that is the first joins itself, which changes nothing.
    join(corner, firstAt.try_emplace({std::lround(at.x), std::lround(at.y), std::lround(at.z)}, corner).first->second);
  }
  for (std::size_t place = 0; place < mesh.indices.size(); ++place) {
    // Each corner joins the first of its triangle: place 7 goes with 7 - 1 = 6.
    join(mesh.indices[place], mesh.indices[place - place % 3]);
  }
  // From here on each entry is the head itself, so it can be used as an index without a search.
  for (std::uint32_t corner = 0; corner < part.size(); ++corner) part[corner] = headOf(corner);
  return part;
}

}  // namespace

Mesh withoutSmallParts(const Mesh& mesh, float smallest) {
  const std::vector<std::uint32_t> part = partsOf(mesh);
  std::vector<Bounds> extent(part.size());
  // Each box starts at a corner of the mesh, so that no default box widens it.
  for (std::size_t corner = 0; corner < part.size(); ++corner) extent[corner] = {mesh.vertices[corner].position, {}};
  for (std::size_t corner = 0; corner < part.size(); ++corner) {
    extent[part[corner]].include(Bounds{mesh.vertices[corner].position, {}});
  }

  Mesh plain;
  std::vector<std::optional<std::uint32_t>> newPlace(part.size());
  for (std::size_t corner = 0; corner < part.size(); ++corner) {
    const Vector3 size = extent[part[corner]].size();
    // One side as long as the limit is enough to stay.
    if (std::max({size.x, size.y, size.z}) < smallest) continue;
    newPlace[corner] = static_cast<std::uint32_t>(plain.vertices.size());
    plain.vertices.push_back(mesh.vertices[corner]);
  }
  for (const std::uint32_t corner : mesh.indices) {
    // A triangle lies in a single part, so its three indices are kept or dropped together.
    if (newPlace[corner]) plain.indices.push_back(*newPlace[corner]);
  }
  return plain;
}
