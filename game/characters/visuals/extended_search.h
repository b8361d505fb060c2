#pragma once

#include "engine/core/object.h"

struct ExtendedSearch {
  // The object itself or the first one below it of that name, depth first.
  static Object* SearchHierarchyForBone(Object& current, std::string_view name) { return current.descendant(name); }
};
