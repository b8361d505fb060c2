/*
 * Lays out the cells under each room's roof and tells from shared cells which rooms lie in others.
 * CreateRoofShingle fills the layout from the walls and the spans between them;
 * GetInternalRoomKeys then compares the layouts by size and overlap.
 */
#include "game/building/model/roof_layout.h"

#include <algorithm>

namespace Rooms {

namespace {

using Shingles = std::vector<RoofShingleItem>;

// The reference holds only until the next call, which may grow the vector.
RoofShingleItem& shingleAt(Shingles& shingles, int j, int i) {
  const auto found = std::find_if(shingles.begin(), shingles.end(),
                                  [&](const RoofShingleItem& one) { return one.cellJ == j && one.cellI == i; });
  return found == shingles.end() ? shingles.emplace_back(RoofShingleItem{j, i, {}}) : *found;
}

bool overlap(const Shingles& some, const Shingles& others) {
  const auto isSameCell = [](const auto& a, const auto& b) { return a.cellJ == b.cellJ && a.cellI == b.cellI; };
  return std::find_first_of(some.begin(), some.end(), others.begin(), others.end(), isSameCell) != some.end();
}

}  // namespace

RoofLayout CreateRoofShingle(const Map& rooms) {
  RoofLayout layout;
  for (const auto& [key, walls] : rooms) {
    Shingles& shingles = layout[key];
    for (const Cell& wall : walls) shingleAt(shingles, wall.mapJ, wall.mapI).positions.push_back(wall.position);
    for (const auto& [left, right] : spans(walls, true)) {
      // Cells with a wall have their shingle already; those strictly between get one without
      // sides: walls at 3 and 6 add 4 and 5.
      for (int i = left.mapI + 1; i < right.mapI; ++i) shingleAt(shingles, left.mapJ, i);
    }
  }
  return layout;
}

std::vector<RAInternalRoomKey> GetInternalRoomKeys(const RoofLayout& roofShingles) {
  std::vector<RAInternalRoomKey> inner;
  for (const auto& a : roofShingles) {
    for (const auto& b : roofShingles) {
      const bool isKnown =
          std::any_of(inner.begin(), inner.end(), [&](const auto& room) { return room.key == b.first; });
      // Equal sizes rule out a room against itself, and also mean that neither of two rooms counts
      // as the inner one.
      if (isKnown || a.second.size() == b.second.size() || !overlap(a.second, b.second)) continue;
      const bool isBInside = b.second.size() < a.second.size();
      inner.push_back({isBInside ? b.first : a.first, isBInside ? a.first : b.first});
    }
  }
  return inner;
}

}  // namespace Rooms
