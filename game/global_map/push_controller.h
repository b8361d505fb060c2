#pragma once

#include "engine/core/component.h"
#include "game/core/not_built.h"

// Calls the player back to the game while it is closed.
class PushController : public Component {
 public:
  static void Notification_SaltWitch(int) { notBuilt("PushController::Notification_SaltWitch"); }
};
