#pragma once

// Names of what the map and its widgets tell each other.
struct MapEvents {
  static constexpr const char* UPDATE_COIN_ENERGY = "UPDATE_COIN_ENERGY";
};
