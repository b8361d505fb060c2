/*
 * Gives its object the model of the islands. The first time, it gathers the sun's direction, the
 * roads and the clearings from the scene, has the mesh drawn, and puts it into the shared look
 * book, where later maps find it. Roads come from the graph of travel cells, walked from fork to
 * fork and then smoothed.
 */
#include "game/global_map/scenery/map_landscape.h"

#include "engine/content/content.h"
#include "engine/looks/model.h"
#include "engine/scenery/light.h"
#include "game/global_map/places/base_location.h"
#include "game/global_map/scenery/landscape.h"
#include "game/global_map/travel/map_pathfinding.h"

REGISTER(GlobalMap::MapLandscape)

namespace GlobalMap {
namespace {

using Pathfinding::Cell;

constexpr const char* kLook = "Map/Landscape";
constexpr float kRoadStep = 5;

const ContentTable<Landscape> landscape("map/landscape");

// Each road runs from one fork or end to the next.
std::vector<Way> roadsOf(const std::vector<Cell>& cells) {
  // Cells are looked up by their id, so the id must equal the position in the list.
  const auto isBend = [&](int cell) { return cells.at(cell).neighbors.size() == 2; };
  std::vector<Way> roads;
  for (const Cell& start : cells) {
    if (isBend(start.cellId)) continue;
    for (int here : start.neighbors) {
      Way road{start.cellPosition, cells.at(here).cellPosition};
      // The limit on length ends the walk even if the links lead round in a circle.
      for (int before = start.cellId; isBend(here) && road.size() <= cells.size();) {
        const std::vector<int>& next = cells[here].neighbors;
        before = std::exchange(here, next[0] == before ? next[1] : next[0]);
        road.push_back(cells.at(here).cellPosition);
      }
      // Each road is walked from both ends and kept once: between forks 3 and 8, only the walk
      // from 3 counts.
      if (start.cellId < here) roads.push_back(curveThrough(road, kRoadStep));
    }
  }
  return roads;
}

}  // namespace

void MapLandscape::onCreate() {
  // Drawn once, for as long as the program runs.
  if (!LookBook::shared().find(kLook)) {
    Object& map = object().root();
    // Light travels along the sun's forward direction, so the way to the sun is its opposite.
    Settlement settlement{.toSun = -sun->object().forward()};
    if (auto* ways = map.findBelow<Pathfinding::MapPathfinding>()) settlement.roads = roadsOf(ways->cells);
    // Places that are hidden now need their clearing too, since the picture is not drawn again
    // when they appear.
    for (const auto* place : map.findAllBelow<BaseLocation>(Inactive::Include))
      settlement.clearings.push_back(place->object().position());
    LookBook::shared().add(kLook, drawLandscape(landscape(), settlement));
  }
  object().add<Model>().look = kLook;
}

}  // namespace GlobalMap
