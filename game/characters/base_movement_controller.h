#pragma once

#include "engine/core/component.h"

// Moves a character through the world, and knows what it is busy with.
class BaseMovementController : public Component {
 public:
  MEMBER_ENUM(CharacterState, Idle, Moving, Sneaking, Interacting, Attacking, Arriving, Dead)

  CharacterState State = CharacterState::Idle;
};
