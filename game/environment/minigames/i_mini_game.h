#pragma once

#include <string>

#include "engine/core/event.h"

// A puzzle that opens in the middle of play: a safe's dial, a lock, a torn note.
class IMiniGame {
 public:
  virtual ~IMiniGame() = default;

  // Each game says what the text means to it.
  virtual void StartMiniGame(const std::string& paramaeter) = 0;
  virtual void WinMiniGame() = 0;
  virtual void LoseMiniGame() = 0;

  Event<bool> OnMiniGameCompleted;  // whether the player has won
};
