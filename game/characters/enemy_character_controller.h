#pragma once

#include "game/characters/base_character_controller.h"

// Whoever hunts the survivor.
class EnemyCharacterController : public BaseCharacterController {};
