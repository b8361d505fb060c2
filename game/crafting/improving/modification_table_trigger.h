#pragma once

#include "game/core/interaction/trigger_base.h"
#include "game/core/names/short_names.h"

namespace Corvane::Inventory {

// The table at which parts are put on weapons.
class ModificationTableTrigger : public Component, public ITriggerCallbacks {
 public:
  void ShowWindow();
  void OnTriggerUsed(Player*) override { ShowWindow(); }
  void OnTriggerUnUsed(Player* player) override;

  OPERATIONS(ShowWindow)
};

}  // namespace Corvane::Inventory
