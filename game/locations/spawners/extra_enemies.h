#pragma once

#include <vector>

#include "engine/core/component.h"
#include "game/locations/spawners/spawn_settings.h"

class Animator;
class BaseCharacterController;
class LocationSpawnSettings;
namespace QuestRuntime {
class Quest;
}

// Enemies that a location has beside those of its spawn table.

// Sends one hostile survivor into the location after a while, as far from the player as it can. It holds him back for
// some time after one of his kind has killed the player.
class BotSpawn : public Component {
 public:
  void Spawn(int indexBot);
  void OnDeathBot(BaseCharacterController* controller);

  void onStart() override;
  void onFrame() override;

  std::vector<BotPrefab> BotPrefabsArray;  // the last that fits is taken
  float probabilitySpawn = 1;

  FIELDS(BotPrefabsArray, probabilitySpawn)

 private:
  bool isHeldBack() const;

  DifficultyType difficulty = DifficultyType::Medium;
  int indexBot = -1;
  float timer = 0;
  bool spawned = false;
};

// Keeps an enemy lying like a corpse until the survivor walks into its area.
class EnemyStandUpController : public Component {
 public:
  void OnStand();  // the clip calls it when he is on his feet
  void DestroyOnInitialization();

  void onStart() override;
  void onFrame() override;
  void onAreaEnter(Collider& other) override;

  Ref<Animator> StandUpAnimator;  // the enemy lies below it

  FIELDS(StandUpAnimator)
  OPERATIONS(OnStand)

 private:
  void wake(bool awake);

  Ref<BaseCharacterController> controller;
  bool used = false;
};

// A new arena gets more enemies by the survivor's level, unless one of the shepherd's quests runs.
class ArenaMinibossSpawner : public Component {
 public:
  void onStart() override;

  Ref<LocationSpawnSettings> settingsTierT1, settingsTierT2, settingsTierT3, settingsTierT4, settingsTierT5;
  std::vector<Ref<QuestRuntime::Quest>> questsShepherd;

  FIELDS(settingsTierT1, settingsTierT2, settingsTierT3, settingsTierT4, settingsTierT5, questsShepherd)
};

// The same for the outposts, unless one of their events runs.
class GraLocationSpawner : public Component {
 public:
  void onStart() override;

  std::vector<Ref<QuestRuntime::Quest>> events;

  FIELDS(events)
};

// Its enemy goes for the survivor soon after it has come, and is not there on the next visit.
class HomesEnemyAggressiveHelper : public Component {
 public:
  void onStart() override;

 private:
  void turnLoose();
};
