#pragma once

#include "engine/core/component.h"

// A developer's buttons: the raiders' tasks and the town begin anew.
class ClearQuestsRaidersBtn : public Component {
 public:
  void Clear();
  void ClearTaun_City();

  OPERATIONS(Clear, ClearTaun_City)
};
