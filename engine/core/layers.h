#pragma once

#include "engine/core/enumeration.h"

// What kind of thing an object is for taps, rays and cameras. The numbers stand in the game's data too.
ENUM(Layer, Default, HiddenFromRays = 2, UI = 5, Building = 8, NavmeshWalkableCollider = 9, DissolveObject = 10,
     Decoration = 11, SmallPart = 12, Hint = 13, Map = 24)

// −1 for a name that no layer has.
inline int layerNumber(std::string_view name) {
  return static_cast<int>(parseEnum<Layer>(name).value_or(Layer(-1)));
}
