/*
 * Finds the closed rooms in a loose set of walls and answers questions about them. Walls are
 * connected when they end in the same corner, whichever cell names them, and are gathered into
 * branches, each under the key of one of its walls. CalculateRooms strips open ends and bridges
 * from the branches and keeps the outer outline of each. spans then pairs the walls of an outline
 * across its rows or columns, which ReorganizeRooms builds on.
 */
#include "game/building/model/rooms.h"

#include <algorithm>
#include <map>

#include "game/building/model/building_item.h"

namespace Rooms {

using enum Cell::Positions;

namespace {

// A point of the grid where edges meet, called after the cell whose lower left corner it is.
struct Corner {
  int i, j;
  bool operator==(const Corner&) const = default;
};

Corner endB(const Cell& wall) {
  return {wall.mapI + (wall.position == Right), wall.mapJ + (wall.position == Top)};
}

Corner endA(const Cell& wall) {
  const Corner low = endB(wall);
  return {low.i + !wall.isVertical(), low.j + wall.isVertical()};
}

// Another wall that ends in this corner of the first. The same edge under its other name is none.
bool meets(const Cell& wall, Corner corner, const Cell& other) {
  const bool isSameEdge = other.isVertical() == wall.isVertical() && endB(other) == endB(wall);
  return !isSameEdge && (endA(other) == corner || endB(other) == corner);
}

bool hasWallAt(const Cell& wall, Corner corner, const Walls& walls) {
  return std::any_of(walls.begin(), walls.end(), [&](const Cell& other) { return meets(wall, corner, other); });
}

// A list of walls by the corners in which they end, so that a large home is not searched for each of its walls.
class Junctions {
 public:
  // Only a reference to the list is kept, so the list must outlive this object and stay unchanged
  // while it is used.
  explicit Junctions(const Walls& walls) : walls_(walls) {
    ends_.reserve(2 * walls.size());
    for (size_t place = 0; place < walls.size(); ++place) {
      for (const Corner corner : {endA(walls[place]), endB(walls[place])}) ends_.emplace_back(keyOf(corner), place);
    }
    // Sorted by corner, then by place: lower_bound needs the first, the order promised by eachFrom
    // the second.
    std::sort(ends_.begin(), ends_.end());
  }

  // Hands out the places in the list of those that meet that wall there, in their order.
  template <class Take>
  void eachFrom(const Cell& wall, Corner corner, Take take) const {
    const auto key = keyOf(corner);
    for (auto end = std::lower_bound(ends_.begin(), ends_.end(), std::pair(key, size_t{0}));
         end != ends_.end() && end->first == key; ++end) {
      if (meets(wall, corner, walls_[end->second])) take(end->second);
    }
  }

  bool goOnFrom(const Cell& wall, Corner corner) const {
    bool found = false;
    eachFrom(wall, corner, [&](size_t) { found = true; });
    return found;
  }

 private:
  static std::pair<int, int> keyOf(Corner corner) { return {corner.i, corner.j}; }

  const Walls& walls_;
  std::vector<std::pair<std::pair<int, int>, size_t>> ends_;
};

bool contains(const Walls& walls, const Cell& wall) {
  return std::find(walls.begin(), walls.end(), wall) != walls.end();
}

// A vertical wall lies in a row, at a place along it; a horizontal one in a column.
int lineOf(const Cell& wall) {
  return wall.isVertical() ? wall.mapJ : wall.mapI;
}

// The cell's number, whatever the side: Right of I 4 is at 4, though the same edge as Left of I 5
// is at 5.
int placeOf(const Cell& wall) {
  return wall.isVertical() ? wall.mapI : wall.mapJ;
}

// The wall joins all branches that it touches to the first of them, or begins its own.
void join(Map& branches, const Cell& wall, const std::vector<std::string>& touched) {
  if (touched.empty()) {
    branches.add(wall.Key(), {wall});
    return;
  }
  // The keys have to come in the order of the map: the foremost branch keeps its key, and the
  // later ones are copied into it and erased.
  Walls& first = branches.at(touched.front());
  first.push_back(wall);
  for (auto key = touched.begin() + 1; key != touched.end(); ++key) {
    const Walls& joined = branches.at(*key);
    first.insert(first.end(), joined.begin(), joined.end());
    branches.erase(*key);
  }
}

std::optional<Cell> outermost(const Walls& cells, Cell::Positions side) {
  const auto reach = [side](const Cell& cell) {
    const int place = side == Left || side == Right ? cell.mapI : cell.mapJ;
    return side == Right || side == Top ? place : -place;
  };
  Walls farthest;
  for (const Cell& cell : cells) {
    if (!farthest.empty() && reach(cell) > reach(farthest.front())) farthest.clear();
    if (farthest.empty() || reach(cell) == reach(farthest.front())) farthest.push_back(cell);
  }
  // A lone farthest cell is taken whatever its side. Of several, only those on the side asked for
  // remain, and without such a one the answer is empty.
  if (farthest.size() > 1) std::erase_if(farthest, [side](const Cell& cell) { return cell.position != side; });
  return farthest.empty() ? std::nullopt : std::optional(farthest.front());
}

Corner otherEnd(const Cell& wall, Corner end) {
  return endA(wall) == end ? endB(wall) : endA(wall);
}

// Whoever turns right wherever he can, and else goes straight on, stays on the outside.
const Cell* rightmostFrom(const Cell& wall, Corner corner, const Walls& walls, const Junctions& junctions) {
  const Corner behind = otherEnd(wall, corner);
  const auto leftness = [&](const Cell& next) {
    const Corner ahead = otherEnd(next, corner);
    return (corner.i - behind.i) * (ahead.j - corner.j) - (corner.j - behind.j) * (ahead.i - corner.i);
  };
  const Cell* best = nullptr;
  junctions.eachFrom(wall, corner, [&](size_t next) {
    if (!best || leftness(walls[next]) < leftness(*best)) best = &walls[next];
  });
  return best;
}

}  // namespace

Ends GetPathOptions(const Cell& cell, const Walls& rb) {
  Ends ends;
  for (const Cell& other : rb) {
    if (meets(cell, endA(cell), other)) ends.a.push_back(other);
    if (meets(cell, endB(cell), other)) ends.b.push_back(other);
  }
  return ends;
}

bool IsContactWithSomeConstruction(const Cell& cell, const Walls& roomBranche) {
  return hasWallAt(cell, endA(cell), roomBranche) || hasWallAt(cell, endB(cell), roomBranche);
}

void AddCellToRoomBranchesDict(Map& roomBranches, const Cell& cell) {
  std::vector<std::string> touched;
  for (const auto& [key, branch] : roomBranches) {
    if (IsContactWithSomeConstruction(cell, branch)) touched.push_back(key);
  }
  join(roomBranches, cell, touched);
}

// Gives the branches that AddCellToRoomBranchesDict would build wall by wall, but finds the
// touched ones through shared corners and a union-find over the list.
Map branchesOf(const Walls& walls) {
  Map branches;
  const Junctions junctions(walls);
  // Each wall leads to the one that has joined its branch last, and that one knows the branch's key.
  std::vector<size_t> last(walls.size());
  std::vector<std::string> keys(walls.size());
  for (size_t own = 0; own < walls.size(); ++own) {
    const Cell& wall = walls[own];
    last[own] = own;
    std::vector<std::string> touched;
    for (const Corner corner : {endA(wall), endB(wall)}) {
      junctions.eachFrom(wall, corner, [&](size_t other) {
        // Later walls have no branch yet; they will find this one when their turn comes.
        if (other > own) return;
        while (last[other] != other) other = last[other] = last[last[other]];
        // This branch has been counted already, through another wall or at the other end.
        if (other == own) return;
        touched.push_back(keys[other]);
        last[other] = own;
      });
    }
    // The branches were met corner by corner; join needs them in the order of the map, which also
    // decides the key that survives.
    if (touched.size() > 1) {
      std::vector<std::string> inOrder;
      for (const auto& [key, branch] : branches) {
        if (std::count(touched.begin(), touched.end(), key)) inOrder.push_back(key);
      }
      touched = std::move(inOrder);
    }
    join(branches, wall, touched);
    keys[own] = touched.empty() ? wall.Key() : touched.front();
  }
  return branches;
}

void RemoveCellFromRoomBranchesDict(Map& roomBranches, const Cell& cell) {
  const auto found = std::find_if(roomBranches.begin(), roomBranches.end(),
                                  [&](const auto& entry) { return contains(entry.second, cell); });
  if (found == roomBranches.end()) return;
  std::erase(found->second, cell);
  const auto [key, rest] = *found;
  const Ends ends = GetPathOptions(cell, rest);
  // Only a wall with neighbours at both ends can have held two parts together.
  const bool mayFallApart = !ends.a.empty() && !ends.b.empty();
  // A branch must not go on under the key of a wall that it has lost.
  if (!mayFallApart && key != cell.Key()) return;

  roomBranches.erase(key);
  if (mayFallApart) {
    for (const Cell& wall : rest) AddCellToRoomBranchesDict(roomBranches, wall);
  } else if (!rest.empty()) {
    roomBranches.add(rest.front().Key(), rest);
  }
}

// The cell is also taken out of the caller's own list, and stays out.
bool IsCanSeparateRoomBranche(Walls& roomBranche, const Cell& cell) {
  std::erase(roomBranche, cell);
  return branchesOf(roomBranche).size() > 1;
}

// Dropping a wall can open the next one, so this goes on until a round drops none: a spur of three
// walls takes three rounds. An open chain ends up empty, while a passage between two loops stays.
Walls GetCompletedRoomCell(Walls branch) {
  while (true) {
    const Junctions junctions(branch);
    Walls closed;
    std::copy_if(branch.begin(), branch.end(), std::back_inserter(closed), [&](const Cell& wall) {
      return junctions.goOnFrom(wall, endA(wall)) && junctions.goOnFrom(wall, endB(wall));
    });
    if (closed.size() == branch.size()) return branch;
    branch = std::move(closed);
  }
}

Map CutOffExtraCell(const Map& ecRooms) {
  Map closed;
  for (const auto& [key, branch] : ecRooms) {
    if (Walls walls = GetCompletedRoomCell(branch); !walls.empty()) closed.add(key, std::move(walls));
  }
  return closed;
}

// A loop crosses every row and column an even number of times, so a wall that is alone in its own is a bridge.
Map GetCellConnectedRooms(const Map& cRooms) {
  Map bridges;
  for (const auto& [key, branch] : cRooms) {
    std::map<std::pair<bool, int>, int> inLine;
    for (const Cell& wall : branch) ++inLine[{wall.isVertical(), lineOf(wall)}];
    for (const Cell& wall : branch) {
      // Only a branch with a bridge gets an entry, so an empty map tells SepareteConnectedRooms to
      // stop.
      if (inLine[{wall.isVertical(), lineOf(wall)}] == 1) bridges[key].push_back(wall);
    }
  }
  return bridges;
}

// Taking out bridges can leave open ends and new lone walls, so trimming and searching start over
// on the pieces. Each further round has lost at least one wall, so the loop ends.
Map SepareteConnectedRooms(Map cRooms) {
  while (true) {
    cRooms = CutOffExtraCell(cRooms);
    const Map bridges = GetCellConnectedRooms(cRooms);
    if (bridges.empty()) return cRooms;

    Walls rest;
    for (const auto& [key, branch] : cRooms) {
      const Walls* own = bridges.find(key);
      std::copy_if(branch.begin(), branch.end(), std::back_inserter(rest),
                   [own](const Cell& wall) { return !own || !contains(*own, wall); });
    }
    cRooms = branchesOf(rest);
  }
}

std::optional<Cell> GetCellInRowMinI(const Walls& cells) {
  return outermost(cells, Left);
}

std::optional<Cell> GetCellInRowMaxI(const Walls& cells) {
  return outermost(cells, Right);
}

std::optional<Cell> GetCellinColumnMinJ(const Walls& cells) {
  return outermost(cells, Bottom);
}

std::optional<Cell> GetCellinColumnMaxJ(const Walls& cells) {
  return outermost(cells, Top);
}

// The start must be a vertical wall on the right rim of the roof. The walk leaves it towards
// higher J, with the room on its left, and is complete when it comes back to the start from below.
// A dead end gives an empty outline; inner walls that the walk does not pass are missing from it.
Walls GetMainRoomBranch(const Walls& roof, const Cell& start) {
  const Junctions junctions(roof);
  Walls outline{start};
  Corner corner = endA(start);
  // No wall is passed more often than there and back.
  while (outline.size() <= 2 * roof.size()) {
    const Cell* next = rightmostFrom(outline.back(), corner, roof, junctions);
    if (!next) break;
    if (*next == start && corner == endB(start)) return outline;
    corner = otherEnd(*next, corner);
    outline.push_back(*next);
  }
  return {};
}

Map CutOffInternalRoomCell(const Map& ciRooms) {
  Map outlines;
  for (const auto& [key, branch] : ciRooms) {
    Walls candidates;
    for (const Cell& wall : branch) {
      const auto isAlike = [&](const Cell& known) {
        return known.mapI == wall.mapI && known.position == wall.position;
      };
      if (wall.isVertical() && std::none_of(candidates.begin(), candidates.end(), isAlike)) candidates.push_back(wall);
    }
    const auto start = GetCellInRowMaxI(candidates);
    Walls outline = start ? GetMainRoomBranch(branch, *start) : Walls();
    if (!outline.empty()) outlines.add(start->Key(), std::move(outline));
  }
  return outlines;
}

// Open ends and bridges go first: the walk would break off at the one and draw two rooms into one
// outline over the other.
Map CalculateRooms(const Map& rooms) {
  return CutOffInternalRoomCell(SepareteConnectedRooms(rooms));
}

// Pairs the walls of each line from the low end, one opening the room and the next closing it.
// Left of 2, Right of 2, Left of 5 and Right of 6 give 2 to 2 and 5 to 6. An odd wall left over is
// dropped.
std::vector<std::pair<Cell, Cell>> spans(const Walls& room, bool vertical) {
  Dictionary<int, Walls> lines;
  for (const Cell& wall : room) {
    if (wall.isVertical() == vertical) lines[lineOf(wall)].push_back(wall);
  }
  std::vector<std::pair<Cell, Cell>> pairs;
  for (auto& [line, walls] : lines) {
    // Two walls of one cell are sorted by where they stand, unless they are the only two.
    const auto order = [alone = walls.size() == 2](const Cell& wall) {
      return std::pair(placeOf(wall), !alone && (wall.position == Right || wall.position == Top));
    };
    std::stable_sort(walls.begin(), walls.end(), [&](const Cell& a, const Cell& b) { return order(a) < order(b); });
    for (size_t second = 1; second < walls.size(); second += 2) pairs.emplace_back(walls[second - 1], walls[second]);
  }
  return pairs;
}

// Names the walls from inside the room: Right of 2 with Left of 6 becomes Left of 3 with Right of
// 5.
Map ReorganizeRooms(const Map& rRooms) {
  Map rooms;
  for (const auto& [key, outline] : rRooms) {
    Walls& walls = rooms[key];
    for (const bool vertical : {true, false}) {
      for (const auto& [first, second] : spans(outline, vertical)) {
        // Two lone walls of one cell can come from spans in either order; renaming would then push
        // them outwards, Right of 3 to Left of 4.
        const bool isOneCell = placeOf(first) == placeOf(second);
        walls.push_back(!isOneCell && (first.position == Right || first.position == Top) ? first.across() : first);
        walls.push_back(!isOneCell && (second.position == Left || second.position == Bottom) ? second.across()
                                                                                             : second);
      }
    }
  }
  return rooms;
}

// The item's cell has to lie between walls both in its row and in its column. Only cell numbers
// are compared, ends included, so the walls need names from inside the room: Right of 2 as a first
// wall would let cell 2 in.
bool Inside::holds(const BuildingItem& item) const {
  const auto isBetweenWalls = [](const auto& pairs, int line, int place) {
    return std::any_of(pairs.begin(), pairs.end(), [&](const auto& span) {
      return lineOf(span.first) == line && placeOf(span.first) <= place && place <= placeOf(span.second);
    });
  };
  return isBetweenWalls(rows_, item.cellJ, item.cellI) && isBetweenWalls(columns_, item.cellI, item.cellJ);
}

std::vector<Cell::Positions> GetAllRoofShinglePositions(const Cell& cell,
                                                        std::vector<Cell::Positions> alreadyOccupiedPositions,
                                                        const Walls& rb) {
  auto sides = std::move(alreadyOccupiedPositions);
  for (const Cell::Positions side : {Left, Right, Top, Bottom}) {
    const bool isKnown = std::find(sides.begin(), sides.end(), side) != sides.end();
    // The edge is looked up under its neighbour's name: for the Right side of I 4, the list must
    // hold Left of I 5.
    if (!isKnown && contains(rb, cell.withSide(side).across())) sides.push_back(side);
  }
  return sides;
}

}  // namespace Rooms
