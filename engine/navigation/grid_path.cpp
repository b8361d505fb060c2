/*
 * Runs an A* search over a bounded grid. Each cell remembers its lowest cost so far and the cell
 * it was reached from; a queue ordered by cost plus estimate picks the next cell, and the way is
 * read backwards from the goal.
 */
#include "engine/navigation/grid_path.h"

#include <algorithm>
#include <cstdlib>
#include <limits>
#include <queue>
#include <tuple>

namespace {

constexpr int kStraight = 10;
constexpr int kDiagonal = 14;

// Never more than the true cost, so the way is the shortest once the goal leads the queue. From
// {0, 0} to {3, 1} it gives 10 * 4 = 40 straight and 14 + 10 * 2 = 34 with diagonals.
int guess(GridPoint from, GridPoint to, GridSteps steps) {
  int x = std::abs(from.x - to.x);
  int y = std::abs(from.y - to.y);
  if (steps == GridSteps::Straight) return kStraight * (x + y);
  return kDiagonal * std::min(x, y) + kStraight * std::abs(x - y);
}

}  // namespace

std::vector<GridPoint> findGridPath(GridPoint size, const std::function<bool(GridPoint)>& isOpen, GridPoint start,
                                    GridPoint goal, GridSteps steps) {
  auto enterable = [&](GridPoint cell) {
    return cell.x >= 0 && cell.y >= 0 && cell.x < size.x && cell.y < size.y && isOpen(cell);
  };
  if (!enterable(start) || !enterable(goal)) return {};
  auto place = [&](GridPoint cell) { return static_cast<std::size_t>(cell.x + cell.y * size.x); };

  struct Visit {
    int cost = std::numeric_limits<int>::max();
    GridPoint from;
  };
  std::vector<Visit> visits(static_cast<std::size_t>(size.x) * size.y);
  // The estimate, then the order of finding, so that equal ways are always decided alike.
  using Entry = std::tuple<int, int, GridPoint>;
  auto later = [](const Entry& a, const Entry& b) {
    return std::tie(std::get<0>(a), std::get<1>(a)) > std::tie(std::get<0>(b), std::get<1>(b));
  };
  std::priority_queue<Entry, std::vector<Entry>, decltype(later)> open(later);
  int order = 0;
  visits[place(start)] = {0, start};
  open.emplace(0, order++, start);

  constexpr GridPoint kSteps[] = {{0, 1}, {1, 0}, {0, -1}, {-1, 0}, {1, 1}, {1, -1}, {-1, -1}, {-1, 1}};
  const int ways = steps == GridSteps::Straight ? 4 : 8;
  while (!open.empty() && !(std::get<2>(open.top()) == goal)) {
    GridPoint cell = std::get<2>(open.top());
    open.pop();
    for (int way = 0; way < ways; ++way) {
      GridPoint next = cell + kSteps[way];
      if (!enterable(next)) continue;
      bool diagonal = way >= 4;
      // One open side is enough: from {0, 0} to {1, 1} is refused only when {0, 1} and {1, 0} are
      // both closed.
      if (diagonal && !enterable({cell.x, next.y}) && !enterable({next.x, cell.y})) continue;
      int cost = visits[place(cell)].cost + (diagonal ? kDiagonal : kStraight);
      // A cell reached more cheaply is queued again. Its older entry stays and does no harm, since
      // costs are read from visits, not from the queue.
      if (cost >= visits[place(next)].cost) continue;
      visits[place(next)] = {cost, cell};
      open.emplace(cost + guess(next, goal, steps), order++, next);
    }
  }
  if (open.empty()) return {};

  std::vector<GridPoint> path{goal};
  while (!(path.back() == start)) path.push_back(visits[place(path.back())].from);
  std::ranges::reverse(path);
  return path;
}
