#pragma once

#include <string>

#include "engine/core/component.h"

// A torn note that has to be put together again.
class PuzzlesGameplay : public Component {
 public:
  virtual void StartMiniGame(const std::string& paramaeter) = 0;  // "True" where it is together already

  int AddItemID = -1;  // what the player gets for it
  int RemoveItemID = -1;
};
