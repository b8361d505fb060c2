#pragma once

#include <vector>

#include "engine/core/component.h"
#include "game/global_map/places/location_keys.h"

namespace GlobalMap {

// A spot of the map at which a timed place may appear. The saved game remembers by its id whether one has.
class LocationSpawnPoint : public Component {
 public:
  bool IsBusy() const;
  void SetIsBusy(bool busy);

  int ID = -1;
  int GridCellId = 0;

  FIELDS(ID, GridCellId)
};

}  // namespace GlobalMap

struct SpawnPointData {
  GlobalMap::LocationNameKey LocationName = GlobalMap::LocationNameKey::None;  // none: open to any place
  Ref<GlobalMap::LocationSpawnPoint> spawnPoint;

  FIELDS(LocationName, spawnPoint)
};

struct IslandSpawnPointData {
  GlobalMap::Biome biome = GlobalMap::Biome::Land;
  std::vector<SpawnPointData> spawnPoints;

  FIELDS(biome, spawnPoints)
};

// Knows those spots, on the second island once the bridge is repaired.
class LocationsSpawnPointsManagerBehaviour : public Component {
 public:
  GlobalMap::LocationSpawnPoint* GetSpawnPointsById(int id) const;
  // A free one of that place's own, else a free one that is open to all, else none.
  GlobalMap::LocationSpawnPoint* GetSpawnPoint(GlobalMap::Biome biome, GlobalMap::LocationNameKey nameKey) const;
  // Draws an id for each spot that has none, or another's.
  void GenerateSpawnPointsIds();

  std::vector<IslandSpawnPointData> FirstIslandLocationsPoints;
  std::vector<IslandSpawnPointData> SecondIslandLocationsPoints;

  FIELDS(FirstIslandLocationsPoints, SecondIslandLocationsPoints)

 private:
  std::vector<IslandSpawnPointData> points(bool withSecondIsland) const;
};
