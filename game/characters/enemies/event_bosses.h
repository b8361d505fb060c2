#pragma once

#include "engine/core/dictionary.h"
#include "game/characters/enemies/enemy_character_controller.h"
#include "game/characters/enemies/enemy_movement_controller.h"
#include "game/inventory/items/item_name.h"

// Dances on the spot at Halloween and hardly feels a blow. He dies once in a game, and leaves gifts in the mail.
class HalloweenDancerCharacterController : public EnemyCharacterController {
 public:
  int TakeDamage(int clearDamage, DamageType tDamage, bool playSound, bool isPlayerHit, float headshotChance) override;
  void Die() override;

  void onStart() override;

  Dictionary<ItemName, int> gifts;

  FIELDS(gifts)
};

// He never comes for anybody, but lashes out at who is near.
class HalloweenDancerMovementController : public EnemyMovementController {
 public:
  void HauntPlayer(BaseCharacterController& characterToHunt, float distanceToHunt) override;
};

// The island's boss. Nothing really hurts him unless he stands in the cloud of a devil's brew, which slows him too. He
// rots by turns and strikes harder then, calls for help three times, and heals while the survivor is away.
class IslandKadavrBossController : public EnemyCharacterController {
 public:
  int TakeDamage(int clearDamage, DamageType tDamage, bool playSound, bool isPlayerHit, float headshotChance) override;
  void Die() override;
  void OnDevilsBrewEffectEnd();
  void StartNewWaveSpawnTrigger();

  // Clips call these.
  void Hit() override { blow(false); }
  void ForceHit() override { blow(true); }
  void StopNewWaveSpawn();
  void SpawnNextEnemy();

  void onStart() override;
  void onAreaEnter(Collider& other) override;

  bool vulnerability = false;
  float HealthRecoveryRatePerMinute = 0.5f;  // percent
  Ref<Particles> RottingParticles;           // without them he does not rot
  int RottingBonusDamage = 20;
  Ref<Object> DevilsBrewEffect;
  int DevilsBrewDamage = 60;
  std::string pathNextEnemyAfterDeath;  // of the template of what crawls out of him

  FIELDS(vulnerability, HealthRecoveryRatePerMinute, RottingParticles, RottingBonusDamage, DevilsBrewEffect,
         DevilsBrewDamage, pathNextEnemyAfterDeath)
  OPERATIONS(StopNewWaveSpawn, SpawnNextEnemy)

 protected:
  void read(const Enemy_LocationDataSO& record) override;

 private:
  Routine rot();
  void blow(bool knocksOver);
  void setPoisoned(bool poisoned);
  void callForHelpIfDue();
  void noteLeaving();
  void regain();

  int toxicCloudCount = 0;
  int wavesCalled_ = 0;
  bool isRotting = false;
};
