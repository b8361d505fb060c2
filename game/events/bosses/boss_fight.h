#pragma once

#include "engine/core/component.h"

// A fight that is staged behind a door: the door on the same object starts it when the survivor opens it.
class BossFight : public Component {
 public:
  virtual void StartFight() {}

  Ref<Object> BossSpawnPoint;
  Ref<Object> BossObject;  // a template

  FIELDS(BossSpawnPoint, BossObject)
  OPERATIONS(StartFight)
};
