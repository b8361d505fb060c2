#pragma once

#include <vector>

#include "engine/core/component.h"

class Label;
class SoundSource;

// The horde at home. When the day that it needs across the older map is over, it comes in at one side of the land and
// marches through the base to the other. It is not saved: whoever leaves meanwhile meets all of it again.
class ZombieWaveControl : public Component {
 public:
  MEMBER_ENUM(StateOfWave, Approaching, Began)

  void DestroyAllZombies();
  void ClearListEnemies(const Object& deadEnemy);  // he has fallen, or has got through

  void onStart() override { start(watch()); }
  void onFrame() override;

  std::vector<Ref<Object>> typeOfEnemies;  // drawn evenly
  int countZombiesForSpawn = 0;
  std::vector<Ref<Object>> spawnerPoints;  // round the land, so that each has its opposite
  Ref<Object> ZombiesWaveParent;
  Ref<SoundSource> screamZombies;
  Ref<Object> plate;               // during its last hour, and while it is there
  Ref<Label> news;                 // how long it still needs, or how many there are left
  bool startSpawnZombies = false;  // a developer need not wait for the day

  StateOfWave state = StateOfWave::Approaching;
  std::vector<Ref<Object>> spawnedEnemies;
  Vector3 tmpPointDirection;  // where they leave

  FIELDS(typeOfEnemies, countZombiesForSpawn, spawnerPoints, ZombiesWaveParent, screamZombies, plate, news,
         startSpawnZombies, state)
  OPERATIONS(DestroyAllZombies)

 private:
  Routine watch();
  void CalculateSpawnEnemies();
  std::size_t FindPointForSpawn(const std::vector<Vector3>& base) const;
  Object& SpawnZombies(Object& objectSpawn, const Object& point);
  void end(bool hasKilled);
  void showNews();
};
