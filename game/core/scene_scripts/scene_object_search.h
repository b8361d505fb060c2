#pragma once

#include "engine/core/scene.h"

// Finds components in the active scene alone, hidden ones included.
class SceneObjectSearch {
 public:
  template <class T>
  static std::vector<T*> FindAllOfType() {
    std::vector<T*> found;
    for (const Object* root : scenes().active().roots()) collectBelow(*root, Inactive::Include, found);
    return found;
  }
};
