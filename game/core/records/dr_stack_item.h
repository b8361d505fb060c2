#pragma once

#include "engine/core/reflection.h"

namespace DailyRewardSystem {

// One reward: an item and how many of it.
struct DR_StackItem {
  int idItem = 0;
  int count = 0;

  FIELDS(idItem, count)
};

}  // namespace DailyRewardSystem
