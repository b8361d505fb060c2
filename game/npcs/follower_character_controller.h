#pragma once

#include "game/characters/loot_character_controller.h"

// Somebody who goes with the survivor and fights beside him.
class FollowerCharacterController : public LootCharacterController {
 public:
  bool EnabledAsTarget = false;  // enemies go for him, too
};
