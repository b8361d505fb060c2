#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"
#include "game/core/names/short_names.h"
#include "game/core/names/tier.h"
#include "game/core/scene_name.h"
#include "game/inventory/items/item_name.h"
#include "quest_runtime/messages.h"

class LocationSpawnSettings;

// Has the location generate more than its own table holds: the enemies, boxes and finds of a quest.
class SpawnerQuestObjects : public Component {
 public:
  struct TierLocationSpawnSettings {
    ::Tier Tier = ::Tier::None;
    Ref<LocationSpawnSettings> locationSpawnSettings;

    FIELDS(Tier, locationSpawnSettings)
  };

  struct SpawnQuestSettings {
    SceneName nameScene = SceneName::_Unknow;
    std::vector<TierLocationSpawnSettings> spawnSettings;  // the first serves every tier that has none

    FIELDS(nameScene, spawnSettings)
  };

  void SpawnObjects();

  void onCreate() override;

  bool spawnOnAwake = false;
  float delay = 0;
  std::vector<SpawnQuestSettings> spawnQuestSettings;

  FIELDS(spawnOnAwake, delay, spawnQuestSettings)
  OPERATIONS(SpawnObjects)
};

// A stampede: a few beasts that run from one side of a place to the other, one after another, again and again.
class QuestObjectPool : public Component {
 public:
  Object& SpawnPoolObject();
  Object* GetPooledObject() const;  // one that is not running

  void onEnable() override { releasing_ = start(release()); }
  void onDisable() override { releasing_.stop(); }
  void onStart() override;

  std::vector<Ref<Object>> pooledObjects;
  Ref<Object> objectToPool;
  Ref<Object> objectPoolContainer;
  int amountToPool = 0;
  std::vector<Ref<Object>> startPoints;
  std::vector<Ref<Object>> finishPoints;

  FIELDS(pooledObjects, objectToPool, objectPoolContainer, amountToPool, startPoints, finishPoints)

 private:
  Routine release();
  void putAtStart(Object& creature) const;

  RoutineHandle releasing_;
};

// Who has declined to be shown around finds a worn weapon in the box of his new home.
class TrainingNeedSpawn : public Component, public QuestRuntime::MessageListener {
 public:
  void Spawn();

  void onEnable() override;
  void onDisable() override { QuestRuntime::unlisten(this); }

  ItemName itemName{};
  std::string box = "Simple Box 1575639080680";  // its unique name

  FIELDS(itemName, box)

 private:
  void OnMessage(const QuestRuntime::Message& message) override;

  bool flagItem = false;  // it has been given
  bool isNew = false;     // the home, and he has declined
  bool isBuilt_ = false;  // its boxes stand
};

// Sends all the enemies of a quest after the survivor, wherever he is.
class StartHunting : public Component {
 public:
  void HuntingAll();

  std::string QuestName;

  FIELDS(QuestName)
  OPERATIONS(HuntingAll)
};
