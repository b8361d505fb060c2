#pragma once

#include "engine/core/component.h"

// Shows the cargo ship as far as its repair has come, and remembers that stage.
class CargoShipRepairQuestHelper : public Component {
 public:
  virtual void SetSaveInfo(int stage) = 0;
};
