/*
 * Searches a grid for the cheapest chain of cells with A*, bends such a chain into a smooth curve
 * and measures ways. FindPath works with indices into the given grid and returns positions;
 * SmoothPath takes these, and lengthOf and restOf work on any list of points.
 */
#include "game/global_map/travel/pathfinding.h"

#include <algorithm>
#include <cstdlib>

#include "engine/maths/rounding.h"

namespace GlobalMap::Pathfinding {
namespace {

constexpr int kStraightCost = 10;
// Ten times the root of two, rounded, so that costs stay whole numbers.
constexpr int kDiagonalCost = 14;
constexpr int kNoCell = -1;

// What one search knows of a cell.
struct Visit {
  enum class State { Unseen, Open, Closed };

  // Compares the whole estimate first and, where that is equal, prefers the cell nearer to the
  // target.
  std::pair<int, int> rank() const { return {gCost + hCost, hCost}; }

  State state = State::Unseen;
  int parent = kNoCell;
  int gCost = 0;  // from the start
  int hCost = 0;  // to the target, as the crow flies
};

std::vector<Vector3> retrace(const std::vector<Cell>& cells, const std::vector<Visit>& visits, int end) {
  std::vector<Vector3> path;
  // The start keeps kNoCell as its parent, since it is closed before any neighbour is looked at.
  // That ends the chain.
  for (int cell = end; cell != kNoCell; cell = visits[cell].parent) path.push_back(cells[cell].cellPosition);
  std::ranges::reverse(path);
  return path;
}

}  // namespace

std::vector<Vector3> Pathfinding::FindPath(const std::vector<Cell>& cells, int startPos, int targetPos) {
  const auto exists = [&](int cell) { return cell >= 0 && cell < std::ssize(cells); };
  if (!exists(startPos) || !exists(targetPos)) return {};

  std::vector<Visit> visits(cells.size());
  std::vector<int> open{startPos};
  while (!open.empty()) {
    // Of equally good cells the one that was found first goes first.
    const auto best = std::ranges::min_element(open, {}, [&](int cell) { return visits[cell].rank(); });
    const int here = *best;
    // Decided when the target is taken from the list, not when it is first seen, as a cheaper way
    // to it may still turn up until then.
    if (here == targetPos) return retrace(cells, visits, here);
    open.erase(best);
    visits[here].state = Visit::State::Closed;

    for (const int next : cells[here].neighbors) {
      // A closed cell already has its lowest cost, because steps and estimate use the same
      // measure.
      if (!exists(next) || visits[next].state == Visit::State::Closed) continue;
      const int cost = visits[here].gCost + GetDistance(cells[here], cells[next]);
      const bool isNew = visits[next].state == Visit::State::Unseen;
      if (!isNew && cost >= visits[next].gCost) continue;
      // A cheaper way replaces parent and cost in place; a cell that is already open must not be
      // listed twice.
      visits[next] = {Visit::State::Open, here, cost, GetDistance(cells[next], cells[targetPos])};
      if (isNew) open.push_back(next);
    }
  }
  return {};
}

// Height is ignored and parts of a unit are cut off. 5 units by 3 cost 3 * 14 + 2 * 10 = 62.
int Pathfinding::GetDistance(const Cell& nodeA, const Cell& nodeB) {
  const int dx = std::abs(towardZero(nodeA.cellPosition.x) - towardZero(nodeB.cellPosition.x));
  const int dz = std::abs(towardZero(nodeA.cellPosition.z) - towardZero(nodeB.cellPosition.z));
  return kDiagonalCost * std::min(dx, dz) + kStraightCost * std::abs(dx - dz);
}

std::vector<Vector3> PathSmoother::SmoothPath(const std::vector<Vector3>& path) {
  std::vector<Vector3> curve;
  // Written as a sum because size() - 1 would wrap around for an empty path.
  for (std::size_t stretch = 0; stretch + 1 < path.size(); ++stretch) {
    const bool isFirst = stretch == 0, isLast = stretch + 2 == path.size();
    const Vector3 from = path[stretch], to = path[stretch + 1];
    // A Hermite curve: at an inner point both stretches use half the way between its neighbours as
    // their direction, so they meet without a kink.
    const Vector3 leaving = isFirst ? to - from : (to - path[stretch - 1]) / 2;
    const Vector3 arriving = isLast ? to - from : (path[stretch + 2] - from) / 2;

    // Only the last stretch has its end: that of any other is the start of the next.
    const auto steps = static_cast<float>(isLast ? NumberOfPoints - 1 : NumberOfPoints);
    for (int point = 0; point < NumberOfPoints; ++point) {
      const float t = static_cast<float>(point) / steps, t2 = t * t, t3 = t2 * t;
      curve.push_back((2 * t3 - 3 * t2 + 1) * from + (t3 - 2 * t2 + t) * leaving + (-2 * t3 + 3 * t2) * to +
                      (t3 - t2) * arriving);
    }
  }
  return curve;
}

float lengthOf(const std::vector<Vector3>& way) {
  float length = 0;
  for (std::size_t point = 1; point < way.size(); ++point) length += distance(way[point - 1], way[point]);
  return length;
}

std::vector<Vector3> restOf(const std::vector<Vector3>& way, float covered) {
  if (way.empty()) return {};
  for (auto next = way.begin() + 1; next != way.end(); ++next) {
    const float stretch = distance(next[-1], *next);
    // With stretches of 10 and 10 and 12 covered, the rest begins 2 / 10 into the second. A
    // stretch of no length is passed over, so for a distance from 0 up nothing is divided by zero.
    if (covered < stretch) {
      std::vector<Vector3> rest(next - 1, way.end());
      rest.front() = lerp(next[-1], *next, covered / stretch);
      return rest;
    }
    covered -= stretch;
  }
  return {way.back()};
}

}  // namespace GlobalMap::Pathfinding
