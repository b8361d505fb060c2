#pragma once

#include <string>
#include <vector>

#include "engine/core/reflection.h"
#include "game/core/names/classification.h"
#include "game/core/saving/save_item.h"

// What the things of a location write about themselves, one JSON text each. `Saved<T>` is one that writes a T.

struct BaseLocationDataSO {
  int ID = 0;
  std::string namePrefab;  // the template that makes it again
  std::string questName;

  FIELDS(ID, namePrefab, questName)
};

// Every record goes on with where the thing stands.
struct PlacedLocationDataSO : BaseLocationDataSO {
  Vector3 position;
  Rotation rotation;

  FIELDS(position, rotation)
  REQUIRED(position)
};

struct Enemy_LocationDataSO : PlacedLocationDataSO {
  float searchRange = 0;  // 0 leaves the enemy's own
  int health = 0;
  int takenDamageFromHit = 0;
  bool questEnemy = false;
  std::vector<Classification> classificationList;
  int showClassificationCount = -1;  // −1 leaves the enemy's own
  std::vector<SaveItem> lootItems;

  FIELDS(searchRange, health, takenDamageFromHit, questEnemy, classificationList, showClassificationCount, lootItems)
  REQUIRED(health, lootItems)
};

struct Box_LocationDataSO : PlacedLocationDataSO {
  bool isLoot = false;
  bool isGenDynamic = false;
  bool firstCheck = false;
  bool canInteract = true;
  bool showMapMarker = false;
  std::vector<SaveItem> itemsList;
  bool notSaveWhenEmpty = false;
  int timeExpired = 0;  // seconds since 1970; 0: never
  std::vector<uint32_t> pockets;

  FIELDS(isLoot, isGenDynamic, firstCheck, canInteract, showMapMarker, itemsList, notSaveWhenEmpty, timeExpired,
         pockets)
  REQUIRED(itemsList)
};

// Trees, ore, doors, places of interest.
struct Resource_LocationDataSO : PlacedLocationDataSO {
  bool canInteract = true;

  FIELDS(canInteract)
};

struct Repair_DataSO : Resource_LocationDataSO {
  bool isRepaired = false;
  int repairOptionsID = 0;
  bool isOptionSelected = false;

  FIELDS(isRepaired, repairOptionsID, isOptionSelected)
};

struct SealedContainer_DataSO : PlacedLocationDataSO {
  bool isSealed = false;
  std::vector<SaveItem> itemsList;

  FIELDS(isSealed, itemsList)
  REQUIRED(isSealed)
};

struct StationaryDevice_DataSO : PlacedLocationDataSO {
  bool isBroken = false;
  int health = 0;

  FIELDS(isBroken, health)
};

// The homes of others, which the survivor raids.

using RaidEmptyObject_DataSO = PlacedLocationDataSO;

struct RaidBuildingObject_DataSO : RaidEmptyObject_DataSO {
  bool isBroken = false;
  std::vector<int> roofNumbers;

  FIELDS(isBroken, roofNumbers)
};

struct RaidBuildingRoofObject_DataSO : RaidEmptyObject_DataSO {
  std::string roofData;

  FIELDS(roofData)
};

struct RaidEnemiesSpawner_DataSO : RaidEmptyObject_DataSO {
  std::vector<std::string> enemiesQueue;

  FIELDS(enemiesQueue)
};

struct RaidNoiseController_DataSO : RaidEmptyObject_DataSO {
  int noise = 0;
  int countActivatedWaves = 0;

  FIELDS(noise, countActivatedWaves)
};

struct RaidBenchObject_DataSO : RaidEmptyObject_DataSO {
  bool isBroken = false;
  std::vector<SaveItem> itemsList;
  bool isChecked = false;

  FIELDS(isBroken, itemsList, isChecked)
  REQUIRED(itemsList)
};

// The people of quests. Followers and decorators keep their records in the tags of their quest.

struct NPC_questSO : PlacedLocationDataSO {
  std::vector<SaveItem> lootItems;
  int itemEqupNum = 0;
  bool isDied = false;
  int movmentState = 0;
  std::string movementTarget;

  FIELDS(lootItems, itemEqupNum, isDied, movmentState, movementTarget)
  REQUIRED(lootItems)
};

struct NPC_follower_questSO : PlacedLocationDataSO {
  std::vector<SaveItem> lootItems;
  int health = 0;
  int weaponID = 0;
  int weaponDurability = 0;
  std::vector<int> weaponInstalledMods;
  int itemEquipNum = 0;
  bool isDied = false;
  int movmentState = 0;
  int followerState = 0;
  int deathState = 0;
  std::string MessageText;  // the last command, with what belongs to it
  std::string MessageParameter;
  std::vector<std::string> PatrolMessagePoints;
  int PatrolMessageStartPoint = 0;
  std::string MoveToMessagePoint;
  bool enabledAsTarget = false;
  int startHealth = 0;
  int patrolCurrentPoint = 0;
  bool exclamationSignVisible = false;
  bool canInteract = true;

  FIELDS(lootItems, health, weaponID, weaponDurability, weaponInstalledMods, itemEquipNum, isDied, movmentState,
         followerState, deathState, MessageText, MessageParameter, PatrolMessagePoints, PatrolMessageStartPoint,
         MoveToMessagePoint, enabledAsTarget, startHealth, patrolCurrentPoint, exclamationSignVisible, canInteract)
};

struct NPC_decorator_questSO : BaseLocationDataSO {
  bool isActive = false;

  FIELDS(isActive)
};
