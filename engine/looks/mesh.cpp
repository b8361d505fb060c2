/*
 * Packs normals and colours into bytes, and measures, joins and splits meshes of triangles. Three
 * indices make a triangle and count from the first corner of their own mesh, so add and inCells
 * both have to renumber them.
 */
#include "engine/looks/mesh.h"

#include <map>
#include <unordered_map>

namespace {

// Zero becomes 128, -1 gives 0.5 and is cut to 0, and 1 gives 255.5 and is clamped to 255.
// direction() takes the 128 off and normalises, so the scale needs no undoing.
std::uint8_t packed(float direction) {
  return static_cast<std::uint8_t>(clamp(direction * 127.5f + 128, 0.0f, 255.0f));
}

// A tint may be above 1: 200 times 1.5 is 300, which doesn't fit a byte and ends at 255.
std::uint8_t tinted(std::uint8_t channel, float tint) {
  return static_cast<std::uint8_t>(clamp(channel * tint, 0.0f, 255.0f));
}

bool mirrors(const Matrix& placement) {
  const Vector3 x = placement.direction(kRight), y = placement.direction(kUp), z = placement.direction(kForward);
  // Negating one axis turns the sign of this product, negating two turns it back.
  return dot(cross(x, y), z) < 0;
}

}  // namespace

void MeshVertex::setNormal(Vector3 direction) {
  normal[0] = packed(direction.x);
  normal[1] = packed(direction.y);
  normal[2] = packed(direction.z);
}

Vector3 MeshVertex::direction() const {
  return Vector3{normal[0] - 128.0f, normal[1] - 128.0f, normal[2] - 128.0f}.normalised();
}

void MeshVertex::setColour(Colour tint) {
  colour[0] = static_cast<std::uint8_t>(clamp01(tint.r) * 255);
  colour[1] = static_cast<std::uint8_t>(clamp01(tint.g) * 255);
  colour[2] = static_cast<std::uint8_t>(clamp01(tint.b) * 255);
}

Bounds Mesh::bounds() const {
  if (vertices.empty()) return {};
  // Starting from a real corner keeps the origin out of the box when the mesh lies elsewhere.
  Vector3 low = vertices.front().position, high = low;
  const auto include = [](float& least, float& most, float place) {
    least = std::min(least, place);
    most = std::max(most, place);
  };
  for (const MeshVertex& vertex : vertices) {
    include(low.x, high.x, vertex.position.x);
    include(low.y, high.y, vertex.position.y);
    include(low.z, high.z, vertex.position.z);
  }
  return Bounds::around(low, high);
}

void Mesh::add(const Mesh& other, const Matrix& placement, Colour tint) {
  // Counted before the corners are added: behind 4 old corners, a triangle 0, 1, 2 becomes 4, 5,
  // 6.
  const auto first = static_cast<std::uint32_t>(vertices.size());
  vertices.insert(vertices.end(), other.vertices.begin(), other.vertices.end());
  for (std::size_t added = first; added < vertices.size(); ++added) {
    MeshVertex& vertex = vertices[added];
    vertex.position = placement.point(vertex.position);
    vertex.setNormal(placement.direction(vertex.direction()).normalised());
    vertex.colour[0] = tinted(vertex.colour[0], tint.r);
    vertex.colour[1] = tinted(vertex.colour[1], tint.g);
    vertex.colour[2] = tinted(vertex.colour[2], tint.b);
  }

  const std::size_t firstIndex = indices.size();
  indices.insert(indices.end(), other.indices.begin(), other.indices.end());
  for (std::size_t added = firstIndex; added < indices.size(); ++added) indices[added] += first;
  if (!mirrors(placement)) return;
  // Mirroring reverses the way round in which a triangle's corners run; swapping two of them
  // restores it, so that its front stays the front.
  for (std::size_t corner = firstIndex; corner + 2 < indices.size(); corner += 3)
    std::swap(indices[corner + 1], indices[corner + 2]);
}

// Each triangle goes whole into the cell of its middle, by x and z alone, so it may reach over the
// cell's edge. With a size of 10, a middle at x = -3 and z = 12 falls into cell (-1, 1). The size
// must not be 0.
std::vector<Mesh> Mesh::inCells(float size) const {
  struct Cell {
    Mesh mesh;
    std::unordered_map<std::uint32_t, std::uint32_t> places;  // of the corners it has taken over
  };
  // Being ordered, it gives the meshes by x and then z, whatever the order of the triangles.
  std::map<std::pair<int, int>, Cell> cells;
  for (std::size_t corner = 0; corner + 2 < indices.size(); corner += 3) {
    const auto at = [&](std::size_t next) { return vertices[indices[corner + next]].position; };
    const Vector3 middle = (at(0) + at(1) + at(2)) / 3;
    Cell& cell = cells[{roundedDown(middle.x / size), roundedDown(middle.z / size)}];
    for (std::size_t next = 0; next < 3; ++next) {
      const std::uint32_t index = indices[corner + next];
      // A new corner gets the count so far as its index. Corners stay shared within a cell, and
      // are copied where triangles of several cells use them.
      const auto [place, isNew] = cell.places.try_emplace(index, cell.mesh.vertices.size());
      if (isNew) cell.mesh.vertices.push_back(vertices[index]);
      cell.mesh.indices.push_back(place->second);
    }
  }
  std::vector<Mesh> meshes;
  for (auto& [place, cell] : cells) meshes.push_back(std::move(cell.mesh));
  return meshes;
}
