#pragma once

#include <string>

#include "game/core/interaction/trigger_base.h"

namespace Corvane::Inventory {

// A station at which armour and weapons for close combat are looked over.
class UpgradeTrigger : public Component, public Framework::General::ITriggerCallbacks {
 public:
  std::string uniqueName;

  void ShowWindow();
  void OnTriggerUsed(Framework::General::Player*) override { ShowWindow(); }
  void OnTriggerUnUsed(Framework::General::Player* player) override;

  FIELDS(uniqueName)
  OPERATIONS(ShowWindow)
};

}  // namespace Corvane::Inventory
