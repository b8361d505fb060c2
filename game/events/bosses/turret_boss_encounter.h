#pragma once

#include "engine/core/component.h"

class TurretBossCharacterController;

// The area in which the survivor wakes the gun tower: its pad opens, it rises, and the battle begins.
class TurretBossEncounter : public Component {
 public:
  void onCreate() override;
  void onAreaEnter(Collider& other) override;

  Ref<TurretBossCharacterController> Boss;  // left out: the one of this scene
  bool StartBattle = false;                 // else it sleeps until the story lets it wake
  bool hasShow = true;                      // the camera goes over to watch, and the HUD is gone meanwhile
  float secondsToRise = 6;

  FIELDS(Boss, StartBattle, hasShow, secondsToRise)

 private:
  Routine BattleEncounter();
  void watchTheTower(bool watches) const;

  bool BossDead = false;
  bool wasShown_ = false;
};
