/*
 * Turns a plan into a standing house and, on request, breaks a way into it. BuildLocation sets up
 * roofs, floors and ground benches, has the navigation rebuilt, and then adds walls and the other
 * benches. On the way it enters the names of the pieces into a grid of cells, and the breakable
 * ones into maps by name. DestroyLocation works from that grid and those maps, so it needs
 * BuildLocation to have run before with the same plan. The pool at the end is separate and hands
 * out objects by name.
 */
#include "game/events/houses/location_builder.h"

#include <algorithm>

#include "engine/content/content.h"
#include "engine/core/log.h"
#include "engine/core/run.h"
#include "engine/core/scene.h"
#include "engine/navigation/grid_path.h"
#include "engine/navigation/navigation.h"
#include "game/core/place_saving/location_saving_object.h"
#include "game/events/houses/raid_building_object.h"
#include "game/events/houses/roof_manager.h"

REGISTER(Neighbor::NeighborLocationBuilder)
REGISTER(Neighbor::NeighborObjectPool)

namespace Neighbor {

namespace {

constexpr float kCellWidth = 2;
constexpr float kFirstCentre = -29;
constexpr float kFootOfWalls = 1;
constexpr float kTopOfFloors = 1.1f;

constexpr const char* kBigBox = "Big Box";
constexpr int kCommonBigBox = 1, kFirstRareBigBox = 2;
constexpr std::string_view kGroundBenches[] = {"Сarpet", "Garden", "Ladder"};  // the first letter is Cyrillic

// A room whose MinimumWallLevel is 2 can still be broken into; one with 3 is left alone.
constexpr int kStrongestWallsCut = 2;
constexpr GridPoint kWhereOthersComeFrom{27, 2};

// Ties the name of a side in the plan to the cell beyond it, the turn of the wall there, and the
// two fields that hold that wall: the one in its own cell and the opposite one in the cell beyond.
struct Side {
  std::string_view name;
  GridPoint towards;
  float heading;
  std::string Cell::*wall;
  std::string Cell::*wallFromBeyond;
};

const Side kSides[] = {{"Top", {0, 1}, 180, &Cell::TopWall, &Cell::BottomWall},
                       {"Left", {-1, 0}, 90, &Cell::LeftWall, &Cell::RightWall},
                       {"Right", {1, 0}, 270, &Cell::RightWall, &Cell::LeftWall},
                       {"Bottom", {0, -1}, 0, &Cell::BottomWall, &Cell::TopWall}};

GridPoint beyond(GridPoint cell, const Side& side) {
  return {cell.x + side.towards.x, cell.y + side.towards.y};
}

bool isGround(const Bench& bench) {
  return std::ranges::count(kGroundBenches, bench.Name) > 0;
}

template <class Piece>
Piece* pieceNamed(const std::map<std::string, Ref<Piece>>& pieces, const std::string& name) {
  const auto found = pieces.find(name);
  return found == pieces.end() ? nullptr : found->second.get();
}

}  // namespace

void NeighborLocationBuilder::BuildLocation(const Location& location, RaidFactions faction, bool isFirstTime) {
  currentFaction = faction;
  createRoofs(location);
  CreateFloor(location);
  for (const Bench& bench : location.Benches) {
    if (isGround(bench)) InstantiateBench(isFirstTime, bench);
  }
  // Walls and furniture are no part of the ground: they cut holes into it for as long as they stand.
  navigation().rebuild();
  for (const Wall& wall : location.Walls) InstantiateWall(wall);
  for (const Bench& bench : location.Benches) {
    if (!isGround(bench)) InstantiateBench(isFirstTime, bench);
  }
  makeOneBigBoxRare();
  // Only benches ask where floors lie, and by now they are all set up.
  floorsPosHashset.clear();
}

// Index 0 lies at -29, index 14 at -1 and index 15 at 1, before the offset is added. The result is
// relative to the builder's object, so callers still have to turn and move it.
Vector3 NeighborLocationBuilder::centreOf(GridPoint cell) const {
  const auto along = [](int index) { return kFirstCentre + kCellWidth * static_cast<float>(index); };
  return offsetPosition + Vector3{along(cell.x), 0, along(cell.y)};
}

void NeighborLocationBuilder::createRoofs(const Location& location) {
  if (!RoofManagerBehaviour::instance) return;
  for (const Room& room : location.Rooms) {
    std::vector<Vector3> tiles;
    for (const Cell& cell : room.RoomCells) {
      tiles.push_back(object().position() + object().rotation() * centreOf({cell.cellI, cell.cellJ}));
    }
    RoofManagerBehaviour::instance->CreateRoof(room.RoomNumber, tiles);
  }
}

void NeighborLocationBuilder::CreateFloor(const Location& location) {
  for (const Floor& floor : location.Floors) {
    // Noted before the template is looked for, so benches on this cell are raised even if the tile
    // itself can't be loaded.
    floorsPosHashset.emplace(floor.PosX, floor.PosZ);
    Object* pattern = loadTemplate(templates + floor.Name);
    if (!pattern) continue;
    const Vector3 place = object().position() + object().rotation() * centreOf({floor.PosX, floor.PosZ});
    Object& tile = instantiate(*pattern, place, object().rotation(), LocationParent ? LocationParent.get() : &object());
    tile.setName(fmt::format("{} {} {}", floor.Name, floor.PosX, floor.PosZ));
  }
}

// Takes a place and heading relative to the builder and gives back null, after logging, when there
// is no template. The saved name begins with savedAs, which therefore has to be set before
// building; the breakable part gets the unique name without that prefix.
Object* NeighborLocationBuilder::setUp(const std::string& name, const std::string& uniqueName, Vector3 place,
                                       float heading) {
  Object* pattern = loadTemplate(templates + name);
  if (!pattern) {
    logError("There is no template {}", templates + name);
    return nullptr;
  }
  const Rotation turn = object().rotation();
  Object& piece =
      instantiate(*pattern, object().position() + turn * place, turn * Rotation::about(kUp, heading), &object());
  const std::string savedName = savedAs + "/" + uniqueName;
  if (auto* saving = piece.find<LocationSavingObject>()) saving->uniqueName = savedName;
  if (auto* loot = piece.find<GeneratorSelection>()) loot->setUniqueName(savedName);
  LocationSavingObject::makeStatic(piece, savedName);
  if (auto* breakable = piece.find<BreakableRaidObject>()) {
    breakable->UniqueName = uniqueName;
    breakable->ObjectName = name;
  }
  // Pieces without a template leave no gap here, so the later ones move up. Whoever uses positions
  // in this list as numbers depends on that and on the order of building.
  placed.emplace_back(&piece);
  return &piece;
}

void NeighborLocationBuilder::InstantiateBench(bool isFirstTime, const Bench& bench) {
  // Benches and walls give their cell the other way round from floors. A bench with PosX 3 and
  // PosZ 8 is in cell (8, 3), whose centre is at x -13 and z -23, and it stands on the floor with
  // PosX 8 and PosZ 3.
  const GridPoint cell{bench.PosZ, bench.PosX};
  const float height = floorsPosHashset.contains({cell.x, cell.y}) ? kTopOfFloors : 0;
  Object* piece = setUp(bench.Name, bench.UniqueName, centreOf(cell) + kUp * height, bench.Rotation);
  if (!piece) return;
  piece->setName(fmt::format("{} {} {} {}", bench.Name, bench.Rotation, bench.PosX, bench.PosZ));
  cellAt(cell).Blueprint = bench.UniqueName;
  // A bench without this component can't be broken by breakBench, and waysInto passes over its
  // cell.
  if (auto* chest = piece->find<RaidBuildingObject>()) _benches[bench.UniqueName] = chest;
  if (!isFirstTime) return;

  if (auto* furniture = piece->find<RaidBenchObject>()) furniture->GenerateLoot(currentFaction);
  if (auto* loot = piece->find<GeneratorSelection>(); loot && bench.Name == kBigBox) {
    loot->BigBoxNumber = kCommonBigBox;
    _bigBoxes.emplace_back(loot);
  }
}

void NeighborLocationBuilder::InstantiateWall(const Wall& wall) {
  const GridPoint cell{wall.PosZ, wall.PosX};
  const Side* side = std::ranges::find(kSides, wall.Rotation, &Side::name);
  const bool hasSide = side != std::end(kSides);
  const Vector3 place =
      hasSide ? lerp(centreOf(cell), centreOf(beyond(cell, *side)), 0.5f) + kUp * kFootOfWalls : centreOf(cell);
  Object* piece = setUp(wall.Name, wall.UniqueName, place, hasSide ? side->heading : 0);
  if (!piece) return;
  piece->setName(fmt::format("{} {} {} {}", wall.Name, wall.Rotation, wall.PosX, wall.PosZ));
  // The wall is entered from both sides, so it is found from either cell. A Top wall of cell (5,
  // 7) is also the BottomWall of (5, 8), and stands between their centres at z -14. The cell
  // beyond must lie within the grid, as at throws otherwise.
  if (hasSide) cellAt(cell).*side->wall = cellAt(beyond(cell, *side)).*side->wallFromBeyond = wall.UniqueName;

  auto* building = piece->find<RaidBuildingObject>();
  if (!building) return;
  _walls[wall.UniqueName] = building;
  if (!wall.Roofs.empty()) building->RoofObjects = wall.Roofs;
}

void NeighborLocationBuilder::makeOneBigBoxRare() {
  if (_bigBoxes.empty()) return;
  GeneratorSelection& box = *dice().pick(_bigBoxes);
  const int options = static_cast<int>(box.LootOptions.size());
  // With two loot options or fewer the picked box stays a common one, number 1, like the rest.
  if (options > kFirstRareBigBox) box.BigBoxNumber = dice().below(kFirstRareBigBox, options);
}

void NeighborLocationBuilder::DestroyLocation(const Location& location) {
  std::vector<const Room*> weakRooms;
  for (const Room& room : location.Rooms) {
    if (room.MinimumWallLevel <= kStrongestWallsCut) weakRooms.push_back(&room);
  }
  if (weakRooms.empty()) return;
  const Room& room = *dice().pick(weakRooms);
  for (const Cell& cell : room.RoomCells) breakBench(cell.Blueprint);
  // When no cell offers a way in, the benches of the room are smashed but its walls stay whole.
  if (const std::vector<GridPoint> ways = waysInto(room); !ways.empty()) cutWayTo(dice().pick(ways));
}

// Each cell once for every outer wall that it has: those carry one roof only.
std::vector<GridPoint> NeighborLocationBuilder::waysInto(const Room& room) const {
  std::vector<GridPoint> ways;
  for (const Cell& cell : room.RoomCells) {
    if (!cell.Blueprint.empty() && !_benches.contains(cell.Blueprint)) continue;
    for (const Side& side : kSides) {
      const RaidBuildingObject* wall = pieceNamed(_walls, cell.*side.wall);
      // A corner cell with two such walls is entered twice and so counts twice in the draw.
      if (wall && wall->RoofObjects.size() == 1) ways.push_back({cell.cellI, cell.cellJ});
    }
  }
  return ways;
}

void NeighborLocationBuilder::cutWayTo(GridPoint goal) {
  const auto nothingStopsThem = [](GridPoint) { return true; };
  GridPoint previous = kWhereOthersComeFrom;
  for (const GridPoint step : findGridPath({kCellsAcross, kCellsAcross}, nothingStopsThem, previous, goal)) {
    const Cell& cell = cellAt(step);
    breakBench(cell.Blueprint);
    for (const Side& side : kSides) {
      // Only the wall between this cell and the one before is broken. Going from (27, 2) to (27,
      // 3), the cell beyond the Bottom side is the previous one, so the BottomWall of (27, 3)
      // falls. A step that is not next to the last one breaks no wall.
      RaidBuildingObject* wall = beyond(step, side) == previous ? pieceNamed(_walls, cell.*side.wall) : nullptr;
      if (wall) wall->SetIsBroken(true);
    }
    previous = step;
  }
}

void NeighborLocationBuilder::breakBench(const std::string& name) {
  if (BreakableRaidObject* bench = pieceNamed(_benches, name)) bench->SetIsBroken(true);
}

// Gives the first object whose name matches exactly, passing over empty entries, or null when
// there is none.
Object* NeighborObjectPool::GetGameObject(std::string_view objectName) const {
  const auto found =
      std::ranges::find_if(PoolObjects, [&](const auto& one) { return one && one->name() == objectName; });
  return found == PoolObjects.end() ? nullptr : found->get();
}

}  // namespace Neighbor
