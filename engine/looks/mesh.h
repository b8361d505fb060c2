#pragma once

#include <cstdint>
#include <vector>

#include "engine/maths/bounds.h"
#include "engine/maths/colour.h"
#include "engine/maths/matrix.h"

// One corner of a drawn surface, packed as the graphics card reads it.
struct MeshVertex {
  Vector3 position;
  std::uint8_t normal[3] = {128, 255, 128};  // 0 to 255 stands for −1 to 1
  std::uint8_t joint = 0;                    // the part of a figure it moves with
  std::uint8_t colour[3] = {255, 255, 255};
  std::uint8_t glow = 0;  // 255 shines by itself, whatever the light

  void setNormal(Vector3 direction);
  Vector3 direction() const;
  void setColour(Colour tint);
};

// Triangles in plain memory: built, measured and tested without any window.
struct Mesh {
  std::vector<MeshVertex> vertices;
  std::vector<std::uint32_t> indices;  // seen from outside, cross(b − a, c − a) points at the viewer

  bool empty() const { return indices.empty(); }
  Bounds bounds() const;

  // Adds another mesh, moved, turned and tinted. A mirroring placement keeps the outside outside.
  void add(const Mesh& other, const Matrix& placement, Colour tint = {});

  // Cuts it along a grid seen from above; each triangle goes to the cell of its middle.
  std::vector<Mesh> inCells(float size) const;
};
