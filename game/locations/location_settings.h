#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/per_run.h"
#include "game/core/names/transport.h"
#include "game/core/scene_name.h"

class BaseCharacterController;
class InteractionObject;

// Where the survivor arrives while a quest is active.
struct PlayerSpawnPositionData {
  std::string QuestName;
  Ref<Object> PlayerSpawnPosition;
  Ref<Object> PlayerSpawnLookAt;

  FIELDS(QuestName, PlayerSpawnPosition, PlayerSpawnLookAt)
};

// How a vehicle of one level drives in, and where it is parked.
struct LevelTransportSettigns {
  int level = 0;
  Ref<Object> defautSpawnPosition;
  Ref<Object> arriveObstacle;
  Ref<Object> ArriveStartPosition;
  Ref<Object> ArriveEndPosition;
  float ArriveDriveTime = 2;
  float ArriveWalkTime = 8;

  FIELDS(level, defautSpawnPosition, arriveObstacle, ArriveStartPosition, ArriveEndPosition, ArriveDriveTime,
         ArriveWalkTime)
};

struct TransportSettigns {
  Transport TransportType = Transport::None;
  Ref<Object> defautSpawnPosition;
  Ref<Object> defaultArriveObstacle;
  std::vector<LevelTransportSettigns> levelTransportSettigns;

  FIELDS(TransportType, defautSpawnPosition, defaultArriveObstacle, levelTransportSettigns)
};

// What a playable scene knows of itself: where the survivor arrives, and who and what is there. There is none between
// scenes. It stands first in its scene, so that the others find it when they are created.
class LocationSettings : public Component {
 public:
  static inline PerRun<Ref<LocationSettings>> Instance;

  // Puts the survivor where he arrives, and opens the exits a moment later.
  void PlayerChangePosition(bool isExitinigBunkerOption);
  static void MovePlayerToGivenPosition(const Object& spawnPositionTransform, const Object* lookAtTransform);
  const PlayerSpawnPositionData* GetPlayerQuestSpawnPositionDataIfExist() const;
  void TestOfInteraction();  // logs which things he can reach

  bool CanArrive = false;  // by vehicle
  Ref<Object> PlayerSpawnPosition;
  Ref<Object> PlayerSpawnLookAt;
  std::vector<PlayerSpawnPositionData> QuestSpawnPositions;
  Ref<Object> BunkerEnterPosition;  // where he comes out of a scene below this one
  bool FixBunkerEnter = false;      // then, too, he stands at the usual place
  Ref<Object> ReanimatePosition;
  int EnemyArmorChange = 0;
  SceneName sceneName = SceneName::_Unknow;
  std::vector<TransportSettigns> TransportTypes;

  // Their members join and leave by themselves.
  std::vector<Ref<BaseCharacterController>> EnemyBaseControllers;
  std::vector<Ref<BaseCharacterController>> AlliesBaseControllers;  // whom enemies attack besides the survivor
  std::vector<Ref<InteractionObject>> Interactables;

  void onCreate() override;
  void onStart() override;

  FIELDS(CanArrive, PlayerSpawnPosition, PlayerSpawnLookAt, QuestSpawnPositions, BunkerEnterPosition, FixBunkerEnter,
         ReanimatePosition, EnemyArmorChange, sceneName, TransportTypes)
  OPERATIONS(TestOfInteraction)

 private:
  void placeHero(bool isExitinigBunkerOption);
  Routine openExits();
};
