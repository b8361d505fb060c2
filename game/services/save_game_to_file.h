#pragma once

#include "engine/core/component.h"

// Writes a copy of the saved game into the data folder, in the form in which the cloud keeps it.
class SaveGameToFile : public Component {
 public:
  static constexpr const char* fileName = "game.sav";

  void Save();

  OPERATIONS(Save)
};
