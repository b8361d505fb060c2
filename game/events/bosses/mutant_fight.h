#pragma once

#include "game/events/bosses/boss_fight.h"

class EnemyCharacterController;
class LazerController;

// The mutant's pen at the large bunker. The door shuts behind whoever has gone in, and a wall of beams takes a part of
// the room from him. There is one mutant: once he is dead, the door stays open.
class Mutant_Bunker01_Fight : public BossFight {
 public:
  void StartFight() override;

  void onStart() override;
  void onAreaExit(Collider& other) override;

  Ref<Object> LazersObject;
  Ref<LazerController> LazerControll;
  Ref<Object> LazerStartObject, LazerStopObject;
  Ref<Object> PlaneTop;  // covers the pen while its door is shut

  FIELDS(LazersObject, LazerControll, LazerStartObject, LazerStopObject, PlaneTop)

 private:
  void SpawnBoss();
  void CompletFight();
  void sendLazersTo(const Object* point);
  Routine travel(Vector3 goal);

  Ref<EnemyCharacterController> bossController;
  RoutineHandle travel_;
  bool shutsBehindHim_ = false;
};
