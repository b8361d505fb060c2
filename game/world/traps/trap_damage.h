#pragma once

#include "game/characters/base_character_controller.h"
#include "game/core/interaction/hero_area.h"
#include "game/core/interaction/interaction_object.h"

class EnemyCharacterController;

// The area of a trap, and whom it hurts how much. One that is tagged "Sit_trap" spares whoever comes in sneaking.
class TrapZone : public HeroArea {
 public:
  // It hurts nobody any more, not even those who stand in it.
  void disarm();

  void onAreaEnter(Collider& other) override;
  void onAreaExit(Collider& other) override;

  bool applyDamage = false;
  bool DamagePlayer = false;
  int PDamage = 10;
  DamageType PDamageType = DamageType::Hit;
  bool DamageEnemy = false;
  int EDamage = 10;
  DamageType EDamageType = DamageType::Hit;

  FIELDS(applyDamage, DamagePlayer, PDamage, PDamageType, DamageEnemy, EDamage, EDamageType)

 protected:
  // Each runs as long as its victims are inside.
  virtual Routine strikeHero() = 0;
  virtual Routine strikeEnemies() = 0;
  void hurtEnemies();

  void heroEntered() override;
  void heroLeft() override { heroRoutine_.stop(); }

 private:
  std::vector<Ref<EnemyCharacterController>> enemies_;
  RoutineHandle heroRoutine_;
  RoutineHandle enemyRoutine_;
};

// Strikes at once and then at its own pace, while its mechanism has it switched on.
class TrapDamage : public TrapZone {
 public:
  void onCreate() override;

  bool RepitingDamage = true;  // switched on from the start
  float PDamageDelay = 1;
  float EDamageDelay = 1;

  FIELDS(RepitingDamage, PDamageDelay, EDamageDelay)

 protected:
  Routine strikeHero() override;
  Routine strikeEnemies() override;
};

// What an EMP grenade leaves. It burns machines out, and nobody else feels it.
class ElectricPulse : public TrapDamage {
 public:
  void onAreaEnter(Collider& other) override;
};

// Springs, and strikes a moment later. It is set again when its clips lower the flag "Active".
class OneAndTimeTrapDamage : public TrapZone {
 public:
  float PSec = 1;
  float ESec = 1;
  Ref<Object> Marker;  // gives it away

  FIELDS(PSec, ESec, Marker)

 protected:
  Routine strikeHero() override;
  Routine strikeEnemies() override;

 private:
  Routine spring(float delay);
  bool isSprung() const;

  bool hasSprung_ = false;  // for one without clips
};

// Beside the switch that disarms a trap.
class DisableTrapController : public EventOnApplyInteraction {
 public:
  void OnApply() override;

  std::vector<Ref<Object>> TrapEffects;
  Ref<Object> Trap;

  FIELDS(TrapEffects, Trap)
};

// The areas of a blast. These two strike the survivor once; the second one also throws him down.
class CarExplodeDamage : public HeroArea {
 public:
  void onEnable() override;

  int damage = 30;

  FIELDS(damage)

 protected:
  void heroEntered() override;

 private:
  void dieDown() { object().setActive(false); }
};

// A blast that also throws him off his feet.
class KarstCaveExplodeDamage : public CarExplodeDamage {
 protected:
  void heroEntered() override;
};

// Hurts every enemy of the location, as long as anything is in it.
class EnemyExplosionDamage : public Component {
 public:
  void onAreaEnter(Collider&) override { strike(); }
  void onAreaStay(Collider&) override { strike(); }

  int damage = 100;

  FIELDS(damage)

 private:
  void strike() const;
};
