#pragma once

#include <memory>
#include <vector>

#include "engine/core/component.h"

class Agent;
struct BuildingItem;

// Leads a tornado from point to point, with small detours, until it is sent to the place where it dies down.
class TornadoMovement : public Component {
 public:
  void GoToDiePoint();

  void onStart() override;
  void onFrame() override;

  Ref<Object> spawnPoint, diePoint;
  std::vector<Ref<Object>> tornadoPoints;  // at least three
  float deltaMoveTime = 3;                 // the longest pause between detours
  float timeToChangeNextPoint = 15;
  Ref<Object> funnel;  // which spins

  FIELDS(spawnPoint, diePoint, tornadoPoints, deltaMoveTime, timeToChangeNextPoint, funnel)

 private:
  void takeNextPoint();
  void tryDetour();
  bool isNear(Vector3 place, float squaredDistance) const;

  Ref<Agent> agent;
  Ref<Object> currentPoint, prevPoint, nextPonit;
  Vector3 rndDestination;
  float timer = 0;  // since the last point
  float rndMoveTimer = 0;
  bool isMovingToRnd = false;
  bool isNeedToDie = false;
};

// A tornado: once a second it hurts the survivor, the enemies and the buildings in its area.
class TornadoController : public Component {
 public:
  void onStart() override;
  void onFrame() override;
  void onAreaEnter(Collider& other) override;
  void onAreaExit(Collider& other) override;

  float lifeTime = 5;  // minutes; in the last one it leaves
  int damageToPlayer = 10, damageToEnemy = 10, damageToBuilding = 10;

  FIELDS(lifeTime, damageToPlayer, damageToEnemy, damageToBuilding)

 private:
  // Those of one kind who are inside. Their second runs only while somebody is.
  struct Caught {
    bool isDue();

    std::vector<Ref<Object>> objects;
    float waited = 0;
  };

  Caught* kindOf(const Object& object);
  void damageBuildings();

  Caught hero_, enemyObjects, buildingItems;
};
