#pragma once

#include <vector>

#include "engine/core/component.h"

// The mail by which rewards reach the survivor.
class StoreMailBox : public Component {
 public:
  // `modifications` are the numbers of those on a weapon.
  virtual void NewMailItem(int item, int number, bool saveStore, const std::vector<int>& modifications) = 0;
  virtual void UpdateMailInfo() = 0;
};
