#pragma once

#include "game/core/interaction/hero_area.h"

class Particles;

// What is dangerous without anybody having meant it to be.

// Hurts the survivor when he steps in, and then at a steady pace while he stays.
class Hazard : public HeroArea {
 public:
  void onDisable() override;

  int Damage = 6;

  FIELDS(Damage)

 protected:
  virtual Routine harm() = 0;
  void heroEntered() override;
  void heroLeft() override { harm_.stop(); }

 private:
  RoutineHandle harm_;
};

// Live wires. Whom they have killed, they leave alone until he steps in again.
class ElectricDamage : public Hazard {
 public:
  float hitDamageFrequency = 1;  // seconds between two shocks

  FIELDS(hitDamageFrequency)

 protected:
  Routine harm() override;
};

// Poisonous smoke: it hurts with every breath.
class SmokeDamage : public Hazard {
 public:
  void onCreate() override;

 protected:
  Routine harm() override;
};

// The same, but only while the vent on its object puffs.
class SmokeHarm : public SmokeDamage {
 public:
  float damageTimePeriod = 1;

  FIELDS(damageTimePeriod)

 protected:
  Routine harm() override;
};

// A vent that puffs now and then while the survivor is near.
class SmokeEmissionTrigger : public HeroArea {
 public:
  bool isShow = false;

 protected:
  void heroEntered() override;

 private:
  Routine puff();

  RoutineHandle puffing_;
};

// A pipe with several leaks, which puff in turn while he is near. Each has its own zone.
class SmokePipeEffect : public HeroArea {
 public:
  std::vector<Ref<Particles>> smokeList;

  FIELDS(smokeList)

 protected:
  void heroEntered() override;
  void heroLeft() override;

 private:
  Routine puffInTurn();
  void setPuffing(Particles* leak, bool puffing);

  RoutineHandle puffing_;
};

// Leaks that a clip or a quest opens and shuts all at once.
class SmokeTrigger : public Component {
 public:
  void ShowSmoke() { setSmoking(true); }
  void StopSmoke() { setSmoking(false); }

  std::vector<Ref<Particles>> smokeList;

  FIELDS(smokeList)
  OPERATIONS(ShowSmoke, StopSmoke)

 private:
  void setSmoking(bool smoking);
};

// Sharpened stakes, for enemies to run into.
class StakesDamage : public Component {
 public:
  void ApplayDamage();  // to the survivor

  void onAreaEnter(Collider& other) override;

  int Damage = 10;

  FIELDS(Damage)
  OPERATIONS(ApplayDamage)
};

// Sparks that jump from the cables in the rooms below its object.
class BreakWiringInLocation : public Component {
 public:
  void onCreate() override;

  float minTimeCreateNewBlink = 1;
  float maxTimeCreateNewBlink = 1;
  float minTimeBlink = 0.5f;
  float maxTimeBlink = 1;
  std::string roomNameContains = "room";
  std::string cableNameContains = "Cable";
  Ref<Object> lightningWiringPrefab;

  FIELDS(minTimeCreateNewBlink, maxTimeCreateNewBlink, minTimeBlink, maxTimeBlink, roomNameContains, cableNameContains,
         lightningWiringPrefab)

 private:
  Routine spark();

  std::vector<Ref<Object>> cables;
};

// Takes its object away when its time is up.
class DeleteOnTime : public Component {
 public:
  void StartDelete(float timeOfLife);

  OPERATIONS(StartDelete)
};
