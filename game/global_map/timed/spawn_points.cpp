/*
 * Finds free spots on the map for timed places and notes in the saved game which are taken. The
 * note hangs on the id of the spot alone, so ids must differ, and a spot that is given a new id
 * loses its old note. Searches include the second island only while the bridge is whole, but ids
 * are dealt out over both islands.
 */
#include "game/global_map/timed/spawn_points.h"

#include <limits>
#include <set>

#include "engine/core/run.h"
#include "game/global_map/map_values.h"

REGISTER(GlobalMap::LocationSpawnPoint)
REGISTER(LocationsSpawnPointsManagerBehaviour)

using GlobalMap::LocationNameKey;
using GlobalMap::LocationSpawnPoint;

namespace {

std::string busyKey(int id) {
  return "LocationSpawnPoint_" + std::to_string(id) + "_IsBusy";
}

}  // namespace

bool LocationSpawnPoint::IsBusy() const {
  return PlayerPrefsExtend::HasKey(busyKey(ID));
}

void LocationSpawnPoint::SetIsBusy(bool busy) {
  // IsBusy asks only whether the key exists, so a spot is freed by deleting it; a stored 0 would
  // still count as busy.
  busy ? PlayerPrefsExtend::SetInt(busyKey(ID), 1) : PlayerPrefsExtend::DeleteKey(busyKey(ID));
}

std::vector<IslandSpawnPointData> LocationsSpawnPointsManagerBehaviour::points(bool withSecondIsland) const {
  std::vector<IslandSpawnPointData> all = FirstIslandLocationsPoints;
  if (withSecondIsland) all.insert(all.end(), SecondIslandLocationsPoints.begin(), SecondIslandLocationsPoints.end());
  return all;
}

LocationSpawnPoint* LocationsSpawnPointsManagerBehaviour::GetSpawnPointsById(int id) const {
  for (const IslandSpawnPointData& group : points(MapValues::isBridgeWhole())) {
    for (const SpawnPointData& data : group.spawnPoints) {
      if (data.spawnPoint->ID == id) return data.spawnPoint;
    }
  }
  // Also the answer for a spot on the second island while the bridge is broken.
  return nullptr;
}

LocationSpawnPoint* LocationsSpawnPointsManagerBehaviour::GetSpawnPoint(GlobalMap::Biome biome,
                                                                        LocationNameKey nameKey) const {
  std::vector<LocationSpawnPoint*> free;
  for (const IslandSpawnPointData& group : points(MapValues::isBridgeWhole())) {
    for (const SpawnPointData& data : group.spawnPoints) {
      if (group.biome == biome && data.LocationName == nameKey && !data.spawnPoint->IsBusy())
        free.push_back(data.spawnPoint);
    }
  }
  // The second search keeps the biome and takes only spots without a name. The check for None ends
  // it there, so it can't call itself for ever.
  if (free.empty() && nameKey != LocationNameKey::None) return GetSpawnPoint(biome, LocationNameKey::None);
  return dice().pick(free);
}

void LocationsSpawnPointsManagerBehaviour::GenerateSpawnPointsIds() {
  // With -1 already used, a spot that still has the default id is given a new one. Of the ids 5, 5
  // and -1 the first stays, and the other two are drawn until they are unused.
  std::set<int> used{-1};
  // Takes in the second island even before the bridge is whole, so that its ids don't clash with
  // the first's later.
  for (const IslandSpawnPointData& group : points(true)) {
    for (const SpawnPointData& data : group.spawnPoints) {
      // A reference, so the number drawn lands in the spot itself although points() returns copies
      // of the lists.
      int& id = data.spawnPoint->ID;
      while (!used.insert(id).second) id = dice().below(0, std::numeric_limits<int>::max());
    }
  }
}
