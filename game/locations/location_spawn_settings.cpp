/*
 * Picks random places in the square around a spawn point, turned with the point's own heading, and
 * packs a point's limit and weight for the draw between points.
 */
#include "game/locations/location_spawn_settings.h"

#include "engine/core/run.h"
#include "game/locations/loot_generator_settings.h"

REGISTER(SpawnPoint)
REGISTER(SpawnSetting)
REGISTER(LocationSpawnSettings)

Vector3 SpawnPoint::GetRandomPoint() const {
  // One of three strips, then a place in it.
  const auto offset = [this, strip = 2 * radius / 3] {
    // With radius 3 a strip is 2 wide, so strip 1 covers -1 to 1.
    const auto first = static_cast<float>(dice().whole(0, 2));
    return first * strip - radius + dice().between(0, strip);
  };
  const float x = offset();
  const float z = offset();
  return object().position() + LocationSpawnSettings::RotateVectorY({x, 0, z}, object().localRotation().euler().y);
}

DataSpawnPoint SpawnPoint::CreateData() const {
  // Radius 4 weighs 16; up to 1, each weighs 1.
  return {this, limitRandomSpawn, radius > 1 ? radius * radius : 1};
}

Vector3 LocationSpawnSettings::RotateVectorY(Vector3 v, float angle) {
  return Rotation::about(kUp, angle) * v;
}
