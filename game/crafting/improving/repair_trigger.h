#pragma once

#include <string>

#include "engine/core/enumeration.h"
#include "game/core/interaction/trigger_base.h"
#include "game/core/names/short_names.h"

namespace Corvane::Inventory {

// The recipes for broken things of the world, by the numbers of their blueprints.
ENUM(RepairOptions, Set1 = 11001, Set2, Set3, Set4, Set5, Set6, Set7, Set8, Set9, Set10, Set11, Set12, Set13, Set14,
     Set15, Set16, Set17, Set18)

// A broken thing of the world that is mended by handing over what its recipe asks for: a door, a bench, a device that
// a quest needs.
class RepairTrigger : public Component, public ITriggerCallbacks {
 public:
  std::string uniqueName;  // some show the words of their quest
  RepairOptions repairOptions = RepairOptions::Set1;
  std::string icon;
  std::string questID;  // that waits for the repair, if any does

  void Show();
  void OnTriggerUsed(Player*) override { Show(); }
  void OnTriggerUnUsed(Player* player) override;

  FIELDS(uniqueName, repairOptions, icon, questID)
  OPERATIONS(Show)
};

}  // namespace Corvane::Inventory
