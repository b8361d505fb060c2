#pragma once

#include <string>

#include "game/core/interaction/trigger_base.h"
#include "game/core/names/short_names.h"

namespace Corvane::Inventory {

// A station at which armour and weapons for close combat are looked over.
class UpgradeTrigger : public Component, public ITriggerCallbacks {
 public:
  std::string uniqueName;

  void ShowWindow();
  void OnTriggerUsed(Player*) override { ShowWindow(); }
  void OnTriggerUnUsed(Player* player) override;

  FIELDS(uniqueName)
  OPERATIONS(ShowWindow)
};

}  // namespace Corvane::Inventory
