#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"

class Animator;
class BaseCharacterController;

namespace Arena {

// A platform in the floor of the ring that brings up a turret or a crate. Its clips say when it has arrived. What is
// below the floor takes no part in the fight.
class Elevator : public Component {
 public:
  MEMBER_ENUM(ElevatorState, unknown, isUp, movingUp, movingDown, isDown)

  void Spawn(const std::string& prefabPath) { start(SpawnAndLiftUp(prefabPath)); }  // it stays down meanwhile
  void LiftUp();  // with nothing on it, or a wreck, it sinks instead
  void LiftDown();
  void Clear();
  void OnEnemyDead(BaseCharacterController*) { LiftDown(); }

  void LiftIsUp();
  void LiftIsDown();

  void onCreate() override;

  ElevatorState state = ElevatorState::isDown;
  Ref<Object> pointSpawn;
  Ref<Object> spawnedObject;

  FIELDS(pointSpawn)
  OPERATIONS(LiftIsUp, LiftIsDown)

 private:
  Routine SpawnAndLiftUp(std::string prefabPath);
  void prepareLoad();
  void setInPlay(bool inPlay);

  Ref<Animator> animator;
  float rangeOfGun_ = 0;
};

// All lifts of a ring. Each takes one load in a stage; what comes beyond that is dropped.
class ElevatorsController : public Component {
 public:
  void LiftDownAll();
  void LiftUpAll();
  void Clear();
  void SpawnTurret(const std::string& prefabPath);

  std::vector<Ref<Elevator>> elevatorsList;

  FIELDS(elevatorsList)

 private:
  std::size_t elevatorIndexCurrent = 0;
};

}  // namespace Arena
