#pragma once

#include <vector>

#include "game/characters/enemies/enemy_movement_controller.h"

class Sound;

// A survivor who comes home at night may not be alone: a bell rings, and somebody is out there until the morning.
class NightGuestsControl : public Component {
 public:
  static bool CalculateChance();  // 2 % for each of his levels, up to a half
  void FindPointForSpawn();
  void SpawnNightGuests(Object& enemy, Vector3 spawnPoint);
  static std::vector<Ref<Object>> FindDoorInBuildings();

  void onFrame() override;

  std::vector<Ref<Object>> typeOfEnemies;  // the first one comes
  std::vector<Ref<Object>> destroyPoints;  // where he leaves
  Ref<Sound> bellSound;
  bool startSpawnBool = false;  // he comes without a draw
  Ref<Object> NightGuestsParent;
  bool morning = true;
  Vector3 spawnPoint;

  FIELDS(typeOfEnemies, destroyPoints, bellSound, startSpawnBool, NightGuestsParent)

 private:
  bool hasBegun_ = false;
};

// The guest hunts the survivor wherever he can get at him, and else prowls about the doors. In the morning, or once the
// survivor is dead, he makes off.
class AdditionalControllerNightGuests : public EnemyMovementController {
 public:
  void HauntPlayer(BaseCharacterController& characterToHunt, float distanceToHunt) override;
  void FindDoor();
  void FindPointForPatrol();
  void MoveToDoor(Vector3 door);
  void Patroling(Vector3 point);
  void ReturnToDeath();

  void onStart() override;
  void onFrame() override;

  bool destroyNG = false;  // sends him away at once

  FIELDS(destroyNG)

 private:
  Ref<NightGuestsControl> ngScript;
  std::vector<Ref<Object>> doors;
  std::size_t doorIndex = 0;
  Vector3 tmpPathToDoor;
  Vector3 patrolPoint;
  bool isPatroling = false;
};
