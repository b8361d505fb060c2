#pragma once

#include <vector>

#include "engine/core/object.h"
#include "game/core/names/short_names.h"

namespace Framework::General {

// Who may react to the player just now. A question on the screen keeps everything else waiting: boxes can't be opened,
// and the survivor stands still.
class InputManager {
 public:
  static void LimitUIInputTo(Object& window);
  static void RemoveUIInputLimit(Object& window);
  // Whether an object may react to taps: it always may while nobody has asked for them alone.
  static bool CanReceiveUIInput(const Object& object);

  static void LimitPlayerInputTo(Object& window);
  static void RemovePlayerInputLimit(Object& window);
  static bool CanReceivePlayerInput();
};

}  // namespace Framework::General
