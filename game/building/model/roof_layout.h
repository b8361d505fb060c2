#pragma once

#include <string>
#include <vector>

#include "game/building/model/rooms.h"

// The piece of a roof over one cell, and the sides on which it has a gutter.
struct RoofShingleItem {
  int cellJ = 0;
  int cellI = 0;
  std::vector<Cell::Positions> positions;
};

// A room that lies in a larger one.
struct RAInternalRoomKey {
  std::string key;
  std::string parentKey;
};

namespace Rooms {

using RoofLayout = Dictionary<std::string, std::vector<RoofShingleItem>>;  // by room

RoofLayout CreateRoofShingle(const Map& rooms);
std::vector<RAInternalRoomKey> GetInternalRoomKeys(const RoofLayout& roofShingles);  // one may be named twice

}  // namespace Rooms
