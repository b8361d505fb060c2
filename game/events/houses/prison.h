#pragma once

#include "game/events/houses/raid_house.h"
#include "quest_runtime/messages.h"

class EnemyCharacterController;

// The prison. A captive wakes in its cell, also after a death, and is one until he has walked out of the gate.
class PrisonLocationBehaviour : public RaidHouse {
 public:
  void OnPlayerLeftTheLocation();

  void onStart() override;
  void onEnable() override;
  void onDisable() override;

  Ref<Object> cell;

  FIELDS(cell)

 protected:
  const char* complaintOfASecond() const override { return "PrisonLocationBehaviour must be a singletion!"; }

 private:
  static int chooseBuilding();
  void lockUp();
};

struct PrisonEnemiesData {
  Ref<Object> CharacterController;  // a template
  Ref<Object> Position;
  float SearchRadius = 0;

  FIELDS(CharacterController, Position, SearchRadius)
};

// The guards of one prison: four on their posts, of whom the first can be talked to, and a fifth who is dead.
// For a bribe the living go off duty.
class PrisonEnemiesSpawnerBehaviour : public Component, public QuestRuntime::MessageListener {
 public:
  void Init(bool isNew);  // or he comes back to guards who were posted before
  void OnMessage(const QuestRuntime::Message& message) override;

  void onFrame() override;

  PrisonEnemiesData FirstSecurity, SecondSecurity, ThirdSecurity, FourthSecurity;
  PrisonEnemiesData DeathSecurity;
  Ref<Object> AGR_Interacting;                   // a template
  Vector3 DeathSecurityStart, DeathSecurityEnd;  // he lies between them
  std::string questID = "Prison";                // that the bribe is told under

  FIELDS(FirstSecurity, SecondSecurity, ThirdSecurity, FourthSecurity, DeathSecurity, AGR_Interacting,
         DeathSecurityStart, DeathSecurityEnd, questID)

 private:
  void post(const PrisonEnemiesData& guard);
  void findThoseOnDuty();
  void layOutTheDead();

  std::vector<Ref<EnemyCharacterController>> guards_;
  Ref<EnemyCharacterController> first_;
  Ref<Object> talk_;
};
