#pragma once

#include "game/core/interaction/trigger_base.h"

namespace Corvane::Inventory {

// The table at which parts are put on weapons.
class ModificationTableTrigger : public Component, public Framework::General::ITriggerCallbacks {
 public:
  void ShowWindow();
  void OnTriggerUsed(Framework::General::Player*) override { ShowWindow(); }
  void OnTriggerUnUsed(Framework::General::Player* player) override;

  OPERATIONS(ShowWindow)
};

}  // namespace Corvane::Inventory
