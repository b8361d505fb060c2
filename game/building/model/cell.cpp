/*
 * Turns the side named by a cell into grid steps, offsets and headings, read from one table
 * through edgeOf, and tests whether two footprints share a square.
 */
#include "game/building/model/cell.h"

#include <algorithm>

namespace {

struct Edge {
  int stepI, stepJ;
  Cell::Positions opposite;
  float heading;
};

const Edge& edgeOf(Cell::Positions side) {
  using enum Cell::Positions;
  // Indexed by the value of the side, so the rows must keep the enumeration's order: Left, Right,
  // Top, Bottom.
  static constexpr Edge kEdges[] = {{-1, 0, Right, 90}, {1, 0, Left, -90}, {0, 1, Bottom, 180}, {0, -1, Top, 0}};
  static constexpr Edge kNone{0, 0, Left, 0};
  const auto place = static_cast<size_t>(side);
  return place < std::size(kEdges) ? kEdges[place] : kNone;
}

}  // namespace

std::string Cell::Key() const {
  return std::to_string(mapJ) + "," + std::to_string(mapI) + "_" + textOf(position);
}

Vector3 Cell::DeltaPosition() const {
  const Edge& edge = edgeOf(position);
  return {deltaX * static_cast<float>(edge.stepI), 0, deltaZ * static_cast<float>(edge.stepJ)};
}

Vector3 Cell::DeltaRotation() const {
  return {0, edgeOf(position).heading, 0};
}

// Only the indices and the side are carried over: Right of I 4 becomes Left of I 5.
Cell Cell::across() const {
  const Edge& edge = edgeOf(position);
  return {mapI + edge.stepI, mapJ + edge.stepJ, edge.opposite};
}

Cell Cell::withSide(Positions side) const {
  Cell turned = *this;
  turned.position = side;
  return turned;
}

bool Footprint::overlaps(const Footprint& other) const {
  // Both ends count: 1..3 and 3..5 share 3, as max(1, 3) <= min(3, 5).
  return std::max(firstI, other.firstI) <= std::min(lastI, other.lastI) &&
         std::max(firstJ, other.firstJ) <= std::min(lastJ, other.lastJ);
}
