#pragma once

#include <optional>

#include "game/characters/enemies/enemy_character_controller.h"
#include "game/characters/enemies/enemy_movement_controller.h"

class BuildingItemController;
class ZombieWaveControl;

// The legs of one of the horde. He walks straight across the land, beats on whatever was built in his way until it or
// he is done for, and turns aside only for the survivor.
class AdditionalControllerZombieWave : public EnemyMovementController {
 public:
  void march(ZombieWaveControl& wave, Vector3 through);

  void onStart() override;
  void onFrame() override;
  void onAreaEnter(Collider& other) override;
  void onAreaExit(Collider& other) override;

  bool isPlayer = false;  // the survivor is within his reach

 private:
  bool hasGotThrough() const;
  void DestroyEnemies();
  BuildingItemController* obstacle();
  void MovingZombies(Vector3 target);
  bool headFor(Vector3 target);
  void CollideWithWall(BuildingItemController& piece);
  void HitOnWall(BuildingItemController& piece);

  Ref<ZombieWaveControl> zmbScript;
  std::optional<Vector3> through_;  // a place in the base, until he has been there
  std::vector<Ref<BuildingItemController>> touched_;
  double nextLookAt_ = 0;  // for his way
  double tiredAt_ = 0;
  double nextBlowAt_ = 0;
};

// His other half. The blows that he swings at a wall don't hurt the survivor behind it.
class InheritorCharController : public EnemyCharacterController {
 public:
  void Hit() override;
};
