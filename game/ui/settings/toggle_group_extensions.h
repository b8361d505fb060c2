#pragma once

#include "engine/widgets/controls/control.h"

// The toggles that lie under a group's object, hidden ones included.
class ToggleGroupExtensions {
 public:
  static std::vector<Toggle*> GetToggles(const ToggleGroup& grp) {
    return grp.object().findAllBelow<Toggle>(Inactive::Include);
  }
  static int Count(const ToggleGroup& grp) { return static_cast<int>(GetToggles(grp).size()); }
  static Toggle* Get(const ToggleGroup& grp, int index) { return GetToggles(grp).at(static_cast<std::size_t>(index)); }
};
