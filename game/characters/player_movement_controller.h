#pragma once

#include "game/characters/base_movement_controller.h"

// Walks the survivor where the player sends him.
class PlayerMovementController : public BaseMovementController {};
