#pragma once

#include "engine/core/per_run.h"
#include "game/characters/base_character_controller.h"

class Particles;
class Sound;

// A gun tower that rises from its pad and sends rockets to where the survivor stands; he sees the marks and has to
// keep moving. The saved game remembers whether he has met it, and whether he has won.
class TurretBossCharacterController : public BaseCharacterController {
 public:
  enum class Encounter { NotMet, InBattle, Destroyed };
  enum Attack { kHoldFire, kRocket, kTwoRockets, kSalvo, kLine, kGun, kAttacks };

  static inline PerRun<Ref<TurretBossCharacterController>> Instance;

  std::string Name() const override;
  std::string GetLocalizationNameKey() const override { return termOfNpc(LocalizationNameKey); }
  void SetStartHealth() override { Health = StartHealth; }
  int TakeDamage(int clearDamage, DamageType tDamage, bool playSound, bool isPlayerHit, float headshotChance) override;
  void Die() override;

  // The steps of its entrance.
  void OpenTurretBase();
  void ShowTurret();
  void PreWarmBossBattle();
  void StartBossBattle();

  // Its clips call these.
  void RocketLaunchL() { launch(true, false); }
  void RocketLaunchR() { launch(false, true); }
  void MassiveLaunch() { launch(true, true); }
  void DoubleShoot() { launch(false, false); }
  void GunShoot() { play(GunShootSound); }

  void onStart() override;
  void onFrame() override;

  std::string UniqName = "CKS_Turret_Encounter";  // its key in the saved game
  std::string LocalizationNameKey = "TurretBoss";
  Ref<Animator> TurretPadAnimator;
  Ref<Animator> TurretAnimator;
  int SecondStageHealthTreshold = 300;  // below it the left reactor bursts,
  int ThirdStageHealthTreshold = 200;   // and then the right one
  int Armor = 0;
  Ref<Particles> DeathParticles, LeftReactorDead, RightReactorDead;
  Ref<Object> DamageAreaPrefab;
  float NoShootAttackWeight = 5;
  float OneShootAttackWeight = 10;
  float TwoShootsAttackWeight = 20;
  float FourShootsAttackWeight = 20;
  float LineShootAttackWeight = 15;
  float GunShootAttackWeight = 5;
  float AfterShootMultiplayer = 0.5f;  // on the weight of the last attack
  Ref<Particles> LeftRocket, RightRocket;
  Ref<Sound> RocketShootSound, GunShootSound;
  Ref<Object> Loot;
  bool holdsFire = false;  // while he can only watch it

  FIELDS(UniqName, LocalizationNameKey, TurretPadAnimator, TurretAnimator, SecondStageHealthTreshold,
         ThirdStageHealthTreshold, Armor, DeathParticles, LeftReactorDead, RightReactorDead, DamageAreaPrefab,
         NoShootAttackWeight, OneShootAttackWeight, TwoShootsAttackWeight, FourShootsAttackWeight,
         LineShootAttackWeight, GunShootAttackWeight, AfterShootMultiplayer, LeftRocket, RightRocket, RocketShootSound,
         GunShootSound, Loot)
  OPERATIONS(OpenTurretBase, ShowTurret, PreWarmBossBattle, StartBossBattle)

 private:
  void fight(float firstDelay);
  void setEncounter(Encounter state);
  Attack chooseAttack() const;
  Routine perform(Attack attack);
  void launch(bool left, bool right);
  void play(Sound* sound);

  Encounter encounterState = Encounter::NotMet;
  int stage = 1;
  Attack lastAttack_ = kAttacks;
  RoutineHandle currentAttack;
  float attackDelay = 0;
  float waited_ = 0;
  float rocketSpacing_ = 0.8f;  // once it has fired a salvo, it keeps that pace
};

// On the tower's own figure: hands the calls of its clips up to the boss.
class TurretBossEventTransfer : public Component {
 public:
  void RocketLaunchL() { TurretBoss->RocketLaunchL(); }
  void RocketLaunchR() { TurretBoss->RocketLaunchR(); }
  void MassiveLaunch() { TurretBoss->MassiveLaunch(); }
  void DoubleShoot() { TurretBoss->DoubleShoot(); }
  void Shoot() { TurretBoss->GunShoot(); }

  void onCreate() override;

  Ref<TurretBossCharacterController> TurretBoss;  // left out: the one above

  FIELDS(TurretBoss)
  OPERATIONS(RocketLaunchL, RocketLaunchR, MassiveLaunch, DoubleShoot, Shoot)
};
