#pragma once

#include "engine/core/component.h"
#include "game/environment/i_mini_game.h"

// A torn note that has to be put together again. It is started with "True" where it is together already.
class PuzzlesGameplay : public Component, public IMiniGame {
 public:
  int AddItemID = -1;  // what the player gets for it
  int RemoveItemID = -1;
};
