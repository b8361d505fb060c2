#pragma once

#include <optional>
#include <string>

#include "engine/core/per_run.h"
#include "game/characters/loot_character_controller.h"
#include "game/core/names/tier.h"

class DismemberEnemyController;
class EnemyAudioController;
class EnemyMovementController;
class Particles;
class WeaponController;
struct Enemy_LocationDataSO;

// Whoever hunts the survivor: the dead, beasts, raiders. This half strikes when a clip says so, takes blows, dies and
// is saved with the location; the `EnemyMovementController` beside it decides what to do.
class EnemyCharacterController : public Saved<Enemy_LocationDataSO, LootCharacterController> {
 public:
  static inline PerRun<Event<EnemyCharacterController&>> AnyDied;

  std::string Name() const override;  // with his level
  std::string GetLocalizationNameKey() const override { return termOfNpc(LocalizationNameKey); }
  static std::string ConvertHeroLvlInEnemyLvl(int heroLvl);
  static std::string ConvertTierInLvl(Tier tier);

  void SetStartHealth() override { SetHealth(StartHealth); }
  int TakeDamage(int clearDamage, DamageType tDamage, bool playSound, bool isPlayerHit, float headshotChance) override;
  void DismemberEnemy(DamageType typeDamage, int damage);
  void Die() override;
  void ActivateHowLootContainer() override;
  // Tells the quests of his death, a moment after it.
  void SendMessage();

  // Clips call these.
  void Hit() override;
  void HitD();              // the same without his weapon
  virtual void ForceHit();  // the blow that throws the survivor down
  void JumpLanded();
  void IdleCompleted();

  void Save() override;

  void onCreate() override;
  void onStart() override;

  std::string LocalizationNameKey;  // quests know him by it, too
  bool showLevelOfDanger = false;
  Tier EnemyTier = Tier::T1;
  std::string EnemyLevel;
  int HitDamage = 0;
  float HitAttackSpeed = 1;
  int Armor = 0;  // percent
  int Experience = 10;
  int MovingPatternsCount = 1;
  int IdlesCount = 1;
  int OverridedIdleNum = 0;
  Ref<Object> DetectedIconPoint;
  bool QuestEnemy = false;
  std::string QuestName;
  bool isDie = false;

  Ref<EnemyMovementController> movementController;  // none for one who stays where he is
  Ref<EnemyAudioController> enemyAudioController;
  Ref<DismemberEnemyController> dismemberController;
  Ref<WeaponController> weaponController;

  FIELDS(LocalizationNameKey, showLevelOfDanger, EnemyTier, HitDamage, HitAttackSpeed, Armor, Experience,
         MovingPatternsCount, IdlesCount, OverridedIdleNum, DetectedIconPoint, QuestEnemy, QuestName)
  OPERATIONS(HitD, ForceHit, JumpLanded, IdleCompleted, SendMessage)

 protected:
  static constexpr float kLongBlowReach = 1.75f;  // beyond that of his common blow

  // Blood, flash and stagger.
  void bleed(DamageType type);
  // The one he hunts, if both are alive.
  BaseCharacterController* victim();
  // What every enemy's death begins with. False for one who is dead already.
  bool beginDeath();
  void stopBeingThrownAt();
  // The living are saved at the place they came from, the dead where they lie, for as long as they have anything.
  void write(Enemy_LocationDataSO& record) const override;
  void read(const Enemy_LocationDataSO& record) override;

 private:
  void makeBloodEffect();

  Ref<Particles> bloodEffect;
  DamageType lastDamageType = DamageType::None;
};
