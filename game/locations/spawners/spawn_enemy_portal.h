#pragma once

#include <vector>

#include "engine/core/component.h"
#include "game/locations/spawners/spawn_settings.h"

class Light;
class Particles;
class SoundSource;

// An area that, once the survivor has walked into it, brings enemies or other things into the scene, one after the
// other, with or without a ring of light and smoke.
class SpawnEnemyPortal : public Component {
 public:
  Routine SpawningByTrigger();
  void Spawn(const SpawnSettings& spawnSettings, Vector3 spawnPosition);
  // Looks for a free spot around the portal, and answers how often it had to try again.
  int WhenRadiusNotZero(const SpawnSettings& enemy, Vector3& spawnPosition) const;
  bool CheckEmptySpawnPoint(Vector3 point) const;
  void TeleporEffect();
  void ClearKey();

  void onCreate() override;
  void onAreaEnter(Collider& other) override;

  int spawnEnemySum = 0;  // of each entry, and never more than an entry has kinds
  float spawnDelay = 10;
  bool isTeleportSpawn = false;
  float rangeTriggerActivate = 0;  // seconds until it works again
  Ref<Object> LookAt;              // none: the survivor
  Ref<SoundSource> sound;          // the show takes as long as its sound
  Ref<Particles> portalRing;
  Ref<Object> parentTeleportSmokeEffect;
  Ref<Light> lightEffect;
  float minIntensity = 0;
  float maxIntensity = 0;
  std::vector<SpawnSettingsDifficulty> spawnSettingsDifficultyArray;
  float spawnDistance = 3;  // the square of the room that a spot needs

  FIELDS(spawnEnemySum, spawnDelay, isTeleportSpawn, rangeTriggerActivate, LookAt, sound, portalRing,
         parentTeleportSmokeEffect, lightEffect, minIntensity, maxIntensity, spawnSettingsDifficultyArray,
         spawnDistance)
  OPERATIONS(TeleporEffect, ClearKey)

 private:
  float showSeconds() const;
  void SetDurationPortalEffect();
  Routine LerpLightRepeat();
  Routine LerpLight(float toIntensity, float duration);

  double lastSponTime = 0;
  std::vector<Ref<Particles>> teleportSmokeEffect;
};
