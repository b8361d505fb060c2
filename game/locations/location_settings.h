#pragma once

#include <vector>

#include "engine/core/component.h"
#include "engine/core/per_run.h"
#include "game/characters/base_character_controller.h"

class InteractionObject;

// What a playable scene knows of itself. There is none outside of them.
class LocationSettings : public Component {
 public:
  static inline PerRun<Ref<LocationSettings>> Instance;

  std::vector<Ref<BaseCharacterController>> EnemyBaseControllers;  // those who live here
  std::vector<Ref<InteractionObject>> Interactables;               // what the survivor can use
};
